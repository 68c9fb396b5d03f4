import { isRejection, isResponseLost, RequestError, type RequestOptions } from '@/apis/http'
import type { SmsCode } from './useSmsCode'

/**
 * Returns a function that logs in with a code from an SMS, or with a password. The server accepts each code only once.
 * If the response is lost, the code may have been used up, so the user can request a new one immediately. If they try
 * the old code again and the server rejects it, the message tells them to request a new one.
 */
export function useCodeLogin(sms: SmsCode) {
  let codeWithLostResponse: string | undefined

  /** Logs in with `code`. The callback `logIn` sends the request, with the options that it receives. */
  return async function logInWithCode<T>(code: string, logIn: (options: RequestOptions) => Promise<T>): Promise<T> {
    const isRetry = code === codeWithLostResponse
    try {
      // If the server rejects a retry, its message is replaced below.
      return await logIn({ ignoreToast: isRetry })
    } catch (error) {
      if (isResponseLost(error)) {
        codeWithLostResponse = code
        sms.unlockButton()
      }
      if (isRetry && isRejection(error)) {
        throw new RequestError(`${error.userMessage}。刚才网络异常，请重新获取验证码`)
      }
      throw error
    }
  }
}
