import { storage } from '@/platform/storage'
import { RESULT_PAGE } from '@/services/purchase'

export const TICKET_RESULT = `${RESULT_PAGE}?state=true&offlineTicket=1`

/** By these the result page's "查看门票" finds the ticket. */
export function noteTicket(ticketType: number | undefined, activityId: number | string | undefined) {
  storage.set('payOrderType', ticketType ?? 0)
  storage.set('payOrderActivityId', activityId ?? 0)
}
