import { usePhoneForm } from '@/features/account/phone/usePhoneForm'
import { useSmsCode, type ResendLock } from '@/features/account/phone/useSmsCode'
import { onHide, onUnload, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { forgetCountry } from '@/store/callingCode'
import { add0 } from '@/utils/dates'

const LOCK: ResendLock = {
  seconds: 60,
  counting: (left) => `${add0(left)}后重新获取`,
  over: '重新获取',
}

/** The phone form as the login page has it: a country chosen here is not handed on to later pages. */
export function useLoginForm() {
  const form = usePhoneForm(/^1[1-9]\d{9}$/)
  form.telNumber = usePage().query.tel ?? ''
  const sms = useSmsCode(() => (form.phoneFits ? form.phone : toast('请输入正确的手机号')), LOCK)
  onHide(forgetCountry)
  onUnload(forgetCountry)
  return { form, sms }
}
