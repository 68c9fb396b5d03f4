import type { TicketListItem } from '../../src/apis/records/tickets'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { getTicketState, getTickets } from '../database/training/tickets'
import { getTraining } from '../database/training/trainings'

/** The tickets to trainings that the user has bought. A ticket that was upgraded stays in the list. */
export function getTrainingRows(db: Database, userId: number): Complete<TicketListItem>[] {
  const ownTickets = getTickets(db).filter(({ order, role }) => order.userId === userId && role === 'buyer')
  return ownTickets
    .map((ticket) => ({ ticket, state: getTicketState(db, ticket) }))
    .filter(({ state }) => state === 'valid' || state === 'upgraded')
    .map(({ ticket, state }) => {
      const training = getTraining(db, ticket.order.productId)
      return {
        ticketId: training.id, // Not the id of the ticket: the app finds the order by the training.
        orderId: ticket.order.id,
        ticketType: undefined,
        title: training.title,
        site: training.address,
        usefulTime: training.startsAt,
        ticketNo: ticket.ticketNo,
        upgraded: state === 'upgraded',
      }
    })
}
