import { onUnload, usePage } from '@/navigation'
import { orderToShow } from '@/services/handovers/payment'
import { PAY_METHOD } from '@/services/payCodes'
import { fetchIsPaid, toPayQuery } from '@/services/payQuery'
import { clearCardResult, storeCardResult } from './channelResults'
import { isPaidOnServer } from './fetchResult'
import { payingPages } from './payingPages'
import { applyEvent } from './paymentChanges'
import { fetchAndHandleResult, handleResult } from './paymentResults'
import { getPayments } from './payments'
import { awaitsChannelResult, isPending } from './paymentStates'

/**
 * Lets the card page report the progress of a payment. The bank's response counts even if it arrives when the user has
 * closed the page and is buying something else.
 */
export function useCardResult(orderNo: string) {
  const page = usePage()
  // Missing if the app no longer stores the payment, for example after a day.
  const payment = getPayments().find((candidate) => candidate.orderNo === orderNo && isPending(candidate))
  // `orderToShow` has the details of the last order. It is read now, because another purchase may replace them.
  const { queryType, businessId } = orderToShow.get()

  // The app has to ask for the result when this page closes. `channels.ts` arranges that when it opens the page, but
  // not if the page was restored after a restart of the app.
  const wasPageRestored = payment !== undefined && !payingPages.has(payment.createdAt)
  if (wasPageRestored) onUnload(() => void fetchAndHandleResult(payment))

  /**
   * Whether the user has opened the card page for another order since. The stored card result doesn't say to which
   * order it belongs, so the app would take the result of this payment for that of the other one.
   */
  const isOtherCardPaymentWaiting = () =>
    getPayments().some(
      (other) => other.method === PAY_METHOD.CARD && awaitsChannelResult(other) && other.orderNo !== orderNo,
    )

  return {
    /** Call this when the bank is asked for the money. */
    reportMoneyRequested() {
      if (page.view.isClosed || isOtherCardPaymentWaiting()) return
      clearCardResult()
      if (payment) applyEvent(payment, 'moneyRequested')
    },

    /** Call this when the bank has responded. */
    reportResult(result: 'paid' | 'unpaid') {
      if (page.view.isClosed || isOtherCardPaymentWaiting()) {
        if (payment) void handleResult(payment, result)
        return
      }
      // When the page closes, `fetchAndHandleResult` reads the stored result and tells the user.
      storeCardResult(result)
      // After a refusal, the user is back at the list of cards and can try again.
      if (payment && result === 'unpaid') applyEvent(payment, 'cardListOpened')
    },

    /** Whether the server has recorded the payment. Throws if the server can't be asked. */
    isPaid() {
      if (payment) return isPaidOnServer(payment)
      return fetchIsPaid(toPayQuery({ orderNo, method: PAY_METHOD.CARD, queryType, businessId }))
    },
  }
}
