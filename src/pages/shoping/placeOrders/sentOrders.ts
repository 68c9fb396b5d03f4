/**
 * The orders that the app has sent to the server, and how to find them there if the response was lost. The server
 * doesn't tell which order belongs to which request. So the app remembers which orders the user had before, and looks
 * for a new one.
 */

import type { ShopOrder } from '@/apis/records/shop'
import { getOrderView } from '@/features/shop/orderStates'
import { isOrderResultUnknown } from '@/services/purchase'
import { createStoredList } from '@/services/purchase/storedList'

/**
 * Stored on the phone, because the user may leave the page and order the same goods again. `createdAt` identifies the
 * order in the list.
 */
export interface SentOrder {
  skuIds: number[]
  /** How many orders the user had before this one. Missing if the list of orders could not be loaded. */
  orderCountBefore?: number
  /** The order numbers on the first page of that list. Missing if the list could not be loaded. */
  orderNosBefore?: string[]
  /** Missing until the server has responded. */
  orderNo?: string
  userId?: number
  createdAt: number
}
export const sentOrders = createStoredList<SentOrder>('placedGoods')

/** The user's orders: their total number, and the first page. The page isn't necessarily sorted. */
export interface OrderList {
  total?: number
  rows: ShopOrder[]
}

/**
 * Returns the user's earlier orders of any of these goods, if the server hasn't yet confirmed the order itself or its
 * payment.
 */
export const findOrdersWithUnknownOutcome = (skuIds: number[]) =>
  sentOrders.getForCurrentUser().filter((sentOrder) => {
    const isOutcomeUnknown = !sentOrder.orderNo || isOrderResultUnknown(sentOrder.orderNo)
    return isOutcomeUnknown && sentOrder.skuIds.some((id) => skuIds.includes(id))
  })

/** Returns whether the order may exist on the server without being canceled or closed. */
export function mayBeActive(sentOrder: SentOrder, orders: OrderList): boolean {
  const candidates = findCandidates(sentOrder, orders)
  if (candidates.length) return candidates.some(isActive)

  const { orderNo, orderCountBefore } = sentOrder
  if (orderNo) return true // The server has confirmed the order, so it is on another page.
  // The order may be on another page as well, unless the user has no more orders than before.
  if (orderCountBefore === undefined || orders.total === undefined) return true
  return orders.total > orderCountBefore + getLaterOrderNos(sentOrder).length
}

/**
 * Returns the order if it is on the first page, and isn't canceled or closed. Without an order number, this is the
 * first new order.
 */
export const findActiveOrder = (sentOrder: SentOrder, orders: OrderList) =>
  findCandidates(sentOrder, orders).find(isActive)

const isActive = (order: ShopOrder) => !getOrderView(order).isVoid

/**
 * Returns the orders on the first page that may be this one: the one with its number, or without a number all new ones.
 */
function findCandidates(sentOrder: SentOrder, { rows }: OrderList): ShopOrder[] {
  const { orderNo, orderNosBefore } = sentOrder
  if (orderNo) return rows.filter((row) => String(row.orderNo) === orderNo)
  if (!orderNosBefore) return [] // Nothing tells which orders are new.
  const otherOrderNos = [...orderNosBefore, ...getLaterOrderNos(sentOrder)]
  return rows.filter((row) => !otherOrderNos.includes(String(row.orderNo)))
}

/** Returns the numbers of the orders that were sent after this one. They are new as well, but can't be this order. */
function getLaterOrderNos({ createdAt }: SentOrder): string[] {
  const laterOrders = sentOrders.getForCurrentUser().filter((other) => other.createdAt > createdAt)
  const orderNos = laterOrders.map(({ orderNo }) => orderNo)
  return orderNos.filter((orderNo) => orderNo !== undefined)
}
