import type { PayMethod } from '@/services/payCodes'
import type { PayQuery } from '@/services/payQuery'
import type { PaymentState } from './paymentStates'
import { createStoredList } from './storedList'
import type { PayTarget, Product, Purpose } from './types'

/**
 * A user's attempt to pay for one product. It is created when the user confirms the price, and is kept for a day. From
 * `PayQuery` it has the fields by which the server finds the payment: `orderNo`, `method`, `earlierMethods`,
 * `queryType` and `businessId`.
 */
export interface Payment extends PayQuery {
  /** In ms. Also identifies the payment among those of its user, because payments with coins have no order number. */
  createdAt: number
  /** The user who pays. */
  userId?: number
  state: PaymentState
  purpose: Purpose
  product: Product
  /** Empty for payments with coins, which have no order. */
  orderNo: string
  orderId?: number | string
  method: PayMethod
  /** Whether coins or beans cover the price, or the order costs nothing. */
  needsNoMoney?: boolean
  /** What to open after the payment. */
  target: PayTarget
  /** The route of the page that sells the product, with its query. */
  pageUrl: string
  /**
   * Whether the user returns to a live room after the payment. The field has an older name, because phones have stored
   * it.
   */
  isFromLiveRoom?: boolean
  /** When the order expires, in ms: 0 if it never does, missing if that isn't known. */
  expiresAt?: number
  /** When the channel reported the result. */
  resultReceivedAt?: number
  /** When the user first returned to the app, or bought something else, without a result of this payment. */
  returnedAt?: number
  /**
   * Whether `PaymentNotice.vue` still has to show the result above all pages. This ends when the user closes the
   * notice.
   */
  hasUnreadNotice?: boolean
}

/** What the app needs to know of a payment to look for it in the server's record of the product. */
export type ProductPayment = Pick<Payment, 'product' | 'orderNo' | 'orderId' | 'state'>

export const isSamePayment = (a: Payment, b: Payment) => a.userId === b.userId && a.createdAt === b.createdAt
export const isSameProduct = (a: Product, b: Product) => a.kind === b.kind && String(a.id) === String(b.id)

/** Tickets and classes can be sold in parts, with ids such as "81-3" for a part of ticket 81. */
export const getIdWithoutPart = ({ id }: Product) => String(id).split('-')[0]

export const storedPayments = createStoredList<Payment>('payments')

/** The payments of the user who is logged in. */
export const getPayments = storedPayments.getForCurrentUser

/**
 * Whether the result of a payment is still open, or the user hasn't read it. The other files of this folder are loaded
 * only then, so that the app starts faster.
 */
export const hasPaymentsToFollowUp = () =>
  getPayments().some(({ state, hasUnreadNotice }) => {
    // Written out here, because `paymentStates.ts` isn't loaded yet.
    const isFinished = state === 'confirmed' || state === 'unpaid'
    return !isFinished || hasUnreadNotice
  })
