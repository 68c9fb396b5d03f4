/**
 * For pages that show a product or an order. After a successful payment it takes the server some seconds to record it:
 * the payment awaits its confirmation. Until then, the server's records look as if the user hadn't paid, and the page
 * must not sell the product again. The last two functions tell what is known about the payment for an order.
 *
 * Components that call these functions are updated when a payment changes.
 */

import { applyEvent } from './paymentChanges'
import { getPayments, isSameProduct, type Payment } from './payments'
import { isPending } from './paymentStates'
import type { Product } from './types'

/** What buttons and messages say while a payment awaits its confirmation. */
export const CONFIRMING_RESULT = '支付结果确认中'
export const DO_NOT_PAY_AGAIN = '请勿重复支付'
export const CONFIRMING_DO_NOT_PAY_AGAIN = `${CONFIRMING_RESULT}，${DO_NOT_PAY_AGAIN}`

export const findPaymentAwaitingConfirmation = (matches: (payment: Payment) => boolean) =>
  getPayments().find((payment) => payment.state === 'paid' && matches(payment))

/** Whether a payment for one of the products awaits its confirmation. */
export function isProductAwaitingConfirmation(...products: Product[]): boolean {
  const payment = findPaymentAwaitingConfirmation(({ product }) =>
    products.some((candidate) => isSameProduct(candidate, product)),
  )
  return payment !== undefined
}

export const isOrderAwaitingConfirmation = (orderNo: number | string | undefined) =>
  findPaymentAwaitingConfirmation((payment) => payment.orderNo === String(orderNo)) !== undefined

/**
 * Call this when the server's record shows that the user owns the product. Then payments for it no longer await their
 * confirmation.
 */
export function markPaymentConfirmed(product: Product) {
  for (const payment of getPayments()) {
    if (payment.state === 'paid' && isSameProduct(payment.product, product)) applyEvent(payment, 'confirmed')
  }
}

/** Whether the server has confirmed the payment for the order. */
export const isOrderConfirmed = (orderNo: number | string) =>
  getPayments().some((payment) => payment.state === 'confirmed' && payment.orderNo === String(orderNo))

/** Whether the user may have paid for the order, or may still be paying. */
export const isOrderResultUnknown = (orderNo: string) =>
  getPayments().some((payment) => payment.orderNo === orderNo && isPending(payment))
