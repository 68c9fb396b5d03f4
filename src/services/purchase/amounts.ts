/**
 * Calculates what the user has to pay. Beans are credits that users earn in the app, and pay a part of some prices
 * with: a bean is worth one yuan. A column is a series of lessons that is sold as a whole.
 *
 * Without a price, `toCents` returns `NaN`, and every comparison with `NaN` is false.
 */

import { formatCents, toCents, toCentsOrZero, type Amount } from '@/utils/prices'
import type { Offer, PaymentChoice } from './types'

export const isZero = (amount: Amount) => toCents(amount) === 0

/** The price before beans are used. Some users get a discount on a column. */
export function getOfferPrice({ variant, priceInfo }: Offer): Amount {
  const hasDiscount = variant === 'column' && toCents(priceInfo.columnDiscountsPrice) > 0
  return hasDiscount ? priceInfo.columnDiscountsPrice : priceInfo.price
}

/** The user's discount on a column. */
export const getDiscountCents = (offer: Offer) =>
  Math.max(0, toCentsOrZero(offer.priceInfo.price) - toCentsOrZero(getOfferPrice(offer)))

/** Whether the user can pay a part of the price with beans. */
export const acceptsBeans = ({ variant, priceInfo }: Offer) =>
  variant !== 'plain' && toCents(priceInfo.countIntegral) > 0

/** Splits the price into beans and the amount that is left to pay. */
export function splitPrice(offer: Offer, usesBeans: boolean): Pick<PaymentChoice, 'amount' | 'beans'> {
  const price = getOfferPrice(offer)
  const priceCents = toCents(price)
  if (!usesBeans || !acceptsBeans(offer)) return { amount: formatCents(priceCents), beans: '0' }

  const availableBeans = offer.priceInfo.countIntegral
  const beansInCents = toCents(availableBeans)
  // The beans cover the whole price, and some are left. One bean is worth one yuan.
  if (beansInCents > priceCents) return { amount: formatCents(0), beans: String(price) }
  return { amount: formatCents(priceCents - beansInCents), beans: String(availableBeans) }
}

/** Whether an order costs no more than the user has agreed to. */
export function isPriceAccepted(shownPrice: Amount, orderPrice: Amount): boolean {
  const shownCents = toCents(shownPrice)
  const orderCents = toCents(orderPrice)
  const hasOrderPrice = !Number.isNaN(orderCents)
  if (hasOrderPrice) return orderCents <= shownCents
  // The server has left the price out, so the shown price counts. But an order for 0 would count as paid immediately,
  // although it may cost something.
  return shownCents > 0
}
