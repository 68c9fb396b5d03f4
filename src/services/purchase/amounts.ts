import { formatCents, toCents, toCentsOrZero, type Amount } from '@/utils/prices'
import type { Offer, PaymentChoice } from './types'

/**
 * Calculates what the user has to pay. Beans are credits that users earn in the app, and pay a part of some prices
 * with. A column is a series of lessons that is sold as a whole.
 */

/** The price before beans are used. For a column the user may have a discount. */
export function getOfferPrice({ variant, priceInfo }: Offer): Amount {
  const hasDiscount = variant === 'column' && toCents(priceInfo.columnDiscountsPrice) > 0
  return hasDiscount ? priceInfo.columnDiscountsPrice : priceInfo.price
}

/** The user's discount on a column, in cents. */
export const getDiscount = (offer: Offer) =>
  Math.max(0, toCentsOrZero(offer.priceInfo.price) - toCentsOrZero(getOfferPrice(offer)))

/** Whether the user can pay a part of the price with beans. */
export const acceptsBeans = ({ variant, priceInfo }: Offer) =>
  variant !== 'plain' && toCents(priceInfo.countIntegral) > 0

/** Splits the price into beans (`integral`) and the amount that is left to pay. A bean is worth one yuan. */
export function splitPrice(offer: Offer, usesBeans: boolean): Pick<PaymentChoice, 'amount' | 'beans'> {
  const price = getOfferPrice(offer)
  const priceCents = toCents(price)
  if (!usesBeans || !acceptsBeans(offer)) return { amount: formatCents(priceCents), beans: '0' }

  const beans = offer.priceInfo.countIntegral
  const centsLeft = priceCents - toCents(beans)
  if (centsLeft < 0) return { amount: formatCents(0), beans: String(price) }
  return { amount: formatCents(centsLeft), beans: String(beans) }
}

/**
 * Whether an order costs no more than the user has agreed to. If the order names no price, the
 * user must have agreed to pay something.
 */
export function isPriceAccepted(shownPrice: Amount, orderPrice: Amount): boolean {
  const orderCents = toCents(orderPrice)
  if (Number.isNaN(orderCents)) return toCents(shownPrice) > 0
  return orderCents <= toCents(shownPrice)
}
