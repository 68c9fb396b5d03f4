import { isResponseLost, mayHaveSucceeded } from '@/apis/http'
import { settleEarlierPayments } from './earlierPayments'
import { applyEvent } from './paymentChanges'
import { applyResult } from './paymentResults'
import type { Payment } from './payments'
import { trackPayment, type PurchaseContext } from './seller'

/**
 * Payments without money. The server takes coins or beans as soon as it receives the
 * request, so no channel is involved.
 */

/** The response was lost, but the page's record shows that the server has taken the coins or beans. */
export const ALREADY_FINISHED = Symbol('already finished')

/**
 * Sends a request that takes coins or beans. If its response is lost, the page's record shows whether they were taken:
 * it is checked here, and again before the next purchase.
 */
export async function sendTracked<T>(
  seller: PurchaseContext,
  payment: Payment,
  send: () => Promise<T>,
): Promise<T | typeof ALREADY_FINISHED> {
  trackPayment(seller, payment, 'submitted')
  try {
    return await send()
  } catch (error) {
    if (!mayHaveSucceeded(error)) applyEvent(payment, 'orderClosed')
    const isOwned = isResponseLost(error) && (await seller.options.refreshOwnership?.(payment.product))
    if (!isOwned) throw error
    await finishFreePayment(seller, payment)
    return ALREADY_FINISHED
  }
}

/** Call this when the server has taken the coins or beans, or if the order turned out to cost nothing. */
export function finishFreePayment(seller: PurchaseContext, payment: Payment) {
  settleEarlierPayments(payment)
  trackPayment(seller, payment, 'submitted') // an order that costs nothing wasn't tracked before
  return applyResult(payment, 'confirmed')
}
