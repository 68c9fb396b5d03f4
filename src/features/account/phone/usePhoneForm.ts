import { computed, reactive, ref, watch } from 'vue'
import { onShow, push } from '@/navigation'
import { cleanPhone, keepDigits, type Cleaner } from '@/components/form/text'
import { chosenCountry } from '@/services/handovers'

export type PhoneForm = ReturnType<typeof usePhoneForm>

export const CODE_LENGTH = 4
export const PASSWORD_LENGTH = 6
const MIN_PHONE_LENGTH = 4
const MAINLAND = '86'
const SINGAPORE = '65'

/**
 * The state of `PhoneFields`: a phone number with its calling code, and the code from the SMS. `mainlandNumber` matches the
 * numbers from mainland China that are accepted.
 */
export function usePhoneForm(mainlandNumber: RegExp) {
  /** The calling code of the phone number's country. */
  const areaCode = ref(MAINLAND)
  const telNumber = ref('')
  /** The code from the SMS, or the password. */
  const codeNumber = ref('')
  /** Users from Singapore enter a password instead of a code. */
  const usesPassword = computed(() => areaCode.value === SINGAPORE)
  const codeLength = computed(() => (usesPassword.value ? PASSWORD_LENGTH : CODE_LENGTH))
  const isLongEnough = computed(() => telNumber.value.length >= MIN_PHONE_LENGTH)
  const isPhoneValid = computed(() =>
    areaCode.value === MAINLAND ? mainlandNumber.test(telNumber.value) : isLongEnough.value,
  )

  // The field for the code doesn't hide its text, so it must not take over a password.
  watch(usesPassword, () => {
    codeNumber.value = ''
  })

  // The user may return from the page on which they choose a country.
  onShow(() => {
    const country = chosenCountry.get()
    if (country) areaCode.value = String(country.countryCode)
  })

  return reactive({
    areaCode,
    telNumber,
    codeNumber,
    usesPassword,
    codeLength,
    isLongEnough,
    isPhoneValid,
    cleanPhoneNumber: computed(() => getPhoneCleaner(areaCode.value)),
    maxLength: computed(() => (areaCode.value === MAINLAND ? 11 : 15)),
    canLogin: computed(() => isPhoneValid.value && codeNumber.value.length === codeLength.value),
    /** The fields that the server expects. */
    phone: computed(() => ({ telephone: telNumber.value, countryCode: areaCode.value })),
  })
}

/** Removes the calling code from a pasted number. */
function getPhoneCleaner(areaCode: string): Cleaner {
  if (areaCode === MAINLAND) return cleanPhone
  return (text) => {
    const digits = keepDigits(text)
    const hasAreaCode = text.trim().startsWith('+') && digits.startsWith(areaCode)
    return hasAreaCode ? digits.slice(areaCode.length) : digits
  }
}

export const openPasswordPage = ({ areaCode, telNumber }: PhoneForm) =>
  push('pages/profile/passwordSetting/PasswordSetting', { phoneCode: areaCode, phone: telNumber })
