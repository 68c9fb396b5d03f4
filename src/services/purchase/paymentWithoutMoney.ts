/**
 * Payments that coins or beans cover completely. The server takes them as soon as it receives the request, so no
 * channel is involved.
 */

import { isResponseLost, mayHaveSucceeded } from '@/apis/http'
import { trackPayment } from './createPayment'
import { applyEvent } from './paymentChanges'
import { applyResult } from './paymentResults'
import type { Payment } from './payments'
import { supersedeEarlierPayments } from './supersedePayments'
import type { PurchaseContext } from './types'

/**
 * Sends a request that takes coins or beans. If its response is lost, the page finds out whether they were taken. If
 * so, the purchase is complete, and this function resolves with `alreadyPaid` in place of the response: the caller has
 * nothing left to do.
 */
export async function sendDeduction<T>(
  context: PurchaseContext,
  payment: Payment,
  send: () => Promise<T>,
): Promise<T | 'alreadyPaid'> {
  trackPayment(context, payment, 'deductionRequested')
  try {
    return await send()
  } catch (error) {
    // The server has certainly taken nothing, for example because it has rejected the request.
    if (!mayHaveSucceeded(error)) applyEvent(payment, 'voided')
    if (!isResponseLost(error)) throw error

    const isOwned = await context.options.refreshOwnership?.(payment.product)
    // The payment stays `submitted`, and is checked again before the next purchase.
    if (!isOwned) throw error
    await finishFreePayment(context, payment)
    return 'alreadyPaid'
  }
}

/** Call this when the server has taken the coins or beans, or if the order turned out to cost nothing. */
export function finishFreePayment(context: PurchaseContext, payment: Payment) {
  supersedeEarlierPayments(payment)
  // `sendDeduction` has stored the payment without the details of its order, and hasn't run for an order that costs
  // nothing.
  trackPayment(context, payment, 'deductionRequested')
  return applyResult(payment, 'confirmed')
}
