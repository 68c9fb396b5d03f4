import { applyEvent } from './paymentChanges'
import { moveToBackground } from './paymentResults'
import { getPayments, isSamePayment, isSameProduct, type Payment } from './payments'
import { isPending } from './paymentStates'
import { isOrderReplacedBy } from './purposes'
import type { Product, Purpose } from './types'

/** Whether the user could pay twice, or lose the money of the earlier payment, if they ordered the next product now. */
export const conflictsWith = (earlier: Payment, next: { purpose: Purpose; product: Product }) =>
  isSameProduct(earlier.product, next.product) || isOrderReplacedBy(earlier, next)

/**
 * Call this when the next payment starts. Pending payments that conflict with it are over. The others go on in the
 * background.
 */
export function supersedeEarlierPayments(next: Payment) {
  for (const earlier of getPayments()) {
    if (isSamePayment(earlier, next) || !isPending(earlier)) continue
    if (isReplacedBy(earlier, next)) applyEvent(earlier, 'voided')
    else moveToBackground(earlier)
  }
}

function isReplacedBy(earlier: Payment, next: Payment): boolean {
  // A submitted payment takes coins or beans, and has no order that the server could close. But before its page started
  // the next payment, `checkEarlierPayments` has found that the server took nothing.
  if (earlier.state === 'submitted') return earlier.pageUrl === next.pageUrl
  return conflictsWith(earlier, next)
}
