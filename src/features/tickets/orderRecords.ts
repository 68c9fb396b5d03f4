import { RESULT_PAGE, writeOrder } from '@/services/purchase'

export const TICKET_RESULT = `${RESULT_PAGE}?state=true&offlineTicket=1`

/** By these the result page's "查看门票" finds the ticket. */
export function noteTicket(ticketType: number | undefined, activityId: number | string | undefined) {
  writeOrder({ ticketType: ticketType ?? 0, activityId: activityId ?? 0 })
}
