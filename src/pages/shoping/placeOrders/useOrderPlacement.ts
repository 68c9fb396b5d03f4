import type { Ref } from 'vue'
import type { GoodsOrderReply } from '@/apis/records/shop'
import { getOrderDetail } from '@/apis/shop'
import { useRunWhenOnTop } from '@/composables'
import { storeLiveRoomOrder } from '@/features/shop/liveRoom'
import { ORDER_PAGE } from '@/features/shop/routes'
import { replace } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import type { LiveTrade } from '@/services/live/contexts'
import { bindLiveOrder } from '@/services/live/order'
import { isPriceAccepted, RESULT_PAGE, showPriceChange, type Order } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import type { Confirmation } from './useConfirmation'
import { useOrderRequest } from './useOrderRequest'

const NOT_DELIVERABLE = '订单中包含当前地区不支持配送的商品，请重新下单'

/** Places the order only once, however often the user tries to pay. `liveRoom` is where the user came from. */
export function useOrderPlacement(
  { order: shownOrder, placedOrder, confirmAgain }: Confirmation,
  liveRoom: Readonly<Ref<LiveTrade | undefined>>,
) {
  const runWhenOnTop = useRunWhenOnTop()
  const { confirmNoDuplicate, sendOrder } = useOrderRequest({ liveRoom, onRejected: confirmAgain })
  /** Missing until the server has created the order. */
  let orderToPay: Order | undefined

  /**
   * Resolves with the order to pay for. Resolves with `userInformed` if the user can't pay now and has seen the reason,
   * and with `null` if the server has created no order.
   */
  async function placeOrder(): Promise<Order | 'userInformed' | null> {
    const order = shownOrder.value!
    if (!(await confirmNoDuplicate(order))) return 'userInformed'

    const response = await sendOrder(order)
    if (response?.canDelivery === false) {
      void showDialog({ title: '温馨提示', text: NOT_DELIVERABLE, confirmText: '知道了' }).then(() => confirmAgain())
      return 'userInformed'
    }
    if (!response?.orderNO) return null

    orderToPay = toOrderToPay(response, order.cash, liveRoom.value !== undefined)
    placedOrder.value = order
    if (liveRoom.value) await reportToLiveRoom(orderToPay, liveRoom.value)
    const isPaidWithBeans = Boolean(response.payState)
    return isPaidWithBeans ? orderToPay : checkPrice(orderToPay, order.cash)
  }

  /**
   * Prices may have changed since the page has shown them, and the response to the order doesn't contain the amount. So
   * the order is loaded. If its amount is different, the user sees it, and can pay on the order's own page.
   */
  async function checkPrice(order: Order, shownPrice: string): Promise<Order | 'userInformed'> {
    const { orderId } = order
    const detail = await getOrderDetail({ orderId }, { ignoreToast: true }).catch(() => undefined)
    const actualPrice = detail?.orderInfo?.amountPrice
    if (isPriceAccepted(shownPrice, actualPrice)) {
      orderToPay = { ...order, amount: actualPrice ?? shownPrice }
      return orderToPay
    }
    await showPriceChange(actualPrice)
    runWhenOnTop(() => replace(ORDER_PAGE, { orderId }))
    return 'userInformed'
  }

  return {
    getOrderToPay: () => orderToPay,
    /** Returns the order that was placed before, or places it. */
    getOrPlaceOrder: async () => orderToPay ?? placeOrder(),
  }
}

function toOrderToPay(response: GoodsOrderReply, cash: string, isFromLiveRoom: boolean): Order {
  const { orderNO, orderId = '', payState: isPaidWithBeans } = response
  const order: Order = { orderNo: String(orderNO), orderId, amount: cash, isFromLiveRoom }
  if (!isPaidWithBeans) return order
  return { ...order, amount: 0, target: RESULT_PAGE + queryParams({ state: true, orderId }) }
}

/** The live service should know the order before it is paid. If that fails, the user can pay nevertheless. */
async function reportToLiveRoom({ orderNo, orderId = '' }: Order, liveRoom: LiveTrade) {
  storeLiveRoomOrder(orderNo, liveRoom)
  await bindLiveOrder(liveRoom, { orderNo, orderId }).catch(() => undefined)
}
