import { isRejection, isResponseLost, RequestError, type RequestOptions } from '@/apis/http'

/**
 * Returns a function that logs in with a code from an SMS. The server accepts each code only once. If the response is
 * lost, the code may have been used up, so `onResponseLost` should let the user request a new one at once. If they try
 * the old code again and the server rejects it, the message tells them to request a new one.
 */
export function useCodeLogin({ onResponseLost }: { onResponseLost: () => void }) {
  let codeWithLostResponse: string | undefined

  return async function logInWithCode<T>(code: string, logIn: (options: RequestOptions) => Promise<T>): Promise<T> {
    const isRetry = code === codeWithLostResponse
    try {
      // If the server rejects a retry, its message is replaced below.
      return await logIn({ ignoreToast: isRetry })
    } catch (error) {
      if (isResponseLost(error)) {
        codeWithLostResponse = code
        onResponseLost()
      }
      if (isRetry && isRejection(error)) {
        throw new RequestError(`${error.userMessage}。刚才网络异常，请重新获取验证码`)
      }
      throw error
    }
  }
}
