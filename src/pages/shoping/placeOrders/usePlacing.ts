import { shallowRef, watch } from 'vue'
import { isRejection, mayHaveSucceeded, RequestError, type Fields } from '@/apis/http'
import { CHECKOUT_SOURCE, LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import { generateGoodsOrder, getOrderDetail } from '@/apis/shop'
import { readCheckout } from '@/features/shop/checkout'
import { createCashOffer, toOrderProduct } from '@/features/shop/payment'
import { ORDER_PAGE } from '@/features/shop/routes'
import { storeLiveRoom } from '@/features/shop/liveRoomOrders'
import { usePageTimeout } from '@/composables'
import { onShow, replace } from '@/navigation'
import { showDialog, toast } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import { liveOrder, type LiveTrade } from '@/services/live/contexts'
import { bindLiveOrder, getLiveOrderFields } from '@/services/live/order'
import { getPromoteIdForOrder } from '@/services/promotion'
import { isPriceAccepted, RESULT_PAGE, showPriceChange, usePurchase, type Order } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import type { ConfirmedOrder } from './confirm'
import { trackPlacedOrder, rememberOrders, confirmNoDuplicate } from './lostOrder'
import type { Confirmation } from './useConfirmation'

const SYSTEM = { ANDROID: 1, OTHER: 2 }
const NOT_DELIVERABLE = '订单中包含当前地区不支持配送的商品，请重新下单'

/** Places the order and lets the user pay for it. The order is placed only once, however often the user tries to pay. */
export function usePlacing(confirmation: Confirmation) {
  const { order: shownOrder, isOutdated, confirmAgain } = confirmation
  /** The live room for which the order is placed. */
  const room = shallowRef<LiveTrade>()
  const runLater = usePageTimeout()
  let placedOrder: Order | undefined

  onShow(() => {
    if (!placedOrder) return rememberOrders()
  })
  onShow(() => {
    const infos = readCheckout()
    if (!infos) return
    room.value = infos.liveTrade && liveOrder.set(infos.liveTradeContext ?? liveOrder.get() ?? {})
    if (!room.value) liveOrder.clear()
  })

  /** Resolves with `explained` if the user has seen why the order isn't paid for now, and with `null` if there is no order. */
  async function placeOrder(): Promise<Order | 'explained' | null> {
    const order = shownOrder.value!
    if (!(await confirmNoDuplicate(order))) return 'explained'

    const response = await sendOrder(order)
    if (response?.canDelivery === false) {
      void showDialog({ title: '温馨提示', text: NOT_DELIVERABLE, confirmText: '知道了' }).then(() => confirmAgain())
      return 'explained'
    }
    if (!response?.orderNO) return null

    const orderNo = String(response.orderNO)
    const { orderId = '', payState: isPaidByBeans } = response
    placedOrder = { orderNo, orderId, amount: order.cash, isFromLiveRoom: room.value !== undefined }
    if (isPaidByBeans) {
      placedOrder.amount = 0
      placedOrder.target = RESULT_PAGE + queryParams({ state: true, orderId })
    }
    confirmation.placedOrder.value = order
    if (room.value) {
      storeLiveRoom(orderNo, room.value)
      // The live service should know the order before it is paid. If that fails, the user can pay nevertheless.
      await bindLiveOrder(room.value, { orderNo, orderId }).catch(() => undefined)
    }
    return isPaidByBeans ? placedOrder : checkPrice(placedOrder, order.cash)
  }

  async function sendOrder(order: ConfirmedOrder) {
    const setOrderNo = trackPlacedOrder(order)
    try {
      const response = await generateGoodsOrder(toOrderFields(order, room.value))
      if (response?.canDelivery === false) setOrderNo()
      else if (response?.orderNO) setOrderNo(String(response.orderNO))
      return response
    } catch (error) {
      const isCertainlyNotPlaced = error instanceof RequestError && !mayHaveSucceeded(error)
      if (isCertainlyNotPlaced) setOrderNo()
      if (isRejection(error)) void confirmAgain() // Shows what has changed.
      throw error
    }
  }

  /**
   * Prices may have changed since the page has shown them, and the response to the order doesn't contain the amount. So the
   * order is loaded. If the amount is different, the user sees it, and can pay on the order's own page.
   */
  async function checkPrice(order: Order, shownPrice: string): Promise<Order | 'explained'> {
    const { orderId } = order
    const detail = await getOrderDetail({ orderId }, { ignoreToast: true }).catch(() => undefined)
    const actualPrice = detail?.orderInfo?.amountPrice
    if (isPriceAccepted(shownPrice, actualPrice)) {
      placedOrder = { ...order, amount: actualPrice ?? shownPrice }
      return placedOrder
    }
    await showPriceChange(actualPrice)
    runLater(0, () => replace(ORDER_PAGE, { orderId }))
    return 'explained'
  }

  const getProduct = () => toOrderProduct(placedOrder?.orderNo, shownOrder.value?.goods[0].goodsName)
  const purchase = usePurchase('goods', {
    product: getProduct,
    target() {
      const { liveId, traceId, source, sourceType } = room.value ?? {}
      return RESULT_PAGE + queryParams({ liveId, traceId, source, sourceType })
    },
    async createOrder() {
      const order = placedOrder ?? (await placeOrder())
      if (!order || order === 'explained') return order
      const liveFields = room.value && getLiveOrderFields(room.value)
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

  return { purchase, pay, room }
}

function toOrderFields({ infos, goods, beans, freight, address }: ConfirmedOrder, room: LiveTrade | undefined): Fields {
  return {
    goodsNum: goods.map(({ buyNum }) => buyNum).join(),
    ids: infos.type === CHECKOUT_SOURCE.CART ? infos.skuIds : goods.map(({ skuId }) => skuId).join(),
    integral: Number(beans),
    promoteId: getPromoteIdForOrder(),
    randomNum: Math.random().toFixed(12).slice(-6),
    type: isAndroid() ? SYSTEM.ANDROID : SYSTEM.OTHER,
    orderType: infos.type,
    freight,
    addressId: address?.id,
    ...(room && { orderPlatform: LIVE_ROOM_PLATFORM, ...getLiveOrderFields(room) }),
  }
}
