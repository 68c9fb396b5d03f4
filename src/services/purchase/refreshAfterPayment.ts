import { watch } from 'vue'
import { findPayingPage, payingPages } from './payingPages'
import { onPaid } from './paymentChanges'
import { handleResult } from './paymentResults'
import { getPayments } from './payments'
import type { PurchaseContext } from './types'

/** Call this in `setup` of a page that sells something. Keeps the page from selling what the user owns by now. */
export function useRefreshAfterPayment(context: PurchaseContext) {
  refreshWhenConfirmed(context)
  recheckUnknownPayment(context)
}

/** Reloads the page when a payment is confirmed, for this or another page. */
function refreshWhenConfirmed({ page, options }: PurchaseContext) {
  onPaid((payment) => {
    if (payment.state !== 'confirmed') return
    // When `handleResult` gets the first result, it updates the paying page itself. Other pages have to reload.
    const isFirstResult = payment.resultReceivedAt === undefined
    const isHandledByPage = isFirstResult && payingPages.get(payment.createdAt) === page
    if (!isHandledByPage) return options.refreshOwnership?.(payment.product)
  })
}

/**
 * Finds out whether the user owns the product by now, if the result of this page's payment is unknown and the user has
 * closed the notice that says so.
 */
function recheckUnknownPayment({ page, options }: PurchaseContext) {
  const findUnknownPayment = () =>
    getPayments().find(
      (payment) => payment.state === 'unknown' && !payment.hasUnreadNotice && findPayingPage(payment) === page,
    )
  watch(
    () => findUnknownPayment()?.createdAt,
    async () => {
      const payment = findUnknownPayment()
      if (!payment) return
      const isOwned = await options.refreshOwnership?.(payment.product)
      if (isOwned) await handleResult(payment, 'confirmed')
    },
  )
}
