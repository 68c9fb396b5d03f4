import { CHECKOUT_SOURCE } from '@/apis/records/shop'
import type { Params } from '@/navigation'
import { useOrderPreview } from '@/pages/shoping/placeOrders/useOrderPreview'
import { useOrderPurchase } from '@/pages/shoping/placeOrders/useOrderPurchase'
import { storage } from '@/platform/storage'
import { openPage } from './shopUser'

/** Opens the page on which the user confirms and pays an order of one SKU. Call `startMockShop` first. */
export function openCheckoutPage(skuId: number, query: Params = {}) {
  storage.set('GoodsOrderInfos', { type: CHECKOUT_SOURCE.GOODS_PAGE, skuIds: String(skuId), goodsNums: 1 })
  const setup = () => {
    const previewState = useOrderPreview()
    const { purchase, pay } = useOrderPurchase(previewState)
    return {
      ...previewState,
      /** The payment sheet. `purchase.pay` is what its button calls. */
      purchase,
      /** The page's own button opens the sheet. */
      openPaymentSheet: pay,
      /** Returns the address on the page, and the freight next to it. */
      getDelivery: () => ({
        addressId: previewState.preview.value?.address?.id,
        freight: previewState.preview.value?.freight,
      }),
    }
  }
  return openPage('pages/shoping/placeOrders/PlaceOrders', setup, query)
}

export type CheckoutPage = Awaited<ReturnType<typeof openCheckoutPage>>

/** Places an order whose whole price is covered by the user's beans, so that there is no amount left to pay. */
export const payWithBeans = ({ purchase }: CheckoutPage) => purchase.pay({ amount: '0' })
