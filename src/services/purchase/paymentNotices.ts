/** Notices that tell the user the result of a payment above all pages. `PaymentNotice.vue` shows them. */

import { findStoredPayment } from './paymentChanges'
import { getPayments, storedPayments, type Payment } from './payments'

/** Call this if no page shows the result, for example because the paying page was closed. */
export const showPaymentNotice = (payment: Payment) => setUnreadNotice(payment, true)
export const dismissPaymentNotice = (payment: Payment) => setUnreadNotice(payment, false)

/** Returns the payment that has changed last, if there are several with a notice. */
export const findUnreadNotice = () =>
  getPayments()
    .filter(({ hasUnreadNotice }) => hasUnreadNotice)
    .at(-1)

function setUnreadNotice(payment: Payment, hasUnreadNotice: boolean) {
  const stored = findStoredPayment(payment)
  if (stored) storedPayments.put({ ...stored, hasUnreadNotice })
}
