type Phone = string | number | null | undefined
type PhoneMode = 'mask' | 'format' | 'raw'

const textOf = (phone: Phone) => String(phone ?? '')
const digitsOf = (phone: Phone) => textOf(phone).replace(/\D/g, '')
const isMobile = (digits: string) => /^1\d{10}$/.test(digits)

function maskMiddle(text: string, mask: string, head: number, tail: number): string {
  const hidden = text.length - head - tail
  return hidden > 0 ? text.slice(0, head) + mask.repeat(hidden) + text.slice(head + hidden) : text
}

/** `138****5678`. */
export const maskPhone = (phone: Phone, mask = '*', head = 3, tail = 4) => maskMiddle(textOf(phone), mask, head, tail)

/** The digits alone, the first and last two of them readable. */
const maskLandlinePhone = (phone: Phone, mask = '*') => maskMiddle(digitsOf(phone), mask, 2, 2)

/** Masks mobile and landline numbers each in their way; a text that is no plain number stays. */
export function smartMaskPhone(phone: Phone, mask = '*'): string {
  const text = textOf(phone)
  if (!/^\d+$/.test(text)) return text
  return isMobile(text) ? maskPhone(text, mask) : maskLandlinePhone(text, mask)
}

export function formatPhone(phone: Phone, mode: PhoneMode = 'mask'): string {
  const digits = digitsOf(phone)
  if (mode === 'mask') return smartMaskPhone(digits)
  return mode === 'format' ? group(digits) : digits
}

function group(digits: string): string {
  if (isMobile(digits)) return `${digits.slice(0, 3)} ${digits.slice(3, 7)} ${digits.slice(7)}`
  if (digits.length === 7) return `${digits.slice(0, 3)}-${digits.slice(3)}`
  if (digits.length === 8) return `${digits.slice(0, 4)}-${digits.slice(4)}`
  if (digits.length >= 10) return `${digits.slice(0, -8)} ${digits.slice(-8, -4)}-${digits.slice(-4)}`
  return digits
}

/** Whether a typed mobile number is accepted, and what to tell the member when not. */
export function checkPhoneNumber(phone: string): { status: boolean; text: string } {
  if (phone.length < 11) return { status: false, text: '手机号码格式有误，请重新输入' }
  return isMobile(phone) ? { status: true, text: '' } : { status: false, text: '请输入正确的数字' }
}
