/**
 * Reads and formats amounts of money. Calculate in cents, so that sums have no rounding errors.
 *
 *                         12      12.5    12.345
 *     formatPrice         12      12.50   12.35    the usual form
 *     formatTwoDecimals               12.00   12.50   12.35    always two decimals
 *     cutToTwoDecimals    12.00   12.50   12.34    only for lists of commissions
 *     trimPriceZeros      12      12.5    12.345   as short as possible
 */

/** An amount of money in yuan. Servers send strings, but some old responses contain a number or nothing. */
export type Amount = number | string | null | undefined

// Reading amounts.

/**
 * Converts an amount in yuan to cents. Returns NaN if the amount is missing or can't be read. Rounds half a cent away
 * from zero.
 */
export function toCents(amount: Amount): number {
  // Ten decimals are enough for money, and remove the error of sums such as 0.1 + 0.2.
  const text = typeof amount === 'number' ? amount.toFixed(10) : String(amount ?? '').trim()
  const match = /^([+-]?)(\d*)(?:\.(\d*))?$/.exec(text)
  // The expression also matches "", "+" and ".", so there must be a digit, too.
  if (!match || !/\d/.test(text)) return NaN
  const [, sign, whole, fraction = ''] = match
  const centDigits = whole + fraction.slice(0, 2).padEnd(2, '0') // "12" and "5" become "1250".
  const roundedUp = fraction.charAt(2) >= '5' ? 1 : 0
  const cents = Number(centDigits) + roundedUp
  const isNegative = sign === '-' && cents !== 0 // There is no -0.
  return isNegative ? -cents : cents
}

/** Converts an amount in yuan to cents. Returns 0 if the amount is missing or can't be read. */
export const toCentsOrZero = (amount: Amount) => toCents(amount) || 0

// Formatting cents.

/** Writes 1250 cents as 12.50. NaN becomes an empty string. */
export const formatCents = (cents: number) => (Number.isNaN(cents) ? '' : (cents / 100).toFixed(2))

/** Writes 1250 cents as 12.5. */
export const formatCentsShort = (cents: number) => trimPriceZeros(formatCents(cents))

// Formatting amounts in yuan.

/** Shows two decimals, or none if they are zeros. */
export const formatPrice = (price: Amount) => removeZeroDecimals(formatTwoDecimals(price))

/** Rounds to two decimals. */
export const formatTwoDecimals = (value: Amount) => formatCents(toCents(value))

/** Shows two decimals and cuts the rest. */
export function cutToTwoDecimals(price: Amount): string {
  if (price === null || price === undefined || price === '') return ''
  const [whole, fraction = ''] = String(price).split('.')
  return `${whole}.${fraction.slice(0, 2).padEnd(2, '0')}`
}

/** Removes the decimals if they are exactly "00": 12.00 becomes 12. Other prices, and missing ones, stay the same. */
export function removeZeroDecimals<T extends Amount>(price: T): T | string {
  if (price === null || price === undefined) return price
  const [whole, fraction] = String(price).split('.')
  const hasDecimals = fraction !== undefined && fraction !== '00'
  return hasDecimals ? price : whole
}

/** Removes zeros at the end of the decimals. */
export function trimPriceZeros(price: Amount): string {
  return String(price ?? '')
    .replace(/(\.\d*?)0+$/, '$1')
    .replace(/\.$/, '')
}

// The platform's names for these functions.
export { removeZeroDecimals as toNumPrice, cutToTwoDecimals as mathComplement, formatTwoDecimals as toTwo }
