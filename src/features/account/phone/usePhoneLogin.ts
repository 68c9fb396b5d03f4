import { telLogin } from '@/apis/login'
import { useAction } from '@/composables'
import { completeLogin } from '@/services/login'
import { useCodeLogin } from './useCodeLogin'
import type { Phone, PhoneCredentials } from './usePhoneForm'
import type { SmsCode } from './useSmsCode'

/** Returns an action that logs the user in with a phone number and a code or password. */
export function usePhoneLogin(sms: SmsCode, onSuccess: (phone: Phone) => void) {
  const logInWithCode = useCodeLogin(sms)
  return useAction(async ({ phone, codeOrPassword }: PhoneCredentials) => {
    const fields = { phoneNumber: phone.telephone, countryCode: phone.countryCode, code: codeOrPassword }
    const response = await logInWithCode(codeOrPassword, (options) => telLogin(fields, options))
    completeLogin(response)
    onSuccess(phone)
  })
}
