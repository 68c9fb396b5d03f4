import { requireData, type RequestOptions } from '@/apis/http'
import { ALL_ORDERS } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { useHasUserLeft } from '@/composables'
import { PAGE_SIZE } from '@/features/shop/lists'
import { ORDER_PAGE, ORDERS_PAGE } from '@/features/shop/routes'
import { push } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { getUserId, isLoggedIn } from '@/store/session'
import { toList } from '@/utils/lists'
import type { OrderPreview } from './loadOrderPreview'
import {
  findOrdersWithUnknownOutcome,
  findActiveOrder,
  mayBeActive,
  sentOrders,
  type OrderList,
  type SentOrder,
} from './sentOrders'

/**
 * Prevents users from ordering the same goods twice by accident. If the response to an order gets lost, the server may
 * have created the order nevertheless, and may have taken the user's beans. The same goes for an order whose payment
 * isn't confirmed yet.
 */
export function useDuplicateCheck() {
  const hasUserLeft = useHasUserLeft()
  /** The orders that the user has before the next one is sent. Missing if they could not be loaded. */
  let existingOrders: OrderList | undefined

  /** Loads the orders that the user has, because `trackOrder` needs them. Call this whenever the page is shown. */
  async function loadExistingOrders() {
    existingOrders = undefined
    if (isLoggedIn()) existingOrders = await loadOrders({ ignoreToast: true }).catch(() => undefined)
  }

  /**
   * Checks whether the order can be sent, and resolves with true if so. If the same goods may have been ordered before,
   * the user decides. If they have left the page by then, the order isn't sent. Rejects if the user's orders can't be
   * loaded.
   */
  async function confirmOrder(order: OrderPreview): Promise<boolean> {
    const earlierOrders = findOrdersWithUnknownOutcome(getSkuIds(order))
    if (!earlierOrders.length) return true

    const orders = await loadOrders()
    const possibleDuplicate = earlierOrders.find((sentOrder) => mayBeActive(sentOrder, orders))
    if (possibleDuplicate) {
      if (hasUserLeft()) return false
      const ordersAgain = await askToOrderAgain()
      if (!ordersAgain) {
        openExistingOrder(possibleDuplicate, orders)
        return false
      }
    }
    existingOrders = orders
    // Either these orders don't exist, or the user wants to order again. So the next order needs no question.
    earlierOrders.forEach(sentOrders.remove)
    return true
  }

  /**
   * Remembers an order. Call this right before the order is sent, and one of the returned functions as soon as the
   * outcome is known.
   */
  function trackOrder(order: OrderPreview) {
    const sentOrder: SentOrder = {
      skuIds: getSkuIds(order),
      orderCountBefore: existingOrders?.total,
      orderNosBefore: existingOrders?.rows.map(({ orderNo }) => String(orderNo)),
      userId: getUserId(),
      createdAt: Date.now(),
    }
    sentOrders.put(sentOrder)
    return {
      markPlaced: (orderNo: string) => sentOrders.put({ ...sentOrder, orderNo }),
      /** The server has certainly not created an order. */
      markNotPlaced: () => sentOrders.remove(sentOrder),
    }
  }

  return { loadExistingOrders, confirmOrder, trackOrder }
}

const getSkuIds = ({ goods }: OrderPreview) => goods.map(({ skuId }) => skuId)

/** Loads the first page of the user's orders. */
async function loadOrders(options?: RequestOptions): Promise<OrderList> {
  const fields = { currentPage: 1, pageSize: PAGE_SIZE, orderState: ALL_ORDERS }
  const { total, orderList } = requireData(await getOrderList(fields, options))
  return { total, rows: toList(orderList) }
}

async function askToOrderAgain(): Promise<boolean> {
  const { confirmed } = await showDialog({
    title: '温馨提示',
    text: '刚才的订单可能已经生成，请先查看，以免重复下单',
    showCancel: true,
    isCancelPrimary: true,
    cancelText: '查看订单',
    confirmText: '仍要下单',
    confirmColor: 'var(--text-faint)',
  })
  return confirmed
}

/** Opens the order, or the list of all orders if the order isn't on the first page. */
function openExistingOrder(sentOrder: SentOrder, orders: OrderList) {
  const row = findActiveOrder(sentOrder, orders)
  if (row) void push(ORDER_PAGE, { orderId: row.orderId })
  else void push(ORDERS_PAGE)
}
