import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import { push, type Params } from '@/navigation'
import { checkout, type GoodsOrderInfos } from '@/services/handovers'

/** Returns nothing if the stored record is missing or unusable. */
export function readCheckout(): GoodsOrderInfos | undefined {
  const infos = checkout.get()
  return infos?.skuIds && Object.values(CHECKOUT_SOURCE).includes(infos.type) ? infos : undefined
}

/** Opens the page that confirms the order. */
export function openCheckout(infos: GoodsOrderInfos, query?: Params) {
  checkout.set(infos)
  return push('pages/shoping/placeOrders/PlaceOrders', query)
}
