import { CHECKOUT_SOURCE, NO_ADDRESS_ID } from '@/apis/records/shop'
import { openCheckout } from '@/features/shop/checkout'
import { liveOrderStore, liveTradeStore, type LiveTrade } from '@/services/live/contexts'

interface GoodsToOrder {
  skuIds: string
  quantity: number
  addressId: number | undefined
}

/**
 * Opens the page that confirms an order of these goods. `trade` is what a live room has passed to the app, if the user
 * came from there to buy the goods.
 */
export function orderAtOnce({ skuIds, quantity, addressId = NO_ADDRESS_ID }: GoodsToOrder, trade?: LiveTrade) {
  if (trade) liveOrderStore.set(trade)
  else liveOrderStore.clear()
  const liveInfos = trade && ({ liveTrade: 1, liveReentry: 1, liveTradeContext: trade } as const)
  return openCheckout(
    { type: CHECKOUT_SOURCE.GOODS_PAGE, skuIds, goodsNums: quantity, ...liveInfos },
    { newAddressId: addressId, liveReentry: trade ? 1 : undefined },
  )
}

/** Returns what a live room has passed to the app for a purchase of these goods. */
export function findLiveTrade(goodsId: string): LiveTrade | undefined {
  const trade = liveTradeStore.get()
  const isForTheseGoods = trade && String(trade.goodsId || trade.thirdPartyGoodsId) === goodsId
  return isForTheseGoods ? trade : undefined
}
