import { RequestError } from '@/apis/http'
import type { TICKET_TYPE } from '@/apis/records/tickets'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { orderToShow } from '@/services/handovers/payment'
import type { CodeOf } from '@/utils/codes'
import { fetchIsSignedUp, useOwnTicketsRedirect, type ClassActivity } from './ownTicket'
import { CLASS_RESULT_ROUTE, storeTicketForResult } from './resultPage'

interface ExchangedTicket {
  orderNo?: string
  orderId?: number
  ticketType?: CodeOf<typeof TICKET_TYPE>
}

/**
 * `send` throws this error if the server has rejected the exchange without an error code: its response is successful,
 * but contains no ticket. There is no message from the server then, so the page has to explain the rejection.
 */
export class ExchangeRejection extends RequestError {
  constructor(
    /** Tells the user why the server has rejected the exchange. Not called if the user turns out to have a ticket. */
    public showReason: () => unknown,
  ) {
    super('', 'rejected', { needsNoMessage: true })
  }
}

interface ExchangeOptions<Person> extends ClassActivity {
  /** Exchanges the voucher for a ticket in the name of `person`. */
  send(person: Person, signal: AbortSignal): Promise<ExchangedTicket>
  /** Called if the server has rejected the exchange with an error code. The app has already shown its message. */
  onErrorCode?(): unknown
}

/**
 * Exchanges a voucher for a ticket to a class. If the response is lost and the user tries again, the server rejects the
 * second exchange, because the first one has used up the voucher. The user is then shown the ticket that they have.
 *
 * `Person` is `void` if the form has no fields for the ticket holder.
 */
export function useVoucherExchange<Person = void>({ send, onErrorCode, ...activity }: ExchangeOptions<Person>) {
  const runLater = usePageTimeout()
  const redirectToOwnTickets = useOwnTicketsRedirect(activity)

  return useSubmission<Person, ExchangedTicket>({
    verb: '报名',
    isSafeToResend: true, // A second request can't use up another voucher.
    lockAfterSuccess: true,
    send,
    // If the response is lost, a ticket proves that the exchange has worked.
    lostResponseCheck: { wasReceived: () => fetchIsSignedUp(activity) },
    async onRejected(rejection) {
      // If this request fails, too, the user sees the reason for the rejection.
      const hasTicket = await fetchIsSignedUp(activity).catch(() => false)
      if (hasTicket) return redirectToOwnTickets()
      if (rejection instanceof ExchangeRejection) return rejection.showReason()
      return onErrorCode?.()
    },
    onSuccess(_, ticket) {
      const wasResponseLost = ticket === undefined
      if (wasResponseLost) return redirectToOwnTickets()
      toast('报名成功')
      // The result page reads these values. It must not find the order number of an earlier purchase.
      orderToShow.update({ orderNo: ticket.orderNo || undefined, orderId: ticket.orderId })
      storeTicketForResult(ticket.ticketType, activity.activityId)
      runLater(MESSAGE_READING_MS, () => replace(CLASS_RESULT_ROUTE))
    },
  })
}
