import { toCentsOrZero, type Amount } from '@/utils/prices'

/** A price from one amount to another, such as "39-59" or "39 ~ 59". */
const PRICE_RANGE = /^[\d.]+ ?[-~] ?[\d.]+$/

/**
 * Splits an amount at its decimal point, because the fraction is shown in a smaller font: "9.90" gives "9" and ".90". A
 * price range isn't split. For an amount of 0, the result is `undefined`, because such amounts aren't shown.
 */
export function splitAmount(amount: Amount) {
  if (PRICE_RANGE.test(String(amount))) return { whole: String(amount), fraction: '' }
  if (!Number(amount)) return undefined
  const [whole, fraction] = String(amount).split('.')
  return { whole, fraction: fraction ? `.${fraction}` : '' }
}

/** Returns the freight with its currency, or that the delivery is free. */
export const formatFreight = (freight: Amount) => (toCentsOrZero(freight) ? `¥${freight}` : '免配送费')
