import { onUnload, usePage } from '@/navigation'
import { orderToShow } from '@/services/handovers'
import { METHOD } from '@/services/payCodes'
import { isPaid, toPayQuery } from '@/services/payQuery'
import { storeCardResult } from './channelResults'
import { isPaidOnServer } from './fetchResult'
import { payingPages } from './payingPages'
import { applyEvent } from './paymentChanges'
import { applyResult, fetchAndApplyResult } from './paymentResults'
import { getPayments } from './payments'
import { awaitsChannelResult, isPending, type PayOutcome } from './paymentStates'

/**
 * For the card page, which reports the result of the payment that it was opened for. The bank may respond when the page
 * is closed and the user is buying something else.
 */
export function useCardResult(orderNo: string) {
  const page = usePage()
  const payment = getPayments().find((candidate) => candidate.orderNo === orderNo && isPending(candidate))
  // `prepareChannel` does this too, but not for a page that was restored after a restart of the app.
  if (payment && !payingPages.has(payment.createdAt)) onUnload(() => void fetchAndApplyResult(payment))
  // The phone may have forgotten the payment, for example after a day. The server is then asked
  // with the order that was stored last.
  const { queryType, businessId } = orderToShow.get()
  const storedQuery = toPayQuery({ orderNo, method: METHOD.CARD, queryType, businessId })

  /** `unknown`: the bank was asked for the money, and hasn't responded yet. */
  function reportResult(outcome: PayOutcome) {
    if (page.view.isClosed) {
      if (payment && outcome !== 'unknown') void applyResult(payment, outcome)
      return
    }
    // The stored result names no order. So it isn't stored while another payment waits for a result: the app would take
    // it for the result of that payment.
    const awaitingPayment = getPayments().find(awaitsChannelResult)
    if (awaitingPayment && awaitingPayment.orderNo !== orderNo) return
    storeCardResult(outcome === 'unknown' ? undefined : outcome)
    if (!payment) return
    if (outcome === 'unknown') applyEvent(payment, 'moneyRequested')
    if (outcome === 'unpaid') applyEvent(payment, 'cardListOpened') // The user can try again on the same page.
  }

  return {
    reportResult,
    /** Whether the server has the money. Throws if the server can't be asked. */
    isPaid: () => (payment ? isPaidOnServer(payment) : isPaid(storedQuery)),
  }
}
