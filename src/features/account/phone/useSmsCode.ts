import { reactive, ref } from 'vue'
import { isRefusal, isUnanswered, RequestError, type RequestOptions } from '@/apis/http'
import { sendCodeH5App } from '@/apis/login'
import { useAction, useTicker } from '@/habits'
import { dialog, toast } from '@/platform/feedback'

interface Phone {
  telephone: string
  countryCode: string
}

/** How long the button is locked after a code went out, and what it says meanwhile and afterwards. */
export interface ResendLock {
  seconds: number
  /** Until the first tick; without it the label stays. */
  first?: string
  counting(left: number): string
  over: string
}

/** Counts from 60 down to 0, which stands for a second too. */
const USUAL_LOCK: ResendLock = {
  seconds: 61,
  first: '60s后重新获取',
  counting: (left) => `${left - 1}s后重新获取`,
  over: '发送验证码',
}

/** Asks for a code by SMS, once a minute. `receiver` answers nothing when it has said why no code can go out. */
export function useSmsCode(receiver: () => Phone | void | Promise<Phone | void>, lock = USUAL_LOCK) {
  const label = ref('获取验证码')
  const locked = ref(false)
  const tick = useTicker()
  let stop: (() => void) | undefined

  function startLock() {
    // Counted by the clock: a phone in a pocket doesn't tick.
    const end = Date.now() + lock.seconds * 1000
    locked.value = true
    label.value = lock.first ?? label.value
    stop = tick(1000, () => {
      const left = Math.round((end - Date.now()) / 1000)
      if (left > 0) label.value = lock.counting(left)
      else unlock()
    })
  }
  function unlock() {
    if (!locked.value) return
    stop?.()
    locked.value = false
    label.value = lock.over
  }

  const send = useAction(async () => {
    if (locked.value) {
      await dialog({ title: '提示', text: '每隔60s才能获取一次动态密码', confirmText: '知道了' })
      return
    }
    const phone = await receiver()
    if (!phone) return
    await sendCodeH5App({ ...phone })
    startLock()
    toast('发送成功')
  })

  let doubtful: string | undefined
  /**
   * Logs in with a code, which the server takes only once. After a lost answer it may be used up: a new one can be asked
   * for at once, and whatever the old one is refused with, the member also hears of that.
   */
  async function spend<T>(code: string, logIn: (options: RequestOptions) => Promise<T>): Promise<T> {
    const again = code === doubtful
    try {
      return await logIn({ ignoreToast: again })
    } catch (error) {
      if (isUnanswered(error)) {
        doubtful = code
        unlock()
      }
      if (!again || !isRefusal(error)) throw error
      throw new RequestError(`${error.words}。刚才网络异常，请重新获取验证码`)
    }
  }

  return reactive({ label, locked, send, spend })
}
export type SmsCode = ReturnType<typeof useSmsCode>
