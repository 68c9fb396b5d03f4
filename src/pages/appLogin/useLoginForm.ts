import { usePhoneForm } from '@/features/account/phone/usePhoneForm'
import { useSmsCode, type ResendLock } from '@/features/account/phone/useSmsCode'
import { onHide, onUnload, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { chosenCountry } from '@/services/handovers/account'
import { padToTwoDigits } from '@/utils/dates'

const MAINLAND_NUMBER = /^1[1-9]\d{9}$/
const RESEND_LOCK: ResendLock = {
  seconds: 60,
  keepsLabelAtFirst: true,
  getLabel: (secondsLeft) => `${padToTwoDigits(secondsLeft)}后重新获取`,
  unlockedLabel: '重新获取',
}

/**
 * The form of the login page for the phone number. Other pages with such a form all use the country that the user has
 * chosen last. This page removes the choice when the user leaves it.
 */
export function useLoginForm() {
  const form = usePhoneForm(MAINLAND_NUMBER)
  form.telNumber = usePage().query.tel ?? ''
  const sms = useSmsCode(async () => {
    if (form.isPhoneValid) return form.phone
    toast('请输入正确的手机号')
    return undefined
  }, RESEND_LOCK)
  onHide(chosenCountry.remove)
  onUnload(chosenCountry.remove)
  return { form, sms }
}
