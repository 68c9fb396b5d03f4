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
import type { OrderPreviewState } from './useOrderPreview'
import { useSendOrder } from './useSendOrder'

const UNDELIVERABLE_MESSAGE = '订单中包含当前地区不支持配送的商品，请重新下单'

/**
 * What `usePurchase` expects: the order to pay for, `userInformed` if the user can't pay now and has seen the reason,
 * or `null` if the server has created no order.
 */
type PlacementResult = Order | 'userInformed' | null

/**
 * Returns functions that place the order of the preview only once, however often the user tries to pay. `liveRoom` is
 * the live room from which the user came, if any.
 */
export function useOrderPlacement(
  { order: shownPreview, placedOrder: placedPreview, reloadPreview }: OrderPreviewState,
  liveRoom: Readonly<Ref<LiveTrade | undefined>>,
) {
  const runWhenOnTop = useRunWhenOnTop()
  const sendOrder = useSendOrder({ liveRoom, onRejected: reloadPreview })
  /** The order on the server. Missing until the server has created it. */
  let orderToPay: Order | undefined

  async function placeOrder(): Promise<PlacementResult> {
    const preview = shownPreview.value! // The button to pay only appears with the preview.
    const response = await sendOrder(preview)
    if (response === 'userDeclined') return 'userInformed'
    if (response?.canDelivery === false) {
      void explainUndeliverable() // Not awaited, because the attempt to pay ends here.
      return 'userInformed'
    }
    if (!response?.orderNO) return null

    const isFromLiveRoom = liveRoom.value !== undefined
    orderToPay = toOrderToPay(response, preview.cash, isFromLiveRoom)
    placedPreview.value = preview
    if (liveRoom.value) await reportToLiveRoom(orderToPay, liveRoom.value)
    if (isPaidWithBeans(response)) return orderToPay // Nothing is left to pay, so there is no price to check.
    return stopIfPriceIncreased(orderToPay, preview.cash)
  }

  async function explainUndeliverable() {
    await showDialog({ title: '温馨提示', text: UNDELIVERABLE_MESSAGE, confirmText: '知道了' })
    await reloadPreview() // Marks the goods that can't be delivered.
  }

  /**
   * Prices may have changed since the page has shown them, and the response to the order doesn't contain the amount. So
   * the order is loaded. If it costs more than shown, the user is told so, and can pay on the order's own page.
   */
  async function stopIfPriceIncreased(order: Order, shownPrice: string): Promise<PlacementResult> {
    const { orderId } = order
    const detail = await getOrderDetail({ orderId }, { ignoreToast: true }).catch(() => undefined)
    const actualPrice = detail?.orderInfo?.amountPrice // Missing if the order can't be loaded.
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

/** The user's beans covered the whole price, so there is nothing left to pay. */
const isPaidWithBeans = ({ payState }: GoodsOrderReply) => Boolean(payState)

function toOrderToPay(response: GoodsOrderReply, cashAmount: string, isFromLiveRoom: boolean): Order {
  const { orderNO, orderId = '' } = response
  const order: Order = { orderNo: String(orderNO), orderId, amount: cashAmount, isFromLiveRoom }
  if (!isPaidWithBeans(response)) return order
  const resultPageUrl = RESULT_PAGE + queryParams({ state: true, orderId })
  return { ...order, amount: 0, target: resultPageUrl }
}

/**
 * The live service should know the order before the user pays in cash. If that fails, the user can pay nevertheless.
 */
async function reportToLiveRoom({ orderNo, orderId = '' }: Order, liveRoom: LiveTrade) {
  storeLiveRoomOrder(orderNo, liveRoom)
  await bindLiveOrder(liveRoom, { orderNo, orderId }).catch(() => undefined)
}
