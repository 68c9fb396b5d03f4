import { reactive, ref } from 'vue'
import { sendCodeH5App } from '@/apis/login'
import { useAction, usePageInterval } from '@/composables'
import { showDialog, toast } from '@/platform/feedback'
import type { Phone } from './usePhoneForm'

export type SmsCode = ReturnType<typeof useSmsCode>

/** After a code was sent, the button is locked for about a minute. Its label counts down the seconds. */
export interface ResendLock {
  seconds: number
  getLabel(secondsLeft: number): string
  /** If true, the countdown only appears after a second. Until then, the button keeps its previous label. */
  keepsLabelAtFirst?: boolean
  /** The label after the button was locked. */
  unlockedLabel: string
}

/** Shows the seconds from 60 to 0. The 0 is visible for a second too, so the button is locked for 61 seconds. */
const DEFAULT_LOCK: ResendLock = {
  seconds: 61,
  getLabel: (secondsLeft) => `${secondsLeft - 1}s后重新获取`,
  unlockedLabel: '发送验证码',
}

/**
 * The button that sends a code by SMS, at most once a minute. When the user taps the button, `getPhone` resolves with
 * the phone number. If the number can't be used, it tells the user why, and resolves with `undefined`.
 */
export function useSmsCode(getPhone: () => Promise<Phone | undefined>, lock = DEFAULT_LOCK) {
  const label = ref('获取验证码')
  const isLocked = ref(false)
  const startInterval = usePageInterval()
  let stopInterval: (() => void) | undefined

  function lockButton() {
    // The interval may pause while the app is in the background, so it can't be used to count the seconds.
    const unlocksAt = Date.now() + lock.seconds * 1000
    function updateCountdown() {
      const secondsLeft = Math.round((unlocksAt - Date.now()) / 1000)
      if (secondsLeft > 0) label.value = lock.getLabel(secondsLeft)
      else unlockButton()
    }
    isLocked.value = true
    if (!lock.keepsLabelAtFirst) updateCountdown()
    stopInterval = startInterval(1000, updateCountdown)
  }

  /** Ends the countdown early, or after its last second. */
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

  return reactive({ label, isLocked, sendCode, unlockButton })
}
