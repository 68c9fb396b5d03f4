import { computed, reactive, ref, watch } from 'vue'
import { onShow, push } from '@/navigation'
import { cleanPhone, keepDigits } from '@/components/form/text'
import { chosenCountry } from '@/services/handovers/account'

export type PhoneForm = ReturnType<typeof usePhoneForm>

/** A phone number, as the server expects it. */
export interface Phone {
  telephone: string
  /** The calling code of the number's country, such as `86`. */
  countryCode: string
}

/** What the user submits: a phone number, and the code or password that proves that the number is theirs. */
export interface PhoneCredentials {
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
  const countryCode = ref(MAINLAND)
  const telephone = ref('')
  const codeOrPassword = ref('')

  const usesPassword = computed(() => countryCode.value === SINGAPORE)
  const codeOrPasswordLength = computed(() => (usesPassword.value ? PASSWORD_LENGTH : CODE_LENGTH))
  const isMainland = computed(() => countryCode.value === MAINLAND)
  const maxLength = computed(() => (isMainland.value ? MAINLAND_PHONE_LENGTH : MAX_PHONE_LENGTH))
  const isLongEnough = computed(() => telephone.value.length >= MIN_PHONE_LENGTH)
  const isPhoneValid = computed(() => (isMainland.value ? mainlandPattern.test(telephone.value) : isLongEnough.value))
  const canLogin = computed(() => isPhoneValid.value && codeOrPassword.value.length === codeOrPasswordLength.value)
  const phone = computed((): Phone => ({ telephone: telephone.value, countryCode: countryCode.value }))

  // The field for the code shows its text, so a password that was entered for another country must not appear there.
  watch(usesPassword, () => {
    codeOrPassword.value = ''
  })

  // The user chooses the country on another page. All forms for a phone number use the latest choice.
  onShow(() => {
    const country = chosenCountry.get()
    if (country) countryCode.value = String(country.countryCode)
  })

  return reactive({
    /** The calling code of the phone number's country. */
    areaCode: countryCode,
    /** The phone number without the calling code. */
    telNumber: telephone,
    /** The code from the SMS, or the password. */
    codeNumber: codeOrPassword,
    /** Whether the user enters a password instead of a code, as with a number from Singapore. */
    usesPassword,
    codeOrPasswordLength,
    maxLength,
    isLongEnough,
    isPhoneValid,
    /** Whether the button of the login page has an effect. Other pages show the message of `getFormError` instead. */
    canLogin,
    phone,
    cleanPhoneNumber: (text: string) => cleanPhoneNumber(text, countryCode.value),
  })
}

/**
 * Returns a message for the user if a field is empty, or if the code or password has the wrong length. The format of
 * the phone number is checked elsewhere: before an SMS is sent, and by the server.
 */
export function getFormError(form: PhoneForm): string | undefined {
  const { telNumber: telephone, codeNumber: codeOrPassword, codeOrPasswordLength, usesPassword } = form
  if (!telephone) return '请输入手机号码'
  if (!codeOrPassword) return usesPassword ? '密码不能为空' : '验证码不能为空'
  if (codeOrPassword.length !== codeOrPasswordLength) return usesPassword ? '密码格式不正确' : '验证码格式不正确'
  return undefined
}

/** Removes everything but digits, and the calling code from a pasted number. */
function cleanPhoneNumber(text: string, countryCode: string): string {
  if (countryCode === MAINLAND) return cleanPhone(text)
  const digits = keepDigits(text)
  const startsWithCountryCode = text.trim().startsWith('+') && digits.startsWith(countryCode)
  return startsWithCountryCode ? digits.slice(countryCode.length) : digits
}

/** Opens the page on which users with a number from Singapore set their password. */
export const openPasswordPage = ({ telephone, countryCode }: Phone) =>
  push('pages/profile/passwordSetting/PasswordSetting', { phoneCode: countryCode, phone: telephone })
