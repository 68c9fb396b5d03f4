import { onUnload, usePage } from '@/navigation'
import { orderToShow } from '@/services/handovers/payment'
import { PAY_METHOD } from '@/services/payCodes'
import { isPaid as isOrderPaid, toPayQuery } from '@/services/payQuery'
import { storeCardResult } from './channelResults'
import { isPaidOnServer } from './fetchResult'
import { payingPages } from './payingPages'
import { applyEvent } from './paymentChanges'
import { applyResult, fetchAndApplyResult } from './paymentResults'
import { getPayments } from './payments'
import { awaitsChannelResult, isPending } from './paymentStates'

/**
 * Lets the card page report how the payment for an order goes. The bank's response counts even if it arrives when the
 * user has closed the page and is buying something else.
 */
export function useCardResult(orderNo: string) {
  const page = usePage()
  const payment = getPayments().find((candidate) => candidate.orderNo === orderNo && isPending(candidate))
  // The app has to ask for the result when this page closes. `channels.ts` has arranged that, unless the page was
  // restored after a restart of the app.
  if (payment && !payingPages.has(payment.createdAt)) onUnload(() => void fetchAndApplyResult(payment))

  // Needed if the app no longer stores the payment, for example after a day. `orderToShow` still has the details of the
  // last order.
  const { queryType, businessId } = orderToShow.get()
  const fallbackQuery = toPayQuery({ orderNo, method: PAY_METHOD.CARD, queryType, businessId })

  /**
   * The stored card result doesn't say to which order it belongs. If it was stored while another payment waits for a
   * result, the app would take it for the result of that payment.
   */
  function isOtherPaymentWaiting(): boolean {
    const waitingPayment = getPayments().find(awaitsChannelResult)
    return waitingPayment !== undefined && waitingPayment.orderNo !== orderNo
  }

  return {
    /** Call this when the bank is asked for the money. */
    reportMoneyRequested() {
      if (page.view.isClosed || isOtherPaymentWaiting()) return
      storeCardResult(undefined)
      if (payment) applyEvent(payment, 'moneyRequested')
    },

    /** Call this when the bank has responded. */
    reportResult(result: 'paid' | 'unpaid') {
      if (page.view.isClosed) {
        if (payment) void applyResult(payment, result)
        return
      }
      if (isOtherPaymentWaiting()) return
      storeCardResult(result)
      // The user can try again on this page. The app acts on a success when the page closes.
      if (payment && result === 'unpaid') applyEvent(payment, 'cardListOpened')
    },

    /** Whether the server has the money. Throws if the server can't be asked. */
    isPaid: () => (payment ? isPaidOnServer(payment) : isOrderPaid(fallbackQuery)),
  }
}
