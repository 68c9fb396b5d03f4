import { centsOf, fromCents, toCents, type Amount } from '@/utils/prices'
import type { Choice, Offer } from './types'

/** The price before beans: a member may pay less for a column. */
export const priceOf = ({ form, info }: Offer): Amount =>
  form === 'column' && toCents(info.columnDiscountsPrice) > 0 ? info.columnDiscountsPrice : info.price

/** What the member saves on a column, in cents. */
export const discountOf = (offer: Offer) => Math.max(0, centsOf(offer.info.price) - centsOf(priceOf(offer)))

export const hasBeans = ({ form, info }: Offer) => form !== 'plain' && toCents(info.countIntegral) > 0

/** Whether the member has agreed to what an order asks. One that names no amount is never taken for free. */
export const isAgreed = (shown: Amount, asked: Amount) =>
  Number.isNaN(toCents(asked)) ? toCents(shown) > 0 : toCents(asked) <= toCents(shown)

/** What the order takes in beans and what is left to pay. More beans than the price cover it. */
export function quote(offer: Offer, useBeans: boolean): Pick<Choice, 'amount' | 'integral'> {
  const price = priceOf(offer)
  const cents = toCents(price)
  if (!useBeans || !hasBeans(offer)) return { amount: fromCents(cents), integral: '0' }
  const left = cents - toCents(offer.info.countIntegral)
  return left < 0
    ? { amount: fromCents(0), integral: String(price) }
    : { amount: fromCents(left), integral: String(offer.info.countIntegral) }
}
