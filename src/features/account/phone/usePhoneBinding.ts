import { setUserTelephoneNumber } from '@/apis/account'
import { RequestError, requireData, RESPONSE_CODE } from '@/apis/http'
import { newBindTel } from '@/apis/login'
import { useSubmission } from '@/composables'
import { isOwnPhone } from './phoneAvailability'
import type { Phone, PhoneCredentials } from './usePhoneForm'

/** Returns an action that binds a phone number to the user's account, or changes the bound number. */
export function usePhoneBinding(purpose: 'bind' | 'change', onSuccess: (phone: Phone) => void) {
  return useSubmission({
    send: purpose === 'change' ? changePhone : bindPhone,
    lostResponseCheck: { wasReceived: ({ phone }) => isOwnPhone(phone) },
    isSafeToResend: true,
    onSuccess: ({ phone }) => onSuccess(phone),
    verb: purpose === 'change' ? '修改' : '绑定',
  })
}

async function bindPhone({ phone, codeOrPassword }: PhoneCredentials, signal: AbortSignal) {
  const { flag, promptMessage } = requireData(await newBindTel({ ...phone, checkCode: codeOrPassword }, { signal }))
  if (flag) return
  // The server has rejected the number, although its response has the code for success. `useSubmission` treats an error
  // with any code as a rejection.
  throw new RequestError(promptMessage || '绑定失败，请稍后再试', 'rejected', { code: RESPONSE_CODE.SUCCESS })
}

async function changePhone({ phone, codeOrPassword }: PhoneCredentials, signal: AbortSignal) {
  await setUserTelephoneNumber({ ...phone, checkCode: codeOrPassword }, { signal })
}
