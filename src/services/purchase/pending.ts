import { shallowReactive } from 'vue'
import { orderPayQuery } from '@/apis/payment'
import { storage } from '@/platform/storage'
import { userId } from '@/store/session'
import type { Method, PayTarget, Purpose } from './types'

/** The one payment whose outcome the app doesn't know yet. Its record survives a restart. */
export interface Payment {
  orderNo: string
  orderId?: number | string
  purpose: Purpose
  method: Method
  target: PayTarget
  queryType?: number
  businessId?: number | string
  /** The address of the page that pays. */
  page: string
  live?: boolean
  owner?: number
  since: number
  /** An earlier payment may still come to an end in the cashier and report in this one's place. */
  doubtful?: boolean
  /** The bank was asked for the money and hasn't answered. */
  unsure?: boolean
}

/** `unknown`: the money may have been taken. */
export type PayOutcome = 'paid' | 'unpaid' | 'unknown'
export interface PaymentNews {
  payment: Payment
  outcome: PayOutcome
}

const KEY = 'pendingPayment'

/** The shell watches this, so that a payment is cleared up whichever page is on screen. */
export const payments = shallowReactive({
  waiting: Boolean(storage.get(KEY)),
  /** What no page can tell any more. */
  news: undefined as PaymentNews | undefined,
  /** Counts the payments that have come to an end. */
  settled: 0,
})

export function pendingPayment(): Payment | undefined {
  const payment = storage.get<Payment>(KEY)
  return payment && payment.owner === userId() ? payment : undefined
}

export function keepPayment(payment: Payment) {
  storage.setDraft(KEY, payment) // outlives a login that the server ended
  payments.waiting = true
}

export function forgetPayment() {
  storage.remove(KEY)
  payments.waiting = false
}

/** Only these payments are found by their class. */
const CLASS_PAYMENTS = [7, 8, 11, 12]

/** Whether the server has the money. Fails when it can't be asked. */
export async function isPaid({
  orderNo,
  method,
  queryType,
  businessId,
}: Pick<Payment, 'orderNo' | 'queryType' | 'businessId'> & { method: number }): Promise<boolean> {
  const state = await orderPayQuery({
    orderNO: orderNo,
    payType: method,
    queryType,
    businessId: (CLASS_PAYMENTS.includes(Number(queryType)) && businessId) || 0,
  })
  return state === 'SUCCESS'
}
