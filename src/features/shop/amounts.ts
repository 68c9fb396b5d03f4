import { centsOf, type Amount } from '@/utils/prices'

/** Before and from the point, as it is written; nothing for an amount of 0. */
export function amountParts(amount: Amount) {
  if (!Number(amount)) return undefined
  const [whole, fraction] = String(amount).split('.')
  return { whole, fraction: fraction ? `.${fraction}` : '' }
}

export const freightText = (freight: Amount) => (centsOf(freight) ? `¥${freight}` : '免配送费')
