import type { TICKET_TYPE } from '@/apis/records/tickets'
import { orderToShow } from '@/services/handovers/payment'
import { RESULT_PAGE } from '@/services/purchase'
import type { CodeOf } from '@/utils/codes'

/** The page that opens after a successful sign-up for a class. */
export const CLASS_RESULT_ROUTE = `${RESULT_PAGE}?state=true&offlineTicket=1`

/** Stores which ticket the result page opens when the user taps "查看门票". */
export function storeTicketForResult(
  ticketType: CodeOf<typeof TICKET_TYPE> | undefined,
  activityId: number | string | undefined,
) {
  orderToShow.update({ ticketType: ticketType ?? 0, activityId: activityId ?? 0 })
}
