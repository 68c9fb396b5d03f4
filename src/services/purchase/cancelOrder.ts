/**
 * For pages on which the user can cancel an order: `ensureUnpaid` runs before the request, and `markOrderClosed` after
 * it. If the response was lost, `isOrderPaid` tells a paid order from a canceled one.
 */

import { createSilentError, RequestError, undefinedIfRejected } from '@/apis/http'
import { topPage } from '@/navigation'
import { showLoadingOverlay } from '@/platform/feedback'
import { PAY_METHOD } from '@/services/payCodes'
import { fetchIsPaid } from '@/services/payQuery'
import { CONFIRMING_DO_NOT_PAY_AGAIN, CONFIRMING_RESULT } from './confirmation'
import { waitForResult } from './fetchResult'
import { applyEvent, findStoredPayment } from './paymentChanges'
import { handleResult } from './paymentResults'
import { getPayments, type ProductPayment } from './payments'
import { isPending } from './paymentStates'
import { purposeSettings } from './purposes'
import type { Purpose } from './types'

/**
 * Throws an error for the user if the order is paid, or if its result isn't known yet. `signal` aborts if the user no
 * longer wants to cancel the order.
 */
export async function ensureUnpaid(orderNo: number | string | undefined, signal?: AbortSignal) {
  const payment = getPayments().find((candidate) => {
    const mayBePaid = isPending(candidate) || candidate.state === 'paid'
    return mayBePaid && candidate.orderNo === String(orderNo)
  })
  if (!payment) return

  // `waitForResult` can take long, and goes on after the user has left the page or stopped the cancellation. By then,
  // the overlay must not cover anything.
  const closeOverlay = showLoadingOverlay(CONFIRMING_RESULT, topPage.value?.key)
  signal?.addEventListener('abort', closeOverlay)
  const result = await waitForResult(payment).finally(closeOverlay)
  await handleResult(payment, result)
  const state = findStoredPayment(payment)?.state
  if (state === 'paid') throw new RequestError(CONFIRMING_DO_NOT_PAY_AGAIN)
  if (state === 'confirmed') throw createSilentError() // `handleResult` has told the user.
}

/**
 * Asks the server whether an order is paid. Unlike `ensureUnpaid`, this also finds payments from other phones. Throws
 * if the server can't be asked.
 */
export async function isOrderPaid(purpose: Purpose, order: Omit<ProductPayment, 'state'>): Promise<boolean> {
  const { queryType, isPaidInProductRecord } = purposeSettings[purpose]
  if (isPaidInProductRecord) {
    // The server rejects the request if the user has no such order.
    const isPaid = await undefinedIfRejected(isPaidInProductRecord({ ...order, state: 'unknown' }))
    return isPaid === true
  }
  // On another phone, the user may have paid with any method.
  const [method, ...otherMethods] = Object.values(PAY_METHOD)
  const payQuery = { orderNo: order.orderNo, queryType, method, earlierMethods: otherMethods }
  return fetchIsPaid(payQuery, { ignoreToast: true })
}

/** Call this when the order was canceled or has closed, so that the app stops waiting for its payment. */
export function markOrderClosed(orderNo: number | string | undefined) {
  for (const payment of getPayments()) {
    if (payment.orderNo === String(orderNo)) applyEvent(payment, 'voided')
  }
}
