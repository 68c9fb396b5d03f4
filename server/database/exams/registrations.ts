/** The mock server's orders for exams, with which users register and pay. */

import type { Database } from '../../core/database'
import { getOrders, type Order } from '../payment/orders'
import { EXAM_ORDER_KIND, getRegistration } from './candidateRecord'
import { getCandidate } from './candidates'

/** After this time, an unpaid order expires. */
export const MINUTES_TO_PAY = 30

export function getExamOrders(db: Database, userId: number): Order[] {
  return getOrders(db).filter((order) => order.kind === EXAM_ORDER_KIND && order.userId === userId)
}

/**
 * Finds the user's unpaid order, of which there is at most one. An expired order still has the state `unpaid`, and
 * prevents new orders until the user cancels it.
 */
export function findUnpaidExamOrder(db: Database, userId: number): Order | undefined {
  return getExamOrders(db, userId).find(({ state }) => state === 'unpaid')
}

export function getBoughtItemIds(db: Database, userId: number): number[] {
  const paidOrders = getExamOrders(db, userId).filter(({ state }) => state === 'paid')
  const itemIdsBoughtInApp = paidOrders.flatMap((order) => getRegistration(order).itemIds)
  return [...getCandidate(db, userId).itemIdsBoughtElsewhere, ...itemIdsBoughtInApp]
}

/** Lets the user's unpaid order expire immediately. Only for tests. */
export function expireExamOrder(db: Database, userId: number) {
  const order = findUnpaidExamOrder(db, userId)
  if (order) order.expiresAt = db.now()
}
