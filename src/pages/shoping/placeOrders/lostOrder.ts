import { requireData, type RequestOptions } from '@/apis/http'
import { ALL_ORDERS, type ShopOrder } from '@/apis/records/shop'
import { getOrderList } from '@/apis/shop'
import { PAGE_SIZE } from '@/features/shop/lists'
import { getOrderState } from '@/features/shop/orderStates'
import { ORDER_PAGE, ORDERS_PAGE } from '@/features/shop/routes'
import { push } from '@/navigation'
import { showDialog } from '@/platform/feedback'
import { isOrderPending } from '@/services/purchase'
import { createStoredList } from '@/services/purchase/storedList'
import { isLoggedIn, getUserId } from '@/store/session'
import type { ConfirmedOrder } from './confirm'

/**
 * Prevents that the same goods are ordered twice by accident. If the response to an order gets lost, the server may have
 * created the order nevertheless, and have taken the user's beans. The same goes for an order whose payment isn't confirmed yet.
 *
 * The server doesn't tell which order belongs to which request. So the app remembers which orders there were before, and looks
 * for a new one.
 */

/** Stored on the phone, because the user may leave the page and start again. */
interface PlacedOrder {
  skuIds: number[]
  /** How many orders the user had before. Missing, like `known`, if they could not be loaded. */
  total?: number
  /** The numbers of the orders that were on the first page before. */
  known?: string[]
  /** Missing until the server has responded. */
  orderNo?: string
  userId?: number
  createdAt: number
}
const placedOrders = createStoredList<PlacedOrder>('placedGoods')

/** The user's orders: their total number, and the first page. The server's order isn't known. */
interface OrderList {
  total?: number
  rows: ShopOrder[]
}
/** The user's orders before the next one is placed. Missing if they could not be loaded. */
let ordersBefore: OrderList | undefined

/** Call this whenever the page for placing orders is shown. */
export async function rememberOrders() {
  ordersBefore = undefined
  if (isLoggedIn()) ordersBefore = await loadOrders({ ignoreToast: true }).catch(() => undefined)
}

/**
 * Call this right before an order is sent. Returns a function to call with the order's number, or without one if the server
 * has certainly not created an order.
 */
export function trackPlacedOrder(order: ConfirmedOrder): (orderNo?: string) => void {
  const placedOrder: PlacedOrder = {
    skuIds: getSkuIds(order),
    total: ordersBefore?.total,
    known: ordersBefore?.rows.map(({ orderNo }) => String(orderNo)),
    userId: getUserId(),
    createdAt: Date.now(),
  }
  placedOrders.put(placedOrder)
  return (orderNo) => {
    if (orderNo) placedOrders.put({ ...placedOrder, orderNo })
    else placedOrders.remove(placedOrder)
  }
}

/**
 * Resolves with whether to send the order. If the same goods may have been ordered before, the user is asked. Rejects if the
 * user's orders can't be loaded.
 */
export async function confirmNoDuplicate(order: ConfirmedOrder): Promise<boolean> {
  const skuIds = getSkuIds(order)
  const unconfirmedOrders = placedOrders.getOfCurrentUser().filter((placedOrder) => {
    const isUnconfirmed = !placedOrder.orderNo || isOrderPending(placedOrder.orderNo)
    return isUnconfirmed && placedOrder.skuIds.some((id) => skuIds.includes(id))
  })
  if (!unconfirmedOrders.length) return true

  const orders = await loadOrders()
  const existingOrder = unconfirmedOrders.find((placedOrder) => mayExist(placedOrder, orders))
  if (existingOrder && !(await askToOrderAgain())) {
    const row = findCandidates(existingOrder, orders).find(isValid)
    if (row) void push(ORDER_PAGE, { orderId: row.orderId })
    else void push(ORDERS_PAGE)
    return false
  }
  ordersBefore = orders
  unconfirmedOrders.forEach(placedOrders.remove)
  return true
}

async function loadOrders(options?: RequestOptions): Promise<OrderList> {
  const page = { currentPage: 1, pageSize: PAGE_SIZE, orderState: ALL_ORDERS }
  const { total, orderList } = requireData(await getOrderList(page, options))
  return { total, rows: orderList ?? [] }
}

const getSkuIds = ({ goods }: ConfirmedOrder) => goods.map(({ skuId }) => skuId)

const isValid = (row: ShopOrder) => !getOrderState(row).isVoid

/** Whether the server may have created the order. */
function mayExist(placedOrder: PlacedOrder, orders: OrderList): boolean {
  const candidates = findCandidates(placedOrder, orders)
  if (candidates.length) return candidates.some(isValid)
  // It may be on a later page. That is impossible only if the user has no more orders than before.
  const { orderNo, total: totalBefore } = placedOrder
  if (orderNo || totalBefore === undefined || orders.total === undefined) return true
  return orders.total > totalBefore + getLaterOrderNos(placedOrder).length
}

/** Returns the rows that may be this order: the one with its number, or all that are new. */
function findCandidates(placedOrder: PlacedOrder, { rows }: OrderList): ShopOrder[] {
  if (placedOrder.orderNo) return rows.filter(({ orderNo }) => String(orderNo) === placedOrder.orderNo)
  if (!placedOrder.known) return []
  const otherOrderNos = [...placedOrder.known.map(String), ...getLaterOrderNos(placedOrder)]
  return rows.filter(({ orderNo }) => !otherOrderNos.includes(String(orderNo)))
}

/** The numbers of orders that were placed after this one. They are new as well, but can't be this one. */
const getLaterOrderNos = ({ createdAt }: PlacedOrder): string[] =>
  placedOrders
    .getOfCurrentUser()
    .filter((other) => other.createdAt > createdAt)
    .flatMap(({ orderNo }) => orderNo || [])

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
