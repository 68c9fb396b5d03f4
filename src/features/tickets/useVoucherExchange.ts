import { RequestError } from '@/apis/http'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow } from '@/services/handovers/payment'
import { isSignedUp, useShowOwnTicket, type ClassActivity } from './ownTicket'
import { CLASS_RESULT_ROUTE, storeTicketForResult } from './resultPage'

/** Leaves the user time to read a message before the page changes. */
const MESSAGE_MS = 1500

interface ExchangedTicket {
  orderNo?: string
  orderId?: number
  /** One of `TICKET_TYPE`. */
  ticketType?: number
}

/** `send` throws this if the server has rejected the exchange in an otherwise successful response. */
export class ExchangeRejection extends RequestError {
  constructor(
    /** Tells the user why the exchange was rejected. */
    public explain: () => unknown,
  ) {
    super('', 'rejected', { isSilent: true })
  }
}

interface ExchangeOptions<T> extends ClassActivity {
  /** Exchanges the voucher for a ticket in the name of `person`. */
  send(person: T, signal: AbortSignal): Promise<ExchangedTicket>
  /** The server has rejected the exchange with an error code, and the user has seen its message. */
  onRejected?(): unknown
}

/**
 * Exchanges a voucher for a ticket to a class. The server rejects a second exchange, because the first one has used up the
 * voucher. That happens if the first response was lost and the user tries again. Then the user is shown the ticket that they
 * have.
 */
export function useVoucherExchange<T = void>({ send, onRejected, ...activity }: ExchangeOptions<T>) {
  const runLater = usePageTimeout()
  const showOwnTicket = useShowOwnTicket(activity)

  return useSubmission<T, ExchangedTicket>({
    verb: '报名',
    isIdempotent: true,
    lockAfterSuccess: true,
    send,
    lostResponseCheck: { wasReceived: () => isSignedUp(activity) },
    async onRejected(rejection) {
      const hasTicket = await isSignedUp(activity).catch(() => false)
      if (hasTicket) return showOwnTicket()
      if (rejection instanceof ExchangeRejection) return rejection.explain()
      return onRejected?.()
    },
    onSuccess(_, ticket) {
      const wasResponseLost = ticket === undefined
      if (wasResponseLost) return showOwnTicket()
      toast('报名成功')
      orderToShow.update({ orderNo: ticket.orderNo || undefined, orderId: ticket.orderId })
      storeTicketForResult(ticket.ticketType, activity.activityId)
      runLater(MESSAGE_MS, () => replace(CLASS_RESULT_ROUTE))
    },
  })
}
