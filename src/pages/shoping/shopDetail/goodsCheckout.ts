import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import { NO_ADDRESS_ID } from '@/apis/records/shopAddresses'
import { openCheckout } from '@/features/shop/checkout'
import { orderedLiveTradeStore, liveTradeStore, type LiveTrade } from '@/services/live/contexts'

interface GoodsToOrder {
  /** The id of the SKU, or several with commas between. */
  skuIds: string
  quantity: number
  addressId: number | undefined
}

/**
 * Opens the page on which the user confirms an order of this product. `trade` is what a live room has passed to the
 * app, if the user came from there to buy the product.
 */
export function openCheckoutForGoods({ skuIds, quantity, addressId = NO_ADDRESS_ID }: GoodsToOrder, trade?: LiveTrade) {
  const checkout = { type: CHECKOUT_SOURCE.GOODS_PAGE, skuIds, goodsNums: quantity }
  const query = { newAddressId: addressId }
  if (!trade) {
    orderedLiveTradeStore.clear()
    return openCheckout(checkout, query)
  }
  orderedLiveTradeStore.set(trade)
  return openCheckout(
    { ...checkout, liveTrade: 1, liveReentry: 1, liveTradeContext: trade },
    { ...query, liveReentry: 1 },
  )
}

/** Returns what a live room has passed to the app for a purchase of this product. */
export function findLiveTrade(goodsId: string): LiveTrade | undefined {
  const trade = liveTradeStore.get()
  return trade?.goodsId === goodsId ? trade : undefined
}
