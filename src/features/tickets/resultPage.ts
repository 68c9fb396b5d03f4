import { orderToShow } from '@/services/handovers/payment'
import { RESULT_PAGE } from '@/services/purchase'

/** The page that opens after a successful sign-up for a class. */
export const CLASS_RESULT_ROUTE = `${RESULT_PAGE}?state=true&offlineTicket=1`

/** Stores which ticket the result page opens when the user taps "查看门票". `ticketType` is one of `TICKET_TYPE`. */
export function storeTicketForResult(ticketType: number | undefined, activityId: number | string | undefined) {
  orderToShow.update({ ticketType: ticketType ?? 0, activityId: activityId ?? 0 })
}
