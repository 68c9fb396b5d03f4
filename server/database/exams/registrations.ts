/** The orders with which users register for exams, and the vouchers that reduce their price. */

import { VOUCHER_STATE } from '../../../src/apis/records/exams'
import type { Database } from '../../core/database'
import { getOrders, type Order } from '../payment/orders'
import { EXAM_ORDER_KIND, getRegistration, type Voucher } from './candidateRecord'
import { getCandidate } from './candidates'
import { ONLINE_EXAM, type Exam } from './exams'

/** After this time, an unpaid order expires. */
export const MINUTES_TO_PAY = 30

export function getExamOrders(db: Database, userId: number): Order[] {
  return getOrders(db).filter((order) => order.kind === EXAM_ORDER_KIND && order.userId === userId)
}

/**
 * A user has at most one unpaid order. It stays unpaid after it has expired, and prevents new orders until the user
 * cancels it.
 */
export const findUnpaidExamOrder = (db: Database, userId: number) =>
  getExamOrders(db, userId).find(({ state }) => state === 'unpaid')

export const getPaidExamOrders = (db: Database, userId: number) =>
  getExamOrders(db, userId).filter(({ state }) => state === 'paid')

export const getBoughtItemIds = (db: Database, userId: number): number[] => [
  ...getCandidate(db, userId).itemIdsBoughtElsewhere,
  ...getPaidExamOrders(db, userId).flatMap((order) => getRegistration(order).itemIds),
]

/** For tests: lets the user's unpaid order expire at once. */
export function expireExamOrder(db: Database, userId: number) {
  const order = findUnpaidExamOrder(db, userId)
  if (order) order.expiresAt = db.now()
}

export function getVoucherState(db: Database, { isUsed, expiresAt }: Voucher) {
  if (isUsed) return VOUCHER_STATE.USED
  return expiresAt > db.now() ? VOUCHER_STATE.VALID : VOUCHER_STATE.EXPIRED
}

/** Vouchers can only be used for the online exam. */
export const getVouchers = (db: Database, userId: number, exam: Exam): Voucher[] =>
  exam === ONLINE_EXAM ? getCandidate(db, userId).vouchers : []

export const findValidVoucher = (db: Database, userId: number, exam: Exam) =>
  getVouchers(db, userId, exam).find((voucher) => getVoucherState(db, voucher) === VOUCHER_STATE.VALID)
