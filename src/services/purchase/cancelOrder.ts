/**
 * For pages on which the user can cancel an order: `ensureUnpaid` runs before the request, and `markOrderClosed` after
 * it.
 */

import { createSilentError, RequestError } from '@/apis/http'
import { showLoadingOverlay } from '@/platform/feedback'
import { CONFIRMING_DO_NOT_PAY_AGAIN, CONFIRMING_RESULT } from './confirmation'
import { waitForResult } from './fetchResult'
import { applyEvent, findStoredPayment } from './paymentChanges'
import { handleResult } from './paymentResults'
import { getPayments } from './payments'
import { isPending } from './paymentStates'

/** Throws an error for the user if the order is paid, or if its result isn't known yet. */
export async function ensureUnpaid(orderNo: number | string | undefined) {
  const payment = getPayments().find((candidate) => {
    const mayBePaid = isPending(candidate) || candidate.state === 'paid'
    return mayBePaid && candidate.orderNo === String(orderNo)
  })
  if (!payment) return

  const closeOverlay = showLoadingOverlay(CONFIRMING_RESULT)
  const result = await waitForResult(payment).finally(closeOverlay)
  await handleResult(payment, result)
  const state = findStoredPayment(payment)?.state
  if (state === 'paid') throw new RequestError(CONFIRMING_DO_NOT_PAY_AGAIN)
  if (state === 'confirmed') throw createSilentError() // `handleResult` has told the user.
}

/** Call this when the order was canceled or has closed, so that the app stops waiting for its payment. */
export function markOrderClosed(orderNo: number | string | undefined) {
  for (const payment of getPayments()) {
    if (payment.orderNo === String(orderNo)) applyEvent(payment, 'voided')
  }
}
