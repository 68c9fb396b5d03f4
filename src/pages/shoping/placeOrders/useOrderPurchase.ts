import { shallowRef, watch } from 'vue'
import { readCheckout } from '@/features/shop/checkout'
import { createCashOffer, toOrderProduct } from '@/features/shop/payment'
import { onShow } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderedLiveTradeStore, type LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { getPromoteIdForOrder } from '@/services/promotion'
import { RESULT_PAGE, usePurchase } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import { useOrderPlacement } from './useOrderPlacement'
import type { OrderPreviewState } from './useOrderPreview'

/** Lets the user pay for the order that the page shows. The order is placed when the user has confirmed the payment. */
export function useOrderPurchase(previewState: OrderPreviewState) {
  const { preview, isOutdated } = previewState
  const liveTrade = useLiveTradeOfCheckout()
  const { getPlacedOrder, prepareOrder } = useOrderPlacement(previewState, liveTrade)

  const getProduct = () => toOrderProduct(getPlacedOrder()?.orderNo, preview.value?.goods[0].goodsName)
  const purchase = usePurchase('goods', {
    getProduct,
    getPageAfterPayment() {
      const { liveId, traceId, source, sourceType } = liveTrade.value ?? {}
      return RESULT_PAGE + queryParams({ liveId, traceId, source, sourceType })
    },
    async getOrderToPay() {
      const order = await prepareOrder()
      const canPay = order !== null && order !== 'userInformed'
      if (!canPay) return order // `usePurchase` ends the attempt, and tells the user why unless they know it.

      const liveFields = liveTrade.value && getLiveOrderFields(liveTrade.value)
      const payFields = { promoteId: getPromoteIdForOrder(), ...liveFields }
      // The product is identified by the order number, which didn't exist when the purchase began.
      return { product: getProduct(), ...order, payFields }
    },
  })
  // An open pay sheet keeps the old amount, so it closes when the amount changes.
  watch([() => preview.value?.cash, isOutdated], () => purchase.closeSheet())

  function pay() {
    if (!preview.value || isOutdated.value) return // The button is hidden or disabled.
    const { isVirtual, address, cash } = preview.value
    if (!isVirtual && !address) return toast('请选择收货地址!')
    return purchase.start(createCashOffer(cash))
  }

  return { purchase, pay, liveTrade }
}

/**
 * Returns the purchase for which a live room has sent the user to the shop, or `undefined` for all other orders. Also
 * updates `orderedLiveTradeStore` whenever the page is shown: after the payment, the app reads the way back to the room
 * there.
 */
function useLiveTradeOfCheckout() {
  const liveTrade = shallowRef<LiveTrade>()
  onShow(() => {
    const checkout = readCheckout()
    if (!checkout) return
    if (!checkout.liveTrade) {
      liveTrade.value = undefined
      orderedLiveTradeStore.clear()
      return
    }
    // The page of the product has stored the same data in both places, but the checkout may lack it.
    liveTrade.value = checkout.liveTradeContext ?? orderedLiveTradeStore.get()
    if (liveTrade.value) orderedLiveTradeStore.set(liveTrade.value)
  })
  return liveTrade
}
