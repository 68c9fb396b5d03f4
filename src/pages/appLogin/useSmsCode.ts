import { ref } from 'vue'
import { sendCodeH5App } from '@/apis/login'
import { useAction, useTicker } from '@/habits'
import { dialog, toast } from '@/platform/feedback'
import type { PhoneForm } from './usePhoneForm'

const LOCK_SECONDS = 60

/** Asks for a code by SMS, once a minute. */
export function useSmsCode(form: PhoneForm) {
  const label = ref('获取验证码')
  const locked = ref(false)
  const tick = useTicker()

  function lock() {
    // Counted by the clock: a phone in a pocket doesn't tick.
    const end = Date.now() + LOCK_SECONDS * 1000
    locked.value = true
    const stop = tick(1000, () => {
      const left = Math.round((end - Date.now()) / 1000)
      locked.value = left > 0
      label.value = locked.value ? `${String(left).padStart(2, '0')}后重新获取` : '重新获取'
      if (!locked.value) stop()
    })
  }

  const getCode = useAction(async () => {
    if (locked.value) {
      await dialog({ title: '提示', text: '每隔60s才能获取一次动态密码', confirmText: '知道了' })
    } else if (!form.phoneFits) {
      toast('请输入正确的手机号')
    } else {
      await sendCodeH5App({ telephone: form.telNumber, countryCode: form.areaCode })
      lock()
      toast('发送成功')
    }
  })
  return { label, locked, getCode }
}
