/**
 * Salespeople manage the tickets of the students who have bought a practical class (实战班) through them. The API calls
 * a class a strategy, and each run of the class an activity. The `productId` of an order is the id of the class.
 */

import { STUDENT_ORDER_STATUS, STUDENT_TICKET_STATUS } from '../../src/apis/records/studentOrders'
import { TICKET_ERROR, TICKET_TYPE } from '../../src/apis/records/tickets'
import { identityCardDesensitization as maskIdCard } from '../../src/utils/identity'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getPerson } from '../database/circle/people'
import { enrollStudent, removeStudent } from '../database/practice/activities'
import { strategies } from '../database/practice/strategies'
import {
  addTicket,
  getPaidTickets,
  findTicketForActivity,
  getTicketTitle,
  isActivityTicket,
  isRedeemed,
  isValidTicket,
  type ClassTicket,
} from '../database/tickets/classTickets'
import { getOpenActivities, getStrategy, VOUCHER_VALIDITY_MS } from '../database/tickets/offers'
import { requireSalesperson } from './requireSalesperson'

/** `memberStatus` of an order: whether the student still has an account. */
const MEMBER_STATUS = { DELETED: 0, ACTIVE: 1 }

export default defineEndpoints({
  strategyList(call) {
    requireSalesperson(call)
    return { strategyList: strategies.map(({ id, name }) => ({ strategyId: id, strategyName: name })) }
  },

  /** Each row is an order, which can have several tickets. */
  studentFromList(call) {
    const { phone = '', status, strategyId, pageNumber, pageSize } = call.fields
    // The app sends the search text as `phone`, even if the user searches for a name.
    const searchText = phone.trim()
    const tickets = getManagedTickets(call).filter(({ order }) => !strategyId || order.productId === Number(strategyId))
    const orderIds = new Set(tickets.map(({ order }) => order.id))
    const ticketsByOrder = [...orderIds].map((orderId) => filterByOrder(tickets, orderId))
    const rows = ticketsByOrder
      .map((ticketsOfOrder) => toOrderRow(call.db, ticketsOfOrder))
      .filter((row) => !status || row.status === Number(status))
      .filter((row) => `${row.name} ${row.phone}`.includes(searchText))
      .sort((a, b) => b.createTime - a.createTime) // Newest first.
    return { totalCount: rows.length, studentList: paginate(rows, pageNumber, pageSize) }
  },

  studentDetail(call) {
    const { db } = call
    const tickets = getTicketsOfOrder(call)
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

  /** The activities for which the student can be signed up. */
  signUpActivityList(call) {
    const [{ order }] = getTicketsOfOrder(call)
    const activities = getOpenActivities(call.db, order.productId).filter(
      ({ id }) => !findTicketForActivity(call.db, order.userId, id),
    )
    return {
      activityList: activities.map(({ id, name, strategyId }) => ({
        activityId: id,
        activityName: name,
        typeId: strategyId,
      })),
    }
  },

  /** Exchanges a voucher of the student for a ticket. */
  helpOtherSignUp(call) {
    const { db, fields } = call
    const voucher = getManagedTicket(call)
    const { productId: strategyId, userId } = voucher.order
    if (voucher.type !== TICKET_TYPE.VOUCHER || !isValidTicket(db, voucher)) return rejectRequest('该门票已使用')
    const activity = getOpenActivities(db, strategyId).find(({ id }) => id === Number(fields.activityId))
    if (!activity) return rejectRequest('活动已关闭')
    if (findTicketForActivity(db, userId, activity.id)) return rejectRequest('该学员已报名')
    addTicket(db, {
      ...voucher,
      id: db.createId(),
      type: TICKET_TYPE.REGULAR,
      activityId: activity.id,
      redeemedTicket: voucher,
    })
    enrollStudent(db, activity, getPerson(db, userId))
  },

  /** Postpones a ticket: the student can't come, and gets a voucher in place of it. */
  adjournmentApplication(call) {
    const { db } = call
    const ticket = getManagedTicket(call)
    const canPostpone = isActivityTicket(ticket) && isValidTicket(db, ticket) && !ticket.signedInAt
    if (!canPostpone) return rejectRequest('该门票不能延期')
    // The voucher is a copy of the ticket from before it is marked as postponed.
    addTicket(db, {
      ...ticket,
      id: db.createId(),
      type: TICKET_TYPE.VOUCHER,
      expiresAt: db.now() + VOUCHER_VALIDITY_MS,
      activityId: undefined,
      child: undefined,
      redeemedTicket: undefined,
      exchangeOrder: undefined,
    })
    ticket.isPostponed = true
    removeStudent(db, ticket.activityId!, ticket.order.userId)
  },
})

/** Returns the tickets that were bought through the user, without those that were exchanged for other tickets. */
function getManagedTickets(call: Call): ClassTicket[] {
  const { userId } = requireSalesperson(call)
  return getPaidTickets(call.db).filter((ticket) => ticket.assistantId === userId && !isRedeemed(call.db, ticket))
}

const filterByOrder = (tickets: ClassTicket[], orderId: number) => tickets.filter(({ order }) => order.id === orderId)

/** The tickets of the order in the request. */
function getTicketsOfOrder(call: Call): ClassTicket[] {
  const tickets = filterByOrder(getManagedTickets(call), Number(call.fields.orderId))
  return tickets.length ? tickets : rejectRequest('订单不存在')
}

/** The ticket in the request. Rejects the request if the ticket belongs to another salesperson's student. */
function getManagedTicket(call: Call): ClassTicket {
  const ticket = getManagedTickets(call).find(({ id }) => id === Number(call.fields.ticketId))
  if (!ticket) return rejectRequest('门票不存在')
  if (ticket.isHolderDeleted) return rejectWithCode(TICKET_ERROR.STUDENT_DELETED, '该用户已注销')
  return ticket
}

/** `tickets` are all from the same order, so they have the same holder. */
function toOrderRow(db: Database, tickets: ClassTicket[]) {
  const [{ order, name, phone, isHolderDeleted }] = tickets
  const remainingTickets = getAdmissionTickets(tickets).filter(
    ({ signedInAt, isPostponed }) => !signedInAt && !isPostponed,
  )
  return {
    orderId: order.id,
    strategyName: getStrategy(order.productId).name,
    status: getOrderStatus(tickets),
    headImg: getPerson(db, order.userId).headImgUrl,
    name,
    phone,
    freeCount: remainingTickets.length,
    createTime: order.createdAt,
    memberStatus: isHolderDeleted ? MEMBER_STATUS.DELETED : MEMBER_STATUS.ACTIVE,
  }
}

/** Leaves out deposits and refunded tickets, with which nobody can attend the class. */
const getAdmissionTickets = (tickets: ClassTicket[]) =>
  tickets.filter(({ type, refundedAt }) => type !== TICKET_TYPE.DEPOSIT && !refundedAt)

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
