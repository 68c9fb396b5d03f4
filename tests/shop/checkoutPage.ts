import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import type { Params } from '@/navigation'
import { useConfirmation } from '@/pages/shoping/placeOrders/useConfirmation'
import { useOrderPurchase } from '@/pages/shoping/placeOrders/useOrderPurchase'
import { storage } from '@/platform/storage'
import { openPage } from './shopUser'

/** Opens the page on which the user confirms and pays an order of one SKU. Call `connectToShop` first. */
export function openCheckoutPage(skuId: number, query: Params = {}) {
  storage.set('GoodsOrderInfos', { type: CHECKOUT_SOURCE.GOODS_PAGE, skuIds: String(skuId), goodsNums: 1 })
  const setup = () => {
    const confirmation = useConfirmation()
    return {
      ...confirmation,
      ...useOrderPurchase(confirmation),
      /** The address on the page, and the freight next to it. */
      getDelivery: () => ({
        addressId: confirmation.order.value?.address?.id,
        freight: confirmation.order.value?.freight,
      }),
    }
  }
  return openPage('pages/shoping/placeOrders/PlaceOrders', setup, query)
}
