import { shallowReactive } from 'vue'
import { storage } from '@/platform/storage'
import type { Method } from '@/services/payCodes'
import type { PayQuery } from '@/services/payQuery'
import { PENDING_PAYMENT, userId } from '@/store/session'
import { keptPayments } from './kept'
import type { PayTarget, Product, Purpose } from './types'

/** One order for one product, as far as the app knows it. Every outcome is told about one of these. */
export interface Payment extends PayQuery {
  orderId?: number | string
  purpose: Purpose
  product: Product
  method: Method
  target: PayTarget
  /** The address of the page that pays. */
  page: string
  live?: boolean
  owner?: number
  since: number
  /** When its channel said that it was paid. */
  paid?: number
  /** An earlier payment may still come to an end in the cashier and report in this one's place. */
  doubtful?: boolean
  /** The bank was asked for the money and hasn't refused: without its word, the server is asked. */
  unsure?: boolean
}

/** `unknown`: the money may have been taken. */
export type PayOutcome = 'paid' | 'unpaid' | 'unknown'
interface PaymentNews {
  payment: Payment
  outcome: PayOutcome
}

/** A channel takes the money for an order for two hours at most. */
export const hasLapsed = (since: number) => Date.now() - since > 2 * 3600_000

/** Paid by the word of their channel; the server hasn't heard of them yet. */
export const unconfirmed = keptPayments<Payment>('paid')

/** Whether there is anything to find out about. */
export const hasPaymentRecord = () => Boolean(storage.get(PENDING_PAYMENT)) || unconfirmed.mine().length > 0

/** The shell watches this, so that a payment is cleared up whichever page is on screen. */
export const payments = shallowReactive({
  waiting: hasPaymentRecord(),
  /** What no page can tell any more. */
  news: undefined as PaymentNews | undefined,
  /** The news that the member closed last. */
  dismissed: undefined as PaymentNews | undefined,
  /** Counts the purchases that were paid. */
  paid: 0,
  /** The last one that the server has confirmed after its channel did. */
  confirmed: undefined as Payment | undefined,
})

/** The one payment whose outcome the app doesn't know yet. Its record survives a restart. */
export function pendingPayment(): Payment | undefined {
  const payment = storage.get<Payment>(PENDING_PAYMENT)
  return payment && payment.owner === userId() ? payment : undefined
}
export const isPending = ({ orderNo }: Payment) => pendingPayment()?.orderNo === orderNo

export function keepPayment(payment: Payment) {
  storage.setDraft(PENDING_PAYMENT, payment) // outlives a login that the server ended
  payments.waiting = true
}

export function forgetPayment() {
  storage.remove(PENDING_PAYMENT)
  payments.waiting = false
}
