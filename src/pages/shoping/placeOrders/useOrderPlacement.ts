import type { Ref } from 'vue'
import { isRejection, mayHaveSucceeded, RequestError, type Fields } from '@/apis/http'
import { CHECKOUT_SOURCE, LIVE_ROOM_PLATFORM } from '@/apis/records/shop'
import { generateGoodsOrder, getOrderDetail } from '@/apis/shop'
import { usePageTimeout } from '@/composables'
import { storeLiveRoomOrder } from '@/features/shop/liveRoom'
import { ORDER_PAGE } from '@/features/shop/routes'
import { onShow, replace } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { isAndroid } from '@/platform/system'
import type { LiveTrade } from '@/services/live/contexts'
import { bindLiveOrder, getLiveOrderFields } from '@/services/live/order'
import { getPromoteIdForOrder } from '@/services/promotion'
import { isPriceAccepted, RESULT_PAGE, showPriceChange, type Order } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import type { ConfirmedOrder } from './confirmOrder'
import type { Confirmation } from './useConfirmation'
import { useDuplicateCheck } from './useDuplicateCheck'

const NOT_DELIVERABLE = '订单中包含当前地区不支持配送的商品，请重新下单'
/** The server's codes for the phone's system. */
const SYSTEM = { ANDROID: 1, OTHER: 2 }

/** Places the order only once, however often the user tries to pay. `liveRoom` is the one from which the user came. */
export function useOrderPlacement(
  { order: shownOrder, placedOrder, confirmAgain }: Confirmation,
  liveRoom: Readonly<Ref<LiveTrade | undefined>>,
) {
  const runLater = usePageTimeout()
  const { loadOrdersBefore, confirmNoDuplicate, trackOrder } = useDuplicateCheck()
  /** Missing until the server has created the order. */
  let orderToPay: Order | undefined

  onShow(() => {
    if (!orderToPay) return loadOrdersBefore()
  })

  /**
   * Resolves with the order to pay for. Resolves with `explained` if the user can't pay now and has seen the reason,
   * and with `null` if the server has created no order.
   */
  async function placeOrder(): Promise<Order | 'explained' | null> {
    const order = shownOrder.value!
    if (!(await confirmNoDuplicate(order))) return 'explained'

    const response = await sendOrder(order)
    if (response?.canDelivery === false) {
      void showDialog({ title: '温馨提示', text: NOT_DELIVERABLE, confirmText: '知道了' }).then(() => confirmAgain())
      return 'explained'
    }
    if (!response?.orderNO) return null

    const { orderNO, orderId = '', payState: isPaidWithBeans } = response
    const orderNo = String(orderNO)
    orderToPay = { orderNo, orderId, amount: order.cash, isFromLiveRoom: liveRoom.value !== undefined }
    if (isPaidWithBeans) {
      orderToPay.amount = 0
      orderToPay.target = RESULT_PAGE + queryParams({ state: true, orderId })
    }
    placedOrder.value = order
    if (liveRoom.value) {
      storeLiveRoomOrder(orderNo, liveRoom.value)
      // The live service should know the order before it is paid. If that fails, the user can pay nevertheless.
      await bindLiveOrder(liveRoom.value, { orderNo, orderId }).catch(() => undefined)
    }
    return isPaidWithBeans ? orderToPay : checkPrice(orderToPay, order.cash)
  }

  async function sendOrder(order: ConfirmedOrder) {
    const { onPlaced, onNotPlaced } = trackOrder(order)
    try {
      const response = await generateGoodsOrder(toOrderFields(order, liveRoom.value))
      if (response?.canDelivery === false) onNotPlaced()
      else if (response?.orderNO) onPlaced(String(response.orderNO))
      return response
    } catch (error) {
      const isCertainlyNotPlaced = error instanceof RequestError && !mayHaveSucceeded(error)
      if (isCertainlyNotPlaced) onNotPlaced()
      if (isRejection(error)) void confirmAgain() // Shows what has changed.
      throw error
    }
  }

  /**
   * Prices may have changed since the page has shown them, and the response to the order doesn't contain the amount. So
   * the order is loaded. If its amount is different, the user sees it, and can pay on the order's own page.
   */
  async function checkPrice(order: Order, shownPrice: string): Promise<Order | 'explained'> {
    const { orderId } = order
    const detail = await getOrderDetail({ orderId }, { ignoreToast: true }).catch(() => undefined)
    const actualPrice = detail?.orderInfo?.amountPrice
    if (isPriceAccepted(shownPrice, actualPrice)) {
      orderToPay = { ...order, amount: actualPrice ?? shownPrice }
      return orderToPay
    }
    await showPriceChange(actualPrice)
    runLater(0, () => replace(ORDER_PAGE, { orderId }))
    return 'explained'
  }

  return {
    getOrderToPay: () => orderToPay,
    /** Returns the order that was placed before, or places it. */
    getOrPlaceOrder: async () => orderToPay ?? placeOrder(),
  }
}

function toOrderFields(order: ConfirmedOrder, liveRoom: LiveTrade | undefined): Fields {
  const { infos, goods, beans, freight, address } = order
  const isFromCart = infos.type === CHECKOUT_SOURCE.CART
  return {
    goodsNum: goods.map(({ buyNum }) => buyNum).join(),
    ids: isFromCart ? infos.skuIds : goods.map(({ skuId }) => skuId).join(),
    integral: Number(beans),
    promoteId: getPromoteIdForOrder(),
    randomNum: Math.random().toFixed(12).slice(-6),
    type: isAndroid() ? SYSTEM.ANDROID : SYSTEM.OTHER,
    orderType: infos.type,
    freight,
    addressId: address?.id,
    ...(liveRoom && { orderPlatform: LIVE_ROOM_PLATFORM, ...getLiveOrderFields(liveRoom) }),
  }
}
