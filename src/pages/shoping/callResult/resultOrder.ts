import { orderToShow } from '@/services/handovers/payment'
import { QUERY_TYPE } from '@/services/purchase'
import { trainingProjects } from '@/services/training'

/** The order whose payment has ended, with or without success. */
export type ResultOrder = ReturnType<typeof readResultOrder>

/** Reads what the paying page has stored about the order. Call this once, because the records are removed later. */
export function readResultOrder() {
  const { ticketType, activityId, lodgingTicketId, lodgingProject, ...order } = orderToShow.get()
  const isForLodging = Number(order.queryType) === QUERY_TYPE.LODGING
  return {
    ...order,
    orderNo: String(order.orderNo ?? ''),
    ticket: { orderType: ticketType, activityId },
    /** The training ticket for which the user has booked lodging. Missing for all other orders. */
    lodgingTicketId: isForLodging ? lodgingTicketId : undefined,
    /** The project of that training. `deveruvo` is the one with the offline training camps. */
    trainingProject: trainingProjects[lodgingProject === 'ai' ? 'ai' : 'deveruvo'],
  }
}
