import { formatRoute, type Page } from '@/navigation'
import { METHOD } from '@/services/payCodes'
import { getUserId } from '@/store/session'
import { toCents, type Amount } from '@/utils/prices'
import { payingPages } from './payingPages'
import { startPayment, type StartEvent } from './paymentChanges'
import type { Payment } from './payments'
import { purposes } from './purposes'
import type { Offer, Order, PaymentChoice, PurchaseOptions, Purpose } from './types'

/** The page that sells something with `usePurchase`. */
export interface PurchaseContext {
  page: Page
  purpose: Purpose
  options: PurchaseOptions
}

export const isZero = (amount: Amount) => toCents(amount) === 0

/**
 * Creates the payment for what the user has chosen in the pay sheet. It isn't stored before `trackPayment`. If there is
 * nothing to pay, the user has chosen no method, and the payment counts as one by WeChat.
 */
export function createPayment(
  { page, purpose, options }: PurchaseContext,
  { method = METHOD.WECHAT, amount }: PaymentChoice,
  offer?: Offer,
): Payment {
  return {
    createdAt: Date.now(),
    userId: getUserId(),
    state: 'new',
    purpose,
    product: options.getProduct(),
    orderNo: '',
    method,
    isFree: isZero(amount),
    target: options.getTarget(),
    queryType: purposes[purpose].queryType ?? offer?.queryType,
    businessId: offer?.businessId,
    expiresAt: offer?.expiresAt,
    pageUrl: formatRoute(page),
  }
}

/** Adds what the order says. That takes precedence over what the page and the pay sheet have said. */
export const withOrder = (payment: Payment, order: Order): Payment => ({
  ...payment,
  orderNo: order.orderNo,
  orderId: order.orderId,
  product: order.product ?? payment.product,
  target: order.target ?? payment.target,
  queryType: order.queryType ?? payment.queryType,
  businessId: order.businessId ?? payment.businessId,
  isFromLiveRoom: order.isFromLiveRoom,
})

/** Stores the payment, so that its result is found out even if the page or the app is closed. */
export function trackPayment({ page }: PurchaseContext, payment: Payment, event: StartEvent) {
  payingPages.set(payment.createdAt, page)
  startPayment(payment, event)
}
