import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import { push, type Params } from '@/navigation'
import { checkout, type GoodsOrderInfos } from '@/services/handovers'

/** Opens the page on which the user confirms the order. */
export function openCheckout(orderInfos: GoodsOrderInfos, query?: Params) {
  checkout.set(orderInfos)
  return push('pages/shoping/placeOrders/PlaceOrders', query)
}

/** Returns what the user is about to order. Returns `undefined` if the stored record is missing or unusable. */
export function readCheckout(): GoodsOrderInfos | undefined {
  const orderInfos = checkout.get()
  const isUsable = orderInfos?.skuIds && Object.values(CHECKOUT_SOURCE).includes(orderInfos.type)
  return isUsable ? orderInfos : undefined
}
