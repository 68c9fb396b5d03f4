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
  const { order: shownOrder, isOutdated } = previewState
  const liveRoom = useLiveRoomOfCheckout()
  const { getOrderToPay, getOrPlaceOrder } = useOrderPlacement(previewState, liveRoom)

  const getProduct = () => toOrderProduct(getOrderToPay()?.orderNo, shownOrder.value?.goods[0].goodsName)
  const purchase = usePurchase('goods', {
    getProduct,
    getTarget() {
      const { liveId, traceId, source, sourceType } = liveRoom.value ?? {}
      return RESULT_PAGE + queryParams({ liveId, traceId, source, sourceType })
    },
    async createOrder() {
      const order = await getOrPlaceOrder()
      if (!order || order === 'userInformed') return order // There is nothing to pay for.
      const liveFields = liveRoom.value && getLiveOrderFields(liveRoom.value)
      const payFields = { promoteId: getPromoteIdForOrder(), ...liveFields }
      // The product is identified by the order number, which didn't exist when the purchase began.
      return { product: getProduct(), ...order, payFields }
    },
  })
  // An open pay sheet keeps the old amount, so it closes when the amount changes.
  watch([() => shownOrder.value?.cash, isOutdated], () => purchase.closeSheet())

  function pay() {
    const order = shownOrder.value
    if (!order || isOutdated.value) return
    if (!order.isVirtual && !order.address) return toast('请选择收货地址!')
    return purchase.start(createCashOffer(order.cash))
  }

  return { purchase, pay, liveRoom }
}

/**
 * The live room from which the user came to buy these goods. `undefined` for all other orders. `orderedLiveTradeStore`
 * is kept up to date, because the app reads the way back to the room from there after the payment.
 */
function useLiveRoomOfCheckout() {
  const liveRoom = shallowRef<LiveTrade>()
  onShow(() => {
    const checkout = readCheckout()
    if (!checkout) return
    liveRoom.value = checkout.liveTrade ? (checkout.liveTradeContext ?? orderedLiveTradeStore.get()) : undefined
    if (liveRoom.value) orderedLiveTradeStore.set(liveRoom.value)
    else orderedLiveTradeStore.clear()
  })
  return liveRoom
}
