import { reactive, ref } from 'vue'
import { sendCodeH5App } from '@/apis/login'
import { useAction, usePageInterval } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'
import { useCodeLogin } from './useCodeLogin'
import type { Phone } from './usePhoneForm'

export type SmsCode = ReturnType<typeof useSmsCode>

/** After a code was sent, the button is locked for a while. Its text counts down the seconds. */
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
 * The button that sends a code by SMS, at most once a minute, and the login with this code. When the user taps the
 * button, `getPhone` returns the phone number. If the number can't be used, it tells the user why and returns nothing.
 */
export function useSmsCode(getPhone: () => Phone | void | Promise<Phone | void>, lock = DEFAULT_LOCK) {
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
    const phone = await getPhone()
    if (!phone) return
    const { telephone, countryCode } = phone
    await sendCodeH5App({ telephone, countryCode })
    lockButton()
    toast('发送成功')
  })

  const logInWithCode = useCodeLogin({ onResponseLost: unlockButton })

  return reactive({ label, isLocked, sendCode, logInWithCode })
}
