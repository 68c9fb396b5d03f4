/**
 * The endpoints with which salespeople exchange the tickets of their students for other ones. An activity is one run of
 * a practical class (实战班). The `productId` of an order is the id of the class.
 */

import { TICKET_TYPE } from '../../src/apis/records/tickets'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { enrollStudent, removeStudent } from '../database/practice/activities'
import {
  addTicket,
  findTicketForActivity,
  isActivityTicket,
  isValidTicket,
  type ClassTicket,
} from '../database/tickets/classTickets'
import { getOpenActivities, VOUCHER_VALIDITY_MS } from '../database/tickets/offers'
import { requireManagedTicket, requireTicketsOfOrder } from './managedTickets'

export default defineEndpoints({
  /** The activities for which the student can be signed up. */
  signUpActivityList(call) {
    const [{ order }] = requireTicketsOfOrder(call)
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

  /** Exchanges a voucher of the student for a ticket to an activity. */
  helpOtherSignUp(call) {
    const { db, fields } = call
    const voucher = requireManagedTicket(call)
    const { productId: strategyId, userId } = voucher.order
    if (voucher.type !== TICKET_TYPE.VOUCHER || !isValidTicket(db, voucher)) return throwRejection('该门票已使用')
    const activity = getOpenActivities(db, strategyId).find(({ id }) => id === Number(fields.activityId))
    if (!activity) return throwRejection('活动已关闭')
    if (findTicketForActivity(db, userId, activity.id)) return throwRejection('该学员已报名')
    addTicket(db, {
      ...getSharedFields(voucher),
      id: db.createId(),
      type: TICKET_TYPE.REGULAR,
      activityId: activity.id,
      expiresAt: voucher.expiresAt,
      redeemedTicket: voucher,
    })
    enrollStudent(db, activity, getPerson(db, userId))
  },

  /** Postpones a ticket: the student can't come, and gets a voucher in place of it. */
  adjournmentApplication(call) {
    const { db } = call
    const ticket = requireManagedTicket(call)
    const canPostpone = isActivityTicket(ticket) && isValidTicket(db, ticket) && !ticket.signedInAt
    if (!canPostpone) return throwRejection('该门票不能延期')
    addTicket(db, {
      ...getSharedFields(ticket),
      id: db.createId(),
      type: TICKET_TYPE.VOUCHER,
      expiresAt: db.now() + VOUCHER_VALIDITY_MS,
    })
    ticket.isPostponed = true
    removeStudent(db, ticket.activityId!, ticket.order.userId)
  },
})

/** What a ticket has in common with the one for which it is exchanged. */
const getSharedFields = ({ order, assistantId, name, idCard, phone }: ClassTicket) => ({
  order,
  assistantId,
  name,
  idCard,
  phone,
})
