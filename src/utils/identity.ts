const WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_CODES = '10X98765432'

/** The pattern of an 18-character identity number alone, without its check code. */
export const checkCards = (id: string) =>
  /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(id)

/** The full check: looser on the birth date, strict on the check code. */
export function validateIdCard(id: string): boolean {
  if (!/^[1-9]\d{5}[1-9]\d{3}(0\d|1[0-2])([0-2]\d|3[01])\d{3}[\dXx]$/.test(id)) return false
  const sum = WEIGHTS.reduce((total, weight, index) => total + weight * Number(id[index]), 0)
  return CHECK_CODES[sum % 11] === id[17].toUpperCase()
}

/** Sex and birth date (`1990-03-07`) of a number that passed `validateIdCard`. */
export function identityFormat(id: string): { sex: '男' | '女'; birthDate: string } {
  return {
    sex: Number(id[16]) % 2 ? '男' : '女',
    birthDate: `${id.slice(6, 10)}-${id.slice(10, 12)}-${id.slice(12, 14)}`,
  }
}

/** `110101********123X`; a text that is no identity number stays. */
export function identityCardDesensitization(id: string | number | null | undefined): string {
  const text = String(id ?? '')
  if (!/^\d+[Xx]?$/.test(text)) return text
  if (text.length <= 10) return text[0] + '*'.repeat(text.length - 1)
  return text.slice(0, 6) + '*'.repeat(text.length - 10) + text.slice(-4)
}
