import { RequestError } from '@/apis/http'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { orderToShow } from '@/services/handovers/payment'
import { isSignedUp, useAlreadySignedUpNotice, type ClassActivity } from './ownTicket'
import { CLASS_RESULT_ROUTE, storeTicketForResult } from './resultPage'

interface ExchangedTicket {
  orderNo?: string
  orderId?: number
  /** One of `TICKET_TYPE`. */
  ticketType?: number
}

/**
 * The server can reject an exchange in two ways. If it sends an error code, the user sees the server's message, and
 * then `afterErrorMessage` is called. If it sends a successful response without a ticket, `send` has to throw this
 * error.
 */
export class ExchangeRejection extends RequestError {
  constructor(
    /** Tells the user why the server has rejected the exchange. */
    public showReason: () => unknown,
  ) {
    super('', 'rejected', { isSilent: true })
  }
}

interface ExchangeOptions<Person> extends ClassActivity {
  /** Exchanges the voucher for a ticket in the name of `person`. */
  send(person: Person, signal: AbortSignal): Promise<ExchangedTicket>
  /** Called after the user has seen the message of an error code. */
  afterErrorMessage?(): unknown
}

/**
 * Exchanges a voucher for a ticket to a class. If the response is lost and the user tries again, the server rejects the
 * second exchange, because the first one has used up the voucher. The user is then shown the ticket that they have.
 *
 * `Person` is `void` if the form has no fields for the ticket holder.
 */
export function useVoucherExchange<Person = void>({ send, afterErrorMessage, ...activity }: ExchangeOptions<Person>) {
  const runLater = usePageTimeout()
  const showOwnTicket = useAlreadySignedUpNotice(activity)

  return useSubmission<Person, ExchangedTicket>({
    verb: '报名',
    isIdempotent: true, // A second request can't use up another voucher.
    lockAfterSuccess: true,
    send,
    lostResponseCheck: { wasReceived: () => isSignedUp(activity) },
    async onRejected(rejection) {
      const hasTicket = await isSignedUp(activity).catch(() => false)
      if (hasTicket) return showOwnTicket()
      if (rejection instanceof ExchangeRejection) return rejection.showReason()
      return afterErrorMessage?.()
    },
    onSuccess(_, ticket) {
      const wasResponseLost = ticket === undefined
      if (wasResponseLost) return showOwnTicket()
      toast('报名成功')
      // The result page reads these values. It must not find the order number of an earlier purchase.
      orderToShow.update({ orderNo: ticket.orderNo || undefined, orderId: ticket.orderId })
      storeTicketForResult(ticket.ticketType, activity.activityId)
      runLater(MESSAGE_READING_MS, () => replace(CLASS_RESULT_ROUTE))
    },
  })
}
