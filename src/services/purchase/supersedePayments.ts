import { applyEvent } from './paymentChanges'
import { moveToBackground } from './paymentResults'
import { getPayments, isSamePayment, isSameProduct, type Payment } from './payments'
import { isPending } from './paymentStates'
import { purposeSettings } from './purposes'
import type { Product, Purpose } from './types'

interface OrderedProduct {
  purpose: Purpose
  product: Product
}

/** Whether the user could pay twice, or lose the money of the earlier payment, if they ordered the next product now. */
export const conflictsWith = (earlier: Payment, next: OrderedProduct) =>
  isSameProduct(earlier.product, next.product) || isInSameOrderGroup(earlier, next)

/** Whether the server closes the earlier order when the user places the next one. */
function isInSameOrderGroup(earlier: OrderedProduct, next: OrderedProduct): boolean {
  const getGroup = ({ purpose, product }: OrderedProduct) => purposeSettings[purpose].getOrderGroup?.(product)
  const group = getGroup(earlier)
  return group !== undefined && group === getGroup(next)
}

/**
 * Call this when the next payment starts. Pending payments that conflict with it are over. The others go on in the
 * background.
 */
export function supersedeEarlierPayments(next: Payment) {
  for (const earlier of getPayments()) {
    if (isSamePayment(earlier, next) || !isPending(earlier)) continue
    if (isEndedBy(next, earlier)) applyEvent(earlier, 'voided')
    else moveToBackground(earlier)
  }
}

function isEndedBy(next: Payment, earlier: Payment): boolean {
  // A submitted payment takes coins or beans, and has no order that the server could close. But before its page started
  // the next payment, `checkEarlierPayments` has found that the server took nothing.
  if (earlier.state === 'submitted') return earlier.pageUrl === next.pageUrl
  return conflictsWith(earlier, next)
}
