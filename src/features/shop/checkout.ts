import { BOUGHT_FROM } from '@/apis/records/shop'
import { push, type Params } from '@/navigation'
import { storage } from '@/platform/storage'
import type { LiveTrade } from '@/services/live/contexts'

/** What the user is about to order. The goods page or the cart stores it for the page that confirms the order. */
export interface GoodsOrderInfos {
  type: (typeof BOUGHT_FROM)[keyof typeof BOUGHT_FROM]
  /** Ids with commas between: of specifications if the goods page stored them, of cart rows if the cart did. */
  skuIds: string
  /** Empty if the cart stored the record, because the server knows the quantities in the cart. */
  goodsNums: number | string
  liveTrade?: 1
  liveReentry?: 1
  liveTradeContext?: LiveTrade
  /** Set if the user has no address at all. */
  addressPojo?: { name: ''; phone: ''; address: ''; addressId: number }
}

const CHECKOUT_KEY = 'GoodsOrderInfos'

export const storeCheckout = (infos: GoodsOrderInfos) => storage.set(CHECKOUT_KEY, infos)

/** Returns nothing if the stored record is missing or unusable. */
export function readCheckout(): GoodsOrderInfos | undefined {
  const infos = storage.get<GoodsOrderInfos | null>(CHECKOUT_KEY)
  return infos?.skuIds && Object.values(BOUGHT_FROM).includes(infos.type) ? infos : undefined
}

/** Opens the page that confirms the order. */
export function openCheckout(infos: GoodsOrderInfos, query?: Params) {
  storeCheckout(infos)
  return push('pages/shoping/placeOrders/PlaceOrders', query)
}
