/** The tickets to practical classes that a salesperson has sold, and whose holders they look after. */

import { TICKET_ERROR } from '../../src/apis/records/tickets'
import { throwRejection, throwRejectionWithCode, type Call } from '../core/endpoints'
import { getPaidTickets, isRedeemed, type ClassTicket } from '../database/tickets/classTickets'
import { requireSalesperson } from './requireSalesperson'

/** Returns the tickets that were bought through the user, without those that were exchanged for other tickets. */
export function getManagedTickets(call: Call): ClassTicket[] {
  const { userId } = requireSalesperson(call)
  return getPaidTickets(call.db).filter((ticket) => ticket.assistantId === userId && !isRedeemed(call.db, ticket))
}

/** Returns the tickets of the order in the request. There is at least one. */
export function requireTicketsOfOrder(call: Call): ClassTicket[] {
  const tickets = getManagedTickets(call).filter(({ order }) => order.id === Number(call.fields.orderId))
  return tickets.length ? tickets : throwRejection('订单不存在')
}

/** Returns the ticket in the request. */
export function requireManagedTicket(call: Call): ClassTicket {
  const ticket = getManagedTickets(call).find(({ id }) => id === Number(call.fields.ticketId))
  if (!ticket) return throwRejection('门票不存在')
  if (ticket.isHolderDeleted) return throwRejectionWithCode(TICKET_ERROR.STUDENT_DELETED, '该用户已注销')
  return ticket
}
