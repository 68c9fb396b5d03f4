/** Servers send amounts as texts; some old answers hold numbers or nothing. */
export type Amount = number | string | null | undefined

/** The amount in whole cents, a third decimal rounded half up; NaN when it can't be read. */
export function toCents(amount: Amount): number {
  // Ten decimals are enough for money and drop the noise of sums such as 0.1 + 0.2.
  const text = typeof amount === 'number' ? amount.toFixed(10) : String(amount ?? '').trim()
  const parts = /^([+-]?)(\d*)(?:\.(\d*))?$/.exec(text)
  if (!parts || !/\d/.test(text)) return NaN
  const [, sign, whole, fraction = ''] = parts
  const cents = Number(whole + fraction.slice(0, 2).padEnd(2, '0')) + (fraction.charAt(2) >= '5' ? 1 : 0)
  return sign === '-' && cents ? -cents : cents
}

/** An amount that the server leaves out counts as 0. */
export const centsOf = (amount: Amount) => toCents(amount) || 0

/** Cents as an amount with two decimals; the empty text for NaN. */
export const fromCents = (cents: number) => (Number.isNaN(cents) ? '' : (cents / 100).toFixed(2))

/** Always two decimals, cut: 1.239 is 1.23, 5 is 5.00. */
export function mathComplement(price: Amount): string {
  if (price === null || price === undefined || price === '') return ''
  const [whole, fraction = ''] = String(price).split('.')
  return `${whole}.${fraction.slice(0, 2).padEnd(2, '0')}`
}

/** Always two decimals, rounded: 1.239 is 1.24. */
export const toTwo = (value: Amount) => fromCents(toCents(value))

/** Drops a fraction of exactly "00": 12.00 is 12, 12.50 stays. */
export function toNumPrice<T extends Amount>(price: T): T | string {
  if (price === null || price === undefined) return price
  const [whole, fraction = '00'] = String(price).split('.')
  return fraction === '00' ? whole : price
}

/** As people write a price: 46.4 is 46.40, and 5.00 is 5. */
export const asPrice = (price: Amount) => toNumPrice(toTwo(price))

/** Drops every closing zero of the fraction: 12.50 is 12.5, 12.00 is 12. */
export function tidyPrice(price: Amount): string {
  return String(price ?? '')
    .replace(/(\.\d*?)0+$/, '$1')
    .replace(/\.$/, '')
}

/** Cents as an amount without closing zeros: 1250 are 12.5. */
export const tidyCents = (cents: number) => tidyPrice(fromCents(cents))
