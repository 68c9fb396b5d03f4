import { computed, reactive, ref, watch } from 'vue'
import { onShow, push } from '@/navigation'
import { cleanPhone, keepDigits, type Cleaner } from '@/components/form/text'
import { chosenCountry } from '@/services/handovers/account'

export type PhoneForm = ReturnType<typeof usePhoneForm>

/** A phone number, as the server expects it. */
export interface Phone {
  telephone: string
  /** The calling code of the number's country, such as `86`. */
  countryCode: string
}
/** What the user has entered to prove that a phone number is theirs. */
export interface PhoneEntry {
  phone: Phone
  codeOrPassword: string
}

export const CODE_LENGTH = 4
export const PASSWORD_LENGTH = 6
const MIN_PHONE_LENGTH = 4
const MAX_PHONE_LENGTH = 15
const MAINLAND_PHONE_LENGTH = 11
const MAINLAND = '86'
const SINGAPORE = '65'

/**
 * The state of `PhoneFields`: a phone number with the calling code of its country, and the code from the SMS.
 * `mainlandNumber` matches the numbers from mainland China that the page accepts.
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

  // The field for the code shows its text, so a password must not appear there.
  watch(usesPassword, () => {
    codeNumber.value = ''
  })

  // The user may have chosen a country on another page.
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
    maxLength: computed(() => (areaCode.value === MAINLAND ? MAINLAND_PHONE_LENGTH : MAX_PHONE_LENGTH)),
    canLogin: computed(() => isPhoneValid.value && codeNumber.value.length === codeLength.value),
    phone: computed((): Phone => ({ telephone: telNumber.value, countryCode: areaCode.value })),
  })
}

/** Returns a message for the user if the form can't be sent like this. */
export function getFormError({ telNumber, codeNumber, codeLength, usesPassword }: PhoneForm): string | undefined {
  if (!telNumber) return '请输入手机号码'
  if (!codeNumber) return usesPassword ? '密码不能为空' : '验证码不能为空'
  if (codeNumber.length !== codeLength) return usesPassword ? '密码格式不正确' : '验证码格式不正确'
  return undefined
}

/** Returns a function that removes everything but digits. It also removes the calling code from a pasted number. */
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
