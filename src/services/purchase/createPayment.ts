import { formatRoute } from '@/navigation'
import { PAY_METHOD } from '@/services/payCodes'
import { getUserId } from '@/store/session'
import type { Amount } from '@/utils/prices'
import { isZero } from './amounts'
import { payingPages } from './payingPages'
import { storeNewPayment } from './paymentChanges'
import type { Payment } from './payments'
import type { StartEvent } from './paymentStates'
import { purposeSettings } from './purposes'
import type { Offer, Order, PaymentChoice, PurchaseContext } from './types'

/** A payment needs a method, even if there is nothing to pay and the user has chosen none. */
const UNUSED_METHOD = PAY_METHOD.WECHAT

/** Creates the payment for what the user has chosen in the pay sheet. Call `trackPayment` to store it. */
export function createPayment(
  { page, purpose, options }: PurchaseContext,
  { method = UNUSED_METHOD, amount }: PaymentChoice,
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
    needsNoMoney: isZero(amount),
    target: options.getPageAfterPayment(),
    queryType: purposeSettings[purpose].queryType ?? offer?.queryType,
    businessId: offer?.businessId,
    expiresAt: offer?.expiresAt,
    pageUrl: formatRoute(page),
  }
}

/**
 * Returns the payment with the details of its order. They take precedence over those from the page and the pay sheet.
 * `amount` is what the order costs.
 */
export const withOrder = (payment: Payment, order: Order, amount: Amount): Payment => ({
  ...payment,
  needsNoMoney: isZero(amount),
  orderNo: order.orderNo,
  orderId: order.orderId,
  product: order.product ?? payment.product,
  target: order.target ?? payment.target,
  queryType: order.queryType ?? payment.queryType,
  businessId: order.businessId ?? payment.businessId,
  isFromLiveRoom: order.returnsToLiveRoom,
})

/**
 * Stores the payment, so that its result is found out even if the page or the app is closed. While the page is open, it
 * waits for the result.
 */
export function trackPayment({ page }: PurchaseContext, payment: Payment, event: StartEvent) {
  payingPages.set(payment.createdAt, page)
  storeNewPayment(payment, event)
}
