import { centsOf, type Amount } from '@/utils/prices'

const RANGE = /^[\d.]+ ?[-~] ?[\d.]+$/

/** Before and from the point, as it is written; nothing for an amount of 0. What costs 39 to 59 stays in one piece. */
export function amountParts(amount: Amount) {
  if (RANGE.test(String(amount))) return { whole: String(amount), fraction: '' }
  if (!Number(amount)) return undefined
  const [whole, fraction] = String(amount).split('.')
  return { whole, fraction: fraction ? `.${fraction}` : '' }
}

export const freightText = (freight: Amount) => (centsOf(freight) ? `¥${freight}` : '免配送费')
