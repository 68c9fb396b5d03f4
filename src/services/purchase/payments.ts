import type { Method } from '@/services/payCodes'
import type { PayQuery } from '@/services/payQuery'
import { createStoredList } from './storedList'
import type { PayTarget, Product, Purpose } from './types'

/**
 * The states of a payment. A channel is whoever takes the money: WeChat, Alipay, the cashier (a mini
 * program in WeChat) or the bank of a card. These are the usual ways through the states;
 * `paymentStates.ts` has the table of all transitions.
 *
 *     new → paying → paid → confirmed                  with WeChat, Alipay or the cashier
 *     new → choosingCard → paying → paid → confirmed   with a bank card
 *     new → submitted → confirmed                      with coins, or with beans that cover the price
 *     paying → unknown → confirmed                     the user returns to the app, and no result is known yet
 *     paying → inBackground → confirmed                the user buys something else before the result is known
 *
 * From every state but `new` and `confirmed` a payment can become `unpaid`.
 */
export type PaymentState =
  /** Nobody has been asked for money yet. Such a payment isn't stored. */
  | 'new'
  /** The server was asked to take coins or beans. Its response is on the way, or was lost. */
  | 'submitted'
  /** The user is choosing a bank card. The bank hasn't been asked for money, so leaving now costs nothing. */
  | 'choosingCard'
  /** The channel was asked for the money, and the user is paying there. */
  | 'paying'
  /** The user has returned to the app, and it isn't known whether they have paid. */
  | 'unknown'
  /**
   * The result is still unknown, and the user is buying something else by now. No page waits for this payment any more.
   */
  | 'inBackground'
  /** The channel has reported success. The server doesn't know of the money yet: that takes it some seconds. */
  | 'paid'
  /** The server has the money. This is final. */
  | 'confirmed'
  /** The user hasn't paid, as far as anybody knows. A late report of success still counts. */
  | 'unpaid'

/** A user's payment for one product, from the confirmed price until a day later. */
export interface Payment extends PayQuery {
  /** In ms. It identifies the payment, because payments with coins have no order. */
  createdAt: number
  /** The user who pays. */
  userId?: number
  state: PaymentState
  purpose: Purpose
  product: Product
  /** Empty for payments with coins, which have no order. */
  orderNo: string
  orderId?: number | string
  method: Method
  /** Coins or beans cover the whole price, so no money is asked for. */
  isFree?: boolean
  target: PayTarget
  /** The route of the page that sells the product, with its query. */
  pageUrl: string
  /** The order was placed for a live room, and the user returns there. */
  isFromLiveRoom?: boolean
  /** When the order expires, in ms: 0 if it never does, missing if that isn't known. */
  expiresAt?: number
  /** When the channel reported the result. */
  resultReceivedAt?: number
  /** When the user first returned to the app without a result. */
  returnedAt?: number
  /** `PaymentNotice.vue` has to tell the user the result above all pages, until the user closes the notice. */
  hasUnreadNotice?: boolean
}

export const storedPayments = createStoredList<Payment>('payments')
/** The payments of the user who is logged in. */
export const getPayments = storedPayments.getForCurrentUser

/**
 * Whether the app has to look after payments once it has started. The other files of this folder are loaded only
 * then, so that the app starts faster.
 */
export const hasPaymentsToFollowUp = () =>
  getPayments().some(({ state, hasUnreadNotice }) => hasUnreadNotice || (state !== 'confirmed' && state !== 'unpaid'))
