import { RequestError, RESPONSE_CODE } from '@/apis/http'
import { usePageTimeout, useSubmission } from '@/composables'
import { replace } from '@/navigation'
import { toast } from '@/platform/feedback'
import { orderToShow } from '@/services/handovers'
import { storeTicketForResult, CLASS_RESULT_ROUTE } from './resultPage'
import { isSignedUp, useShowOwnTicket, type ClassActivity } from './ownTicket'

interface Ticket {
  orderNo?: string
  orderId?: number
  ticketType?: number
}

interface ExchangeOptions<T> extends ClassActivity {
  /**
   * Exchanges the voucher for a ticket in the name of `person`. The server may also reject this in a successful response:
   * then `send` returns a function that tells the user why.
   */
  send(person: T, signal: AbortSignal): Promise<Ticket | (() => unknown)>
  /** The server has rejected the exchange with an error code, and the user has seen its message. */
  onRejected?(): unknown
}

/**
 * Exchanges a voucher for a ticket to a class. That uses up the voucher. If the response is lost and the user tries again, the
 * server therefore rejects that, and the ticket that is there already is shown instead.
 */
export function useVoucherExchange<T = void>({ send, onRejected, ...activity }: ExchangeOptions<T>) {
  const runLater = usePageTimeout()
  const showOwnTicket = useShowOwnTicket(activity)

  return useSubmission<T, Ticket>({
    verb: '报名',
    isUnique: true,
    lockAfterSuccess: true,
    async send(person, signal) {
      const result = await send(person, signal)
      if (typeof result !== 'function') return result
      // `useSubmission` has to take this response for a rejection. `onRejected` finds the function in the error's data.
      throw new RequestError('', 'rejected', { code: RESPONSE_CODE.SUCCESS, data: result, isSilent: true })
    },
    receiptCheck: { wasReceived: () => isSignedUp(activity) },
    async onRejected({ data: explainRejection }) {
      const hasTicket = await isSignedUp(activity).catch(() => false)
      if (hasTicket) return showOwnTicket()
      if (typeof explainRejection === 'function') return explainRejection()
      return onRejected?.()
    },
    onSuccess(_, ticket) {
      if (!ticket) return showOwnTicket()
      toast('报名成功')
      orderToShow.update({ orderNo: ticket.orderNo || undefined, orderId: ticket.orderId })
      storeTicketForResult(ticket.ticketType, activity.activityId)
      runLater(1500, () => replace(CLASS_RESULT_ROUTE))
    },
  })
}
