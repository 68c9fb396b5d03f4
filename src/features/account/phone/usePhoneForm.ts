import { computed, reactive, ref, watch } from 'vue'
import { onShow, push } from '@/navigation'
import { cleanPhone, digitsOnly, type Cleaner } from '@/components/form/text'
import { chosenCountry } from '@/store/callingCode'

export const CODE_LENGTH = 4
export const PASSWORD_LENGTH = 6
const SHORTEST_NUMBER = 4
const MAINLAND = '86'
const SINGAPORE = '65'

/** A number that is pasted with its country's code comes in without it. */
const cleanerFor = (areaCode: string): Cleaner =>
  areaCode === MAINLAND
    ? cleanPhone
    : (text) => {
        const number = digitsOnly(text)
        return text.trim().startsWith('+') && number.startsWith(areaCode) ? number.slice(areaCode.length) : number
      }

/** The phone number and the code under it: what is typed, and whether it can be sent. */
export function usePhoneForm(mainlandNumber: RegExp) {
  const areaCode = ref(MAINLAND)
  const telNumber = ref('')
  const codeNumber = ref('')
  /** In Singapore a password takes the code's place. */
  const byPassword = computed(() => areaCode.value === SINGAPORE)
  const codeLength = computed(() => (byPassword.value ? PASSWORD_LENGTH : CODE_LENGTH))
  const longEnough = computed(() => telNumber.value.length >= SHORTEST_NUMBER)
  const phoneFits = computed(() =>
    areaCode.value === MAINLAND ? mainlandNumber.test(telNumber.value) : longEnough.value,
  )

  // A code is no password, and a password must not show in the code's field.
  watch(byPassword, () => (codeNumber.value = ''))

  onShow(() => {
    const chosen = chosenCountry()
    if (chosen) areaCode.value = String(chosen.countryCode)
  })

  return reactive({
    areaCode,
    telNumber,
    codeNumber,
    byPassword,
    codeLength,
    longEnough,
    phoneFits,
    clean: computed(() => cleanerFor(areaCode.value)),
    maxLength: computed(() => (areaCode.value === MAINLAND ? 11 : 15)),
    canLogin: computed(() => phoneFits.value && codeNumber.value.length === codeLength.value),
    /** As the server takes it. */
    phone: computed(() => ({ telephone: telNumber.value, countryCode: areaCode.value })),
  })
}
export type PhoneForm = ReturnType<typeof usePhoneForm>

export const openPasswordPage = ({ areaCode, telNumber }: PhoneForm) =>
  push('pages/profile/passwordSetting/PasswordSetting', { phoneCode: areaCode, phone: telNumber })
