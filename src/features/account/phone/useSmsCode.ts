import { reactive, ref } from 'vue'
import { isRejection, isResponseLost, RequestError, type RequestOptions } from '@/apis/http'
import { sendCodeH5App } from '@/apis/login'
import { useAction, usePageInterval } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'

export type SmsCode = ReturnType<typeof useSmsCode>

interface Receiver {
  telephone: string
  countryCode: string
}

/** For how long the button is locked after a code was sent, and what it says meanwhile and afterwards. */
export interface ResendLock {
  seconds: number
  /** The label of the first second. Without it, the previous label stays. */
  firstLabel?: string
  getLabel(secondsLeft: number): string
  unlockedLabel: string
}

/** Counts down from 60 to 0, and shows the 0 for a second as well. */
const DEFAULT_LOCK: ResendLock = {
  seconds: 61,
  firstLabel: '60s后重新获取',
  getLabel: (secondsLeft) => `${secondsLeft - 1}s后重新获取`,
  unlockedLabel: '发送验证码',
}

/**
 * The state of the button that sends a verification code by SMS, at most once a minute. `getReceiver` runs on every tap. If
 * it returns nothing, no code is sent: then `getReceiver` has told the user why.
 */
export function useSmsCode(getReceiver: () => Receiver | void | Promise<Receiver | void>, lock = DEFAULT_LOCK) {
  const label = ref('获取验证码')
  const isLocked = ref(false)
  const startInterval = usePageInterval()
  let stopInterval: (() => void) | undefined

  function lockButton() {
    // The interval may pause while the app is in the background, so the clock tells how many seconds are left.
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
   * Runs `logIn`, which sends the code to the server. The server accepts a code only once. So after a lost response the code
   * may be used up: the user can request a new one at once, and if they try the old one again, its error message says so.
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
