import { reactive, ref } from 'vue'
import { isRejection, isResponseLost, RequestError, type RequestOptions } from '@/apis/http'
import { sendCodeH5App } from '@/apis/login'
import { useAction, usePageInterval } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'
import type { Phone } from './usePhoneForm'

export type SmsCode = ReturnType<typeof useSmsCode>

/** After a code was sent, the button is locked for a while. */
export interface ResendLock {
  seconds: number
  /** What the button says in the first second. By default, the button keeps its previous text for this second. */
  firstLabel?: string
  getLabel(secondsLeft: number): string
  /** What the button says after it was locked. */
  unlockedLabel: string
}

/** Shows the seconds from 60 to 0. The 0 is visible for a second too, so the button is locked for 61 seconds. */
const DEFAULT_LOCK: ResendLock = {
  seconds: 61,
  firstLabel: '60s后重新获取',
  getLabel: (secondsLeft) => `${secondsLeft - 1}s后重新获取`,
  unlockedLabel: '发送验证码',
}

/**
 * The button that sends a verification code by SMS, at most once a minute. `getReceiver` runs on every tap, and returns
 * the phone number. If the number can't be used, `getReceiver` tells the user why and returns nothing.
 */
export function useSmsCode(getReceiver: () => Phone | void | Promise<Phone | void>, lock = DEFAULT_LOCK) {
  const label = ref('获取验证码')
  const isLocked = ref(false)
  const startInterval = usePageInterval()
  let stopInterval: (() => void) | undefined

  function lockButton() {
    // The interval may pause while the app is in the background, so it can't be used to count the seconds.
    const unlocksAt = Date.now() + lock.seconds * 1000
    isLocked.value = true
    label.value = lock.firstLabel ?? label.value
    stopInterval = startInterval(1000, () => {
      const secondsLeft = Math.round((unlocksAt - Date.now()) / 1000)
      if (secondsLeft > 0) label.value = lock.getLabel(secondsLeft)
      else unlockButton()
    })
  }

  function unlockButton() {
    if (!isLocked.value) return
    stopInterval?.()
    isLocked.value = false
    label.value = lock.unlockedLabel
  }

  const sendCode = useAction(async () => {
    if (isLocked.value) {
      await showDialog({ title: '提示', text: '每隔60s才能获取一次动态密码', confirmText: '知道了' })
      return
    }
    const receiver = await getReceiver()
    if (!receiver) return
    await sendCodeH5App({ ...receiver })
    lockButton()
    toast('发送成功')
  })

  /** The code of a login whose response was lost. */
  let unconfirmedCode: string | undefined

  /**
   * Logs in with a code. The server accepts each code only once. If the response is lost, the code may have been used
   * up: then the user can request a new one at once. If they try the old one again and the server rejects it, the
   * message explains the reason.
   */
  async function logInWithCode<T>(code: string, logIn: (options: RequestOptions) => Promise<T>): Promise<T> {
    const isRetry = code === unconfirmedCode
    try {
      return await logIn({ ignoreToast: isRetry })
    } catch (error) {
      if (isResponseLost(error)) {
        unconfirmedCode = code
        unlockButton()
      }
      if (!isRetry || !isRejection(error)) throw error
      throw new RequestError(`${error.userMessage}。刚才网络异常，请重新获取验证码`)
    }
  }

  return reactive({ label, isLocked, sendCode, logInWithCode })
}
