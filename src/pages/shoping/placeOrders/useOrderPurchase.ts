import { shallowRef, watch } from 'vue'
import { readCheckout } from '@/features/shop/checkout'
import { createCashOffer, toOrderProduct } from '@/features/shop/payment'
import { onShow } from '@/navigation'
import { toast } from '@/platform/feedback'
import { liveOrderStore, type LiveTrade } from '@/services/live/contexts'
import { getLiveOrderFields } from '@/services/live/order'
import { getPromoteIdForOrder } from '@/services/promotion'
import { RESULT_PAGE, usePurchase } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import type { Confirmation } from './useConfirmation'
import { useOrderPlacement } from './useOrderPlacement'

/** Lets the user pay for the order that the page shows. The order is placed when the user has confirmed the payment. */
export function useOrderPurchase(confirmation: Confirmation) {
  const { order: shownOrder, isOutdated } = confirmation
  const liveRoom = useLiveRoom()
  const { getOrderToPay, getOrPlaceOrder } = useOrderPlacement(confirmation, liveRoom)

  const getProduct = () => toOrderProduct(getOrderToPay()?.orderNo, shownOrder.value?.goods[0].goodsName)
  const purchase = usePurchase('goods', {
    getProduct,
    getTarget() {
      const { liveId, traceId, source, sourceType } = liveRoom.value ?? {}
      return RESULT_PAGE + queryParams({ liveId, traceId, source, sourceType })
    },
    async createOrder() {
      const order = await getOrPlaceOrder()
      if (!order || order === 'userInformed') return order
      const liveFields = liveRoom.value && getLiveOrderFields(liveRoom.value)
      return { product: getProduct(), ...order, payFields: { promoteId: getPromoteIdForOrder(), ...liveFields } }
    },
  })
  // The pay sheet would still show the old amount.
  watch([() => shownOrder.value?.cash, isOutdated], () => purchase.closeSheet())

  function pay() {
    const { isVirtual, address, cash } = shownOrder.value!
    if (isOutdated.value) return
    if (!isVirtual && !address) return toast('请选择收货地址!')
    return purchase.start(createCashOffer(cash))
  }

  return { purchase, pay, liveRoom }
}

/** The live room from which the user came to buy these goods. `undefined` for all other orders. */
function useLiveRoom() {
  const liveRoom = shallowRef<LiveTrade>()
  onShow(() => {
    const infos = readCheckout()
    if (!infos) return
    liveRoom.value = infos.liveTrade ? (infos.liveTradeContext ?? liveOrderStore.get()) : undefined
    if (liveRoom.value) liveOrderStore.set(liveRoom.value)
    else liveOrderStore.clear()
  })
  return liveRoom
}
