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
  total?: number
  /** The order numbers on the first page of that list. Missing if the list could not be loaded. */
  known?: string[]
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
 * Returns the orders of the same goods whose outcome isn't known: the server hasn't confirmed the order, or not its
 * payment.
 */
export const findOrdersWithUnknownOutcome = (skuIds: number[]) =>
  sentOrders.getForCurrentUser().filter((sentOrder) => {
    const isOutcomeUnknown = !sentOrder.orderNo || isOrderResultUnknown(sentOrder.orderNo)
    return isOutcomeUnknown && sentOrder.skuIds.some((id) => skuIds.includes(id))
  })

/** Returns whether the server may have created the order, and the order isn't canceled or closed. */
export function mayBeValid(sentOrder: SentOrder, orders: OrderList): boolean {
  const candidates = findCandidates(sentOrder, orders)
  if (candidates.length) return candidates.some(isValid)

  // The order may be on a later page. Only the total can rule that out: the user has no more orders than before.
  const { orderNo, total: totalBefore } = sentOrder
  if (orderNo || totalBefore === undefined || orders.total === undefined) return true
  return orders.total > totalBefore + getLaterOrderNos(sentOrder).length
}

/** Returns the row of the order, if it is on the first page. */
export const findValidOrder = (sentOrder: SentOrder, orders: OrderList) =>
  findCandidates(sentOrder, orders).find(isValid)

const isValid = (row: ShopOrder) => !getOrderView(row).isVoid

/** Returns the rows that may be this order: the one with its number, or all that are new. */
function findCandidates(sentOrder: SentOrder, { rows }: OrderList): ShopOrder[] {
  const { orderNo, known: orderNosBefore } = sentOrder
  if (orderNo) return rows.filter((row) => String(row.orderNo) === orderNo)
  if (!orderNosBefore) return []
  const otherOrderNos = [...orderNosBefore, ...getLaterOrderNos(sentOrder)]
  return rows.filter((row) => !otherOrderNos.includes(String(row.orderNo)))
}

/** Returns the numbers of orders that were sent after this one. They are new as well, but can't be this order. */
function getLaterOrderNos({ createdAt }: SentOrder): string[] {
  const laterOrders = sentOrders.getForCurrentUser().filter((other) => other.createdAt > createdAt)
  const orderNos = laterOrders.map(({ orderNo }) => orderNo)
  return orderNos.filter((orderNo) => orderNo !== undefined)
}
