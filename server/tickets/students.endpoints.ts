/**
 * The endpoints with which salespeople see the students who have bought a practical class (实战班) through them. The API
 * calls a class a strategy. The `productId` of an order is the id of the class.
 */

import { STUDENT_ORDER_STATUS, STUDENT_TICKET_STATUS } from '../../src/apis/records/studentOrders'
import { TICKET_TYPE } from '../../src/apis/records/tickets'
import { maskIdCard } from '../../src/utils/identity'
import type { Database } from '../core/database'
import { defineEndpoints } from '../core/endpoints'
import { groupBy, paginate } from '../core/lists'
import { getPerson } from '../database/circle/people'
import { requireStrategy, strategies } from '../database/practice/strategies'
import { getTicketTitle, isActivityTicket, type ClassTicket } from '../database/tickets/classTickets'
import { getManagedTickets, requireTicketsOfOrder } from './managedTickets'
import { requireSalesperson } from './requireSalesperson'

/** `memberStatus` of an order: whether the student still has an account. */
const MEMBER_STATUS = { DELETED: 0, ACTIVE: 1 }

export default defineEndpoints({
  /** The classes by which the salesperson can filter the students. */
  strategyList(call) {
    requireSalesperson(call)
    return { strategyList: strategies.map(({ id, name }) => ({ strategyId: id, strategyName: name })) }
  },

  /** The students who match the salesperson's search. Each row is an order, which can have several tickets. */
  studentFromList(call) {
    const { phone = '', status, strategyId, pageNumber, pageSize } = call.fields
    // The app sends the search text as `phone`, even if the user searches for a name.
    const searchText = phone.trim()
    const tickets = getManagedTickets(call).filter(({ order }) => !strategyId || order.productId === Number(strategyId))
    const ticketsByOrder = groupBy(tickets, ({ order }) => order.id)
    const rows = [...ticketsByOrder.values()]
      .map((ticketsOfOrder) => toOrderRow(call.db, ticketsOfOrder))
      .filter((row) => !status || row.status === Number(status))
      .filter((row) => `${row.name} ${row.phone}`.includes(searchText))
      .sort((a, b) => b.createTime - a.createTime) // Newest first.
    return { totalCount: rows.length, studentList: paginate(rows, pageNumber, pageSize) }
  },

  /** One order, with its tickets. */
  studentDetail(call) {
    const { db } = call
    const tickets = requireTicketsOfOrder(call)
    const [{ order, idCard }] = tickets
    return {
      ...toOrderRow(db, tickets),
      nickname: getPerson(db, order.userId).nickName,
      idCard: maskIdCard(idCard),
      ticketList: getAdmissionTickets(tickets).map((ticket) => ({
        ticketId: ticket.id,
        title: getTicketTitle(db, ticket),
        ticketStatus: getTicketStatus(ticket),
        usefulTime: ticket.expiresAt,
      })),
    }
  },
})

/** Returns the row of an order. `tickets` are all from this order, so they have the same holder. */
function toOrderRow(db: Database, tickets: ClassTicket[]) {
  const [{ order, name, phone, isHolderDeleted }] = tickets
  const unusedTickets = getAdmissionTickets(tickets).filter(
    ({ signedInAt, isPostponed }) => !signedInAt && !isPostponed,
  )
  return {
    orderId: order.id,
    strategyName: requireStrategy(order.productId).name,
    status: getOrderStatus(tickets),
    headImg: getPerson(db, order.userId).headImgUrl,
    name,
    phone,
    freeCount: unusedTickets.length,
    createTime: order.createdAt,
    memberStatus: isHolderDeleted ? MEMBER_STATUS.DELETED : MEMBER_STATUS.ACTIVE,
  }
}

/** Leaves out deposits and refunded tickets, with which nobody can attend the class. */
const getAdmissionTickets = (tickets: ClassTicket[]) =>
  tickets.filter(({ type, refundedAt }) => type !== TICKET_TYPE.DEPOSIT && !refundedAt)

/**
 * Returns the status of an order, which is for one place in the class. It only has several tickets if the student has
 * exchanged them for each other. So if one of them is refunded, the whole order is.
 */
function getOrderStatus(tickets: ClassTicket[]): number {
  if (tickets.some(({ refundedAt }) => refundedAt)) return STUDENT_ORDER_STATUS.REFUNDED
  if (tickets.some(({ signedInAt }) => signedInAt)) return STUDENT_ORDER_STATUS.DONE
  return tickets[0].type === TICKET_TYPE.DEPOSIT ? STUDENT_ORDER_STATUS.DEPOSIT : STUDENT_ORDER_STATUS.OPEN
}

function getTicketStatus(ticket: ClassTicket): number {
  if (ticket.isPostponed) return STUDENT_TICKET_STATUS.POSTPONED
  if (ticket.signedInAt) return STUDENT_TICKET_STATUS.SIGNED_IN
  return isActivityTicket(ticket) ? STUDENT_TICKET_STATUS.SIGNED_UP : STUDENT_TICKET_STATUS.UNUSED
}
