import { BOUGHT_FROM } from '@/apis/records/shop'
import { push, type Params } from '@/navigation'
import { storage } from '@/platform/storage'
import type { LiveTrade } from '@/services/live/contexts'

/** What the goods page or the cart leaves for the order's confirmation. */
export interface GoodsOrderInfos {
  type: (typeof BOUGHT_FROM)[keyof typeof BOUGHT_FROM]
  /** Joined by commas: specifications from the goods page, but rows from the cart. */
  skuIds: string
  /** Empty from the cart, whose quantities the server knows. */
  goodsNums: number | string
  liveTrade?: 1
  liveReentry?: 1
  liveTradeContext?: LiveTrade
  /** Says that the member has no address at all. */
  addressPojo?: { name: ''; phone: ''; address: ''; addressId: number }
}

const KEY = 'GoodsOrderInfos'

export const keepCheckout = (infos: GoodsOrderInfos) => storage.set(KEY, infos)

/** A broken record counts as none. */
export function readCheckout(): GoodsOrderInfos | undefined {
  const infos = storage.get<GoodsOrderInfos | null>(KEY)
  return infos?.skuIds && Object.values(BOUGHT_FROM).includes(infos.type) ? infos : undefined
}

export function openCheckout(infos: GoodsOrderInfos, query?: Params) {
  keepCheckout(infos)
  return push('pages/shoping/placeOrders/PlaceOrders', query)
}
