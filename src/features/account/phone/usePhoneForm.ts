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
/** What a page sends when the user confirms the form. The code or password proves that the number is theirs. */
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
 * The state of `PhoneFields`: a phone number with the calling code of its country, and the code from an SMS or a
 * password. `mainlandPattern` matches the numbers from mainland China that the page accepts.
 */
export function usePhoneForm(mainlandPattern: RegExp) {
  /** The calling code of the phone number's country. The server calls it `countryCode`. */
  const areaCode = ref(MAINLAND)
  /** The phone number without the calling code. */
  const telNumber = ref('')
  /** The code from the SMS, or the password. */
  const codeNumber = ref('')
  /** Users from Singapore enter a password instead of a code. */
  const usesPassword = computed(() => areaCode.value === SINGAPORE)
  const codeOrPasswordLength = computed(() => (usesPassword.value ? PASSWORD_LENGTH : CODE_LENGTH))
  const isMainland = computed(() => areaCode.value === MAINLAND)
  const maxLength = computed(() => (isMainland.value ? MAINLAND_PHONE_LENGTH : MAX_PHONE_LENGTH))
  const isLongEnough = computed(() => telNumber.value.length >= MIN_PHONE_LENGTH)
  const isPhoneValid = computed(() => (isMainland.value ? mainlandPattern.test(telNumber.value) : isLongEnough.value))
  const canLogin = computed(() => isPhoneValid.value && codeNumber.value.length === codeOrPasswordLength.value)
  const phone = computed((): Phone => ({ telephone: telNumber.value, countryCode: areaCode.value }))
  const cleanPhoneNumber = computed(() => getPhoneCleaner(areaCode.value))

  // Both use the same value. The field for the code shows its text, so a password must not appear there.
  watch(usesPassword, () => {
    codeNumber.value = ''
  })

  // The user chooses the country on another page. All forms for a phone number use the latest choice.
  onShow(() => {
    const country = chosenCountry.get()
    if (country) areaCode.value = String(country.countryCode)
  })

  return reactive({
    areaCode,
    telNumber,
    codeNumber,
    usesPassword,
    codeOrPasswordLength,
    maxLength,
    isLongEnough,
    isPhoneValid,
    canLogin,
    phone,
    cleanPhoneNumber,
  })
}

/**
 * Returns a message for the user if the form can't be sent like this. The phone number only has to be there: its format
 * is checked before a code is sent to it, and by the server.
 */
export function getFormError(form: PhoneForm): string | undefined {
  const { telNumber, codeNumber, codeOrPasswordLength, usesPassword } = form
  if (!telNumber) return '请输入手机号码'
  if (!codeNumber) return usesPassword ? '密码不能为空' : '验证码不能为空'
  if (codeNumber.length !== codeOrPasswordLength) return usesPassword ? '密码格式不正确' : '验证码格式不正确'
  return undefined
}

/** Returns a function that removes everything but digits. It also removes the calling code from a pasted number. */
function getPhoneCleaner(areaCode: string): Cleaner {
  if (areaCode === MAINLAND) return cleanPhone
  return (text) => {
    const digits = keepDigits(text)
    const startsWithAreaCode = text.trim().startsWith('+') && digits.startsWith(areaCode)
    return startsWithAreaCode ? digits.slice(areaCode.length) : digits
  }
}

/** Opens the page on which users with a number from Singapore set their password. */
export const openPasswordPage = ({ telephone, countryCode }: Phone) =>
  push('pages/profile/passwordSetting/PasswordSetting', { phoneCode: countryCode, phone: telephone })
