/**
 * Payments that coins or beans cover completely. The server takes them as soon as it receives the request, so no
 * channel is involved.
 */

import { isResponseLost, mayHaveSucceeded } from '@/apis/http'
import { trackPayment } from './createPayment'
import { applyEvent } from './paymentChanges'
import { handleResult } from './paymentResults'
import type { Payment } from './payments'
import { supersedeEarlierPayments } from './supersedePayments'
import type { PurchaseContext } from './types'

/**
 * Sends a request that takes coins or beans, and copes with a lost response: the page then finds out whether they were
 * taken. If so, the purchase is complete, and this function resolves with `alreadyPaid` in place of the response: the
 * caller has nothing left to do.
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
    if (!mayHaveSucceeded(error)) {
      // The server has certainly taken nothing, for example because it has rejected the request.
      applyEvent(payment, 'voided')
      throw error
    }
    // Wherever this throws, the payment stays `submitted`, and is checked again before the next purchase.
    const isInMaintenance = !isResponseLost(error)
    if (isInMaintenance) throw error
    const isOwned = await context.options.refreshOwnership?.(payment.product)
    if (!isOwned) throw error
    await finishPaymentWithoutMoney(context, payment)
    return 'alreadyPaid'
  }
}

/** Call this when the server has taken the coins or beans, or if the order turned out to cost nothing. */
export function finishPaymentWithoutMoney(context: PurchaseContext, payment: Payment) {
  supersedeEarlierPayments(payment)
  // Stores the payment with the details of its order, which `sendDeduction` didn't have yet.
  trackPayment(context, payment, 'deductionRequested')
  return handleResult(payment, 'confirmed')
}
