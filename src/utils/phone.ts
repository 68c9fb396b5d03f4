type Phone = string | number | null | undefined
type PhoneMode = 'mask' | 'format' | 'raw'

// Use `maskPhone` for mobile numbers, `maskAnyPhoneNumber` for numbers of all kinds, and `formatPhone` for numbers that
// may contain spaces or signs.

/**
 * Masks the middle of a number, such as `138****5678`. `head` and `tail` are how many characters stay visible at the
 * start and at the end. Short numbers without a middle stay the same.
 */
export const maskPhone = (phone: Phone, mask = '*', head = 3, tail = 4) => maskMiddle(toText(phone), mask, head, tail)

/**
 * Masks mobile numbers as `138****5678` and other numbers as `01******78`. Warning: doesn't mask numbers that contain
 * anything but digits, such as a space or a plus sign.
 */
export function maskAnyPhoneNumber(phone: Phone, mask = '*'): string {
  const text = toText(phone)
  if (!/^\d+$/.test(text)) return text
  return isMobile(text) ? maskPhone(text, mask) : maskMiddle(text, mask, 2, 2)
}

/**
 * Returns only the digits of a number: masked, in groups such as `138 0013 8000` (`format`), or as they are (`raw`).
 */
export function formatPhone(phone: Phone, mode: PhoneMode = 'mask'): string {
  const digits = toText(phone).replace(/\D/g, '')
  if (mode === 'mask') return maskAnyPhoneNumber(digits)
  if (mode === 'format') return groupDigits(digits)
  return digits
}

/** Validates a mobile number. `status` is true if it is valid. If not, `text` is the message for the user. */
export function checkPhoneNumber(phone: string): { status: boolean; text: string } {
  if (phone.length < 11) return { status: false, text: '手机号码格式有误，请重新输入' }
  return isMobile(phone) ? { status: true, text: '' } : { status: false, text: '请输入正确的数字' }
}

const toText = (phone: Phone) => String(phone ?? '')
const isMobile = (digits: string) => /^1\d{10}$/.test(digits)

function maskMiddle(text: string, mask: string, head: number, tail: number): string {
  const maskedCount = text.length - head - tail
  if (maskedCount <= 0) return text
  return text.slice(0, head) + mask.repeat(maskedCount) + text.slice(head + maskedCount)
}

function groupDigits(digits: string): string {
  if (isMobile(digits)) return `${digits.slice(0, 3)} ${digits.slice(3, 7)} ${digits.slice(7)}`
  if (digits.length === 7) return `${digits.slice(0, 3)}-${digits.slice(3)}`
  if (digits.length === 8) return `${digits.slice(0, 4)}-${digits.slice(4)}`
  // An area code and a number of 8 digits, as in large cities: `010 1234-5678`.
  if (digits.length >= 10) return `${digits.slice(0, -8)} ${digits.slice(-8, -4)}-${digits.slice(-4)}`
  return digits
}

// The platform's name for this function.
export { maskAnyPhoneNumber as smartMaskPhone }
