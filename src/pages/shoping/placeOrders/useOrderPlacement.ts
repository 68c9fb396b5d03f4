import type { Ref } from 'vue'
import type { PlacedOrder } from '@/apis/records/shop'
import { getOrderDetail } from '@/apis/shop'
import { useHasUserLeft, useRunWhenOnTop } from '@/composables'
import { storeLiveRoomOrder } from '@/features/shop/liveRoom'
import { ORDER_PAGE } from '@/features/shop/routes'
import { replace } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import type { LiveTrade } from '@/services/live/contexts'
import { bindLiveOrder } from '@/services/live/order'
import { isPriceAccepted, RESULT_PAGE, showPriceChange, type CreatedOrder, type Order } from '@/services/purchase'
import { queryParams } from '@/utils/query'
import type { OrderPreviewState } from './useOrderPreview'
import { useSendOrder } from './useSendOrder'

const UNDELIVERABLE_MESSAGE = '订单中包含当前地区不支持配送的商品，请重新下单'

/**
 * Places the order of the preview, but only once, however often the user tries to pay. `liveTrade` is the purchase for
 * which a live room has sent the user to the shop, if any.
 */
export function useOrderPlacement(
  { preview: shownPreview, keepPlacedPreview, reloadPreview }: OrderPreviewState,
  liveTrade: Readonly<Ref<LiveTrade | undefined>>,
) {
  const hasUserLeft = useHasUserLeft()
  const runWhenOnTop = useRunWhenOnTop()
  const sendOrder = useSendOrder({ liveTrade, onRejected: reloadPreview })
  /** The order on the server. Missing until the server has created it. */
  let placedOrder: Order | undefined

  /** Places the order, unless an earlier attempt to pay has done so. Call this for each attempt. */
  async function prepareOrder(): Promise<CreatedOrder> {
    const order = placedOrder ?? (await placeOrder())
    if (!order || order === 'userInformed') return order
    return checkPrice(order)
  }

  async function placeOrder(): Promise<CreatedOrder> {
    const preview = shownPreview.value! // The button to pay only appears with the preview.
    const response = await sendOrder(preview)
    if (response === 'userDeclined') return 'userInformed'
    if (response?.canDelivery === false) {
      void explainUndeliverable() // Not awaited, because the attempt to pay ends here.
      return 'userInformed'
    }
    if (!response?.orderNO) return null

    placedOrder = toOrder(response, liveTrade.value !== undefined)
    keepPlacedPreview(preview)
    if (liveTrade.value) await reportToLiveRoom(placedOrder, liveTrade.value)
    return placedOrder
  }

  async function explainUndeliverable() {
    await showDialog({ title: '温馨提示', text: UNDELIVERABLE_MESSAGE, confirmText: '知道了' })
    await reloadPreview() // Marks the goods that can't be delivered.
  }

  /**
   * Checks whether the order costs more than shown, because prices may have changed since. If so, the user is told, and
   * can pay on the order's own page.
   */
  async function checkPrice(order: Order): Promise<CreatedOrder> {
    const shownPrice = shownPreview.value!.cash
    const actualPrice = order.amount ?? (await loadPrice(order))
    placedOrder = { ...order, amount: actualPrice } // The next attempt to pay needn't load the price again.
    if (isPriceAccepted(shownPrice, actualPrice)) return { ...order, amount: actualPrice ?? shownPrice }

    if (hasUserLeft()) return 'userInformed' // The next attempt to pay tells them.
    await showPriceChange(actualPrice)
    runWhenOnTop(() => replace(ORDER_PAGE, { orderId: order.orderId }))
    return 'userInformed'
  }

  return { getPlacedOrder: () => placedOrder, prepareOrder }
}

/**
 * Loads the price of a new order, which the response to the order doesn't contain. Resolves with `undefined` if that
 * fails.
 */
async function loadPrice({ orderId }: Order): Promise<number | undefined> {
  const detail = await getOrderDetail({ orderId }, { ignoreToast: true }).catch(() => undefined)
  return detail?.orderInfo?.amountPrice
}

function toOrder(response: PlacedOrder, returnsToLiveRoom: boolean): Order {
  const { orderNO, orderId = '', payState } = response
  const order: Order = { orderNo: String(orderNO), orderId, returnsToLiveRoom }
  const isPaidWithBeans = Boolean(payState)
  if (!isPaidWithBeans) return order
  // Nothing is left to pay, so the result page opens immediately.
  return { ...order, amount: 0, target: RESULT_PAGE + queryParams({ state: true, orderId }) }
}

/**
 * Reports the order to the live service, which should know it before the user pays in cash. If that fails, the user can
 * pay nevertheless.
 */
async function reportToLiveRoom({ orderNo, orderId = '' }: Order, liveTrade: LiveTrade) {
  storeLiveRoomOrder(orderNo, liveTrade)
  await bindLiveOrder(liveTrade, { orderNo, orderId }).catch(() => undefined)
}
