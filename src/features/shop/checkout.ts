import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import { push, type Params } from '@/navigation'
import { checkout, type Checkout } from '@/services/handovers/shop'

/** Opens the page on which the user confirms the order. */
export function openCheckout(newCheckout: Checkout, query?: Params) {
  checkout.set(newCheckout)
  return push('pages/shoping/placeOrders/PlaceOrders', query)
}

/** Returns what the user is about to order. Returns `undefined` if the stored record is missing or unusable. */
export function readCheckout(): Checkout | undefined {
  const storedCheckout = checkout.get()
  if (!storedCheckout?.skuIds) return undefined
  const hasKnownSource = Object.values(CHECKOUT_SOURCE).includes(storedCheckout.type)
  return hasKnownSource ? storedCheckout : undefined
}
