/** How long a payment can succeed, and how long the server takes to record it. */

import { onForegroundChange } from '@/platform/appState'
import type { Payment } from './payments'

/** Channels accept the payment for an order for at most two hours. */
export const MAX_PAYMENT_MS = 2 * 60 * 60 * 1000

/** The server records a payment at most this long after the user has paid. */
export const MAX_SERVER_DELAY_MS = 12_000

/** Whether the server would have recorded the payment by now, whenever the user had paid. */
export const isTooLateForResult = (payment: Payment) =>
  Date.now() > getLastPossiblePaymentAt(payment) + MAX_SERVER_DELAY_MS

function getLastPossiblePaymentAt({ createdAt, state, expiresAt, returnedAt }: Payment): number {
  const channelClosesAt = createdAt + MAX_PAYMENT_MS
  // Once the channel has reported success, it no longer matters when the order expires.
  if (!expiresAt || state === 'paid') return channelClosesAt
  // Nobody pays for an expired order, except a user who was already paying when it expired.
  const stoppedPayingAt = returnedAt ?? Date.now()
  return Math.min(Math.max(expiresAt, stoppedPayingAt), channelClosesAt)
}

/** When the user last returned to the app, from whichever other app. */
let lastForegroundAt = Date.now()
onForegroundChange((isInForeground) => {
  if (isInForeground) lastForegroundAt = Date.now()
})

/**
 * Returns by when the server has recorded the payment, if the user has paid. The server's time starts when the channel
 * reports a result, or else when the user first returns to the app. If the user may have gone back to the channel and
 * paid there (`mayHavePaidOnLatestVisit`), it starts at the latest return.
 */
export function getServerDeadline(payment: Payment, mayHavePaidOnLatestVisit: boolean): number {
  const firstReturnedAt = payment.returnedAt ?? Date.now()
  const returnedAt = mayHavePaidOnLatestVisit ? Math.max(firstReturnedAt, lastForegroundAt) : firstReturnedAt
  return (payment.resultReceivedAt ?? returnedAt) + MAX_SERVER_DELAY_MS
}
