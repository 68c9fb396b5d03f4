/**
 * Chinese identity numbers: 6 digits for the region, 8 for the date of birth, 3 as a serial number, and a check
 * character. The last digit of the serial number is odd for men.
 */

const CHECK_WEIGHTS = [7, 9, 10, 5, 8, 4, 2, 1, 6, 3, 7, 9, 10, 5, 8, 4, 2]
const CHECK_CHARACTERS = '10X98765432'

/** Whether the digits of an identity number are valid. The check character may be wrong. */
export const isValidIdNumber = (id: string) =>
  /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/.test(id)

/**
 * Whether an identity number is valid, including its check character. Accepts more dates of birth than
 * `isValidIdNumber`.
 */
export function validateIdCard(id: string): boolean {
  if (!/^[1-9]\d{5}[1-9]\d{3}(0\d|1[0-2])([0-2]\d|3[01])\d{3}[\dXx]$/.test(id)) return false
  const sum = CHECK_WEIGHTS.reduce((total, weight, index) => total + weight * Number(id[index]), 0)
  return CHECK_CHARACTERS[sum % 11] === id[17].toUpperCase()
}

/** Reads the sex and the date of birth, such as `1990-03-07`, from a valid number. */
export function parseIdCard(id: string): { sex: '男' | '女'; birthDate: string } {
  return {
    sex: Number(id[16]) % 2 ? '男' : '女',
    birthDate: `${id.slice(6, 10)}-${id.slice(10, 12)}-${id.slice(12, 14)}`,
  }
}

/** Masks an identity number as `110101********123X`. Strings that aren't identity numbers stay the same. */
export function maskIdCard(id: string | number | null | undefined): string {
  const text = String(id ?? '')
  if (!/^\d+[Xx]?$/.test(text)) return text
  if (text.length <= 10) return text[0] + '*'.repeat(text.length - 1)
  return text.slice(0, 6) + '*'.repeat(text.length - 10) + text.slice(-4)
}

// The platform's names for these functions.
export { maskIdCard as identityCardDesensitization, parseIdCard as identityFormat, isValidIdNumber as checkCards }
