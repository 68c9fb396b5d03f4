import { requireData, type RequestOptions } from '@/apis/http'
import { ALL_ORDERS, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { PAGE_SIZE } from '@/features/shop/lists'
import { getOrderView } from '@/features/shop/orderStates'
import { ORDER_PAGE, ORDERS_PAGE } from '@/features/shop/routes'
import { push } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { isOrderResultUnknown } from '@/services/purchase'
import { createStoredList } from '@/services/purchase/storedList'
import { getUserId, isLoggedIn } from '@/store/session'
import type { ConfirmedOrder } from './confirmOrder'

/**
 * An order that the app has sent to the server. Stored on the phone, because the user may leave the page and order the
 * same goods again.
 */
interface SentOrder {
  skuIds: number[]
  /** How many orders the user had before this one. Missing if the list of orders could not be loaded. */
  total?: number
  /** The order numbers on the first page of that list. Missing if the list could not be loaded. */
  known?: string[]
  /** Missing until the server has responded. */
  orderNo?: string
  userId?: number
  createdAt: number
}
const sentOrders = createStoredList<SentOrder>('placedGoods')

/** The user's orders: their total number, and the first page. The page isn't necessarily sorted. */
interface OrderList {
  total?: number
  rows: ShopOrder[]
}

/**
 * Prevents users from ordering the same goods twice by accident. If the response to an order gets lost, the server may
 * have created the order nevertheless, and may have taken the user's beans. The same goes for an order whose payment
 * isn't confirmed yet.
 *
 * The server doesn't tell which order belongs to which request. So the app remembers which orders the user had before,
 * and looks for a new one.
 */
export function useDuplicateCheck() {
  /** Missing if the orders could not be loaded. */
  let ordersBefore: OrderList | undefined

  return {
    /** Call this whenever the page is shown, so that `trackOrder` knows the user's orders. */
    async loadOrdersBefore() {
      ordersBefore = undefined
      if (isLoggedIn()) ordersBefore = await loadOrders({ ignoreToast: true }).catch(() => undefined)
    },

    /**
     * Resolves with true if the order can be sent. If the same goods may have been ordered before, the user decides.
     * Rejects if the user's orders can't be loaded.
     */
    async confirmNoDuplicate(order: ConfirmedOrder): Promise<boolean> {
      const unconfirmedOrders = findUnconfirmedOrders(getSkuIds(order))
      if (!unconfirmedOrders.length) return true

      const orders = await loadOrders()
      const possibleDuplicate = unconfirmedOrders.find((sentOrder) => mayExist(sentOrder, orders))
      if (possibleDuplicate && !(await askToOrderAgain())) {
        openExistingOrder(possibleDuplicate, orders)
        return false
      }
      ordersBefore = orders
      unconfirmedOrders.forEach(sentOrders.remove)
      return true
    },

    /** Call this right before an order is sent, and one of the returned functions as soon as the outcome is known. */
    trackOrder(order: ConfirmedOrder) {
      const sentOrder: SentOrder = {
        skuIds: getSkuIds(order),
        total: ordersBefore?.total,
        known: ordersBefore?.rows.map(({ orderNo }) => String(orderNo)),
        userId: getUserId(),
        createdAt: Date.now(),
      }
      sentOrders.put(sentOrder)
      return {
        onPlaced: (orderNo: string) => sentOrders.put({ ...sentOrder, orderNo }),
        /** The server has certainly not created an order. */
        onNotPlaced: () => sentOrders.remove(sentOrder),
      }
    },
  }
}

const getSkuIds = ({ goods }: ConfirmedOrder) => goods.map(({ skuId }) => skuId)

/** Returns the orders of the same goods that the server hasn't confirmed, or whose payment it hasn't confirmed. */
const findUnconfirmedOrders = (skuIds: number[]) =>
  sentOrders.getForCurrentUser().filter((sentOrder) => {
    const isUnconfirmed = !sentOrder.orderNo || isOrderResultUnknown(sentOrder.orderNo)
    return isUnconfirmed && sentOrder.skuIds.some((id) => skuIds.includes(id))
  })

async function loadOrders(options?: RequestOptions): Promise<OrderList> {
  const fields = { currentPage: 1, pageSize: PAGE_SIZE, orderState: ALL_ORDERS }
  const { total, orderList } = requireData(await getOrderList(fields, options))
  return { total, rows: orderList ?? [] }
}

const isValid = (row: ShopOrder) => !getOrderView(row).isVoid

/** Returns whether the server may have created the order. */
function mayExist(sentOrder: SentOrder, orders: OrderList): boolean {
  const candidates = findCandidates(sentOrder, orders)
  if (candidates.length) return candidates.some(isValid)

  // The order may be on a later page, except if the user has no more orders than before.
  const { orderNo, total: totalBefore } = sentOrder
  const canCompareTotals = !orderNo && totalBefore !== undefined && orders.total !== undefined
  if (!canCompareTotals) return true
  return orders.total! > totalBefore + getLaterOrderNos(sentOrder).length
}

/** Returns the rows that may be this order: the one with its number, or all that are new. */
function findCandidates(sentOrder: SentOrder, { rows }: OrderList): ShopOrder[] {
  const { orderNo, known } = sentOrder
  if (orderNo) return rows.filter((row) => String(row.orderNo) === orderNo)
  if (!known) return []
  const otherOrderNos = [...known.map(String), ...getLaterOrderNos(sentOrder)]
  return rows.filter((row) => !otherOrderNos.includes(String(row.orderNo)))
}

/** Returns the numbers of orders that were sent after this one. They are new as well, but can't be this order. */
function getLaterOrderNos({ createdAt }: SentOrder): string[] {
  const laterOrders = sentOrders.getForCurrentUser().filter((other) => other.createdAt > createdAt)
  const orderNos = laterOrders.map(({ orderNo }) => orderNo)
  return orderNos.filter((orderNo) => orderNo !== undefined)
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
  const row = findCandidates(sentOrder, orders).find(isValid)
  if (row) void push(ORDER_PAGE, { orderId: row.orderId })
  else void push(ORDERS_PAGE)
}
