/*
 * Answers requests of sales staff about orders and tickets, exchanges tickets, and builds
 * invitations. Each handler passes through `getStaff`, either directly or through
 * `getManagedTickets`, so the role is checked before anything is returned or changed. Ticket
 * lookups start from the caller's own tickets and are then narrowed to one order or one ticket.
 * Exchanges don't edit the old ticket into a new one: they add a copy with other fields, and keep
 * the student list of the activity in step with it.
 */
import {
  ACTIVITY_TYPE,
  INVITATION_TYPE,
  STUDENT_ORDER_STATUS,
  STUDENT_TICKET_STATUS,
  TICKET_ERROR,
  TICKET_TYPE,
} from '../../src/apis/records/tickets'
import { buildInvitationRoute } from '../../src/features/tickets/invitation'
import { identityCardDesensitization } from '../../src/utils/identity'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { Database } from '../core/database'
import { getQrCodePath } from '../core/pictures/qrCode'
import { callerAs } from '../database/account/standing'
import { getPerson } from '../database/circle/people'
import {
  enrollStudent,
  OFFLINE_STRATEGY,
  findActivity,
  practiceRecords,
  strategies,
  findStudentByUser,
} from '../database/practice/runs'
import {
  classTickets,
  isValidTicket,
  isForActivity,
  isRedeemed,
  addTicket,
  findTicketForActivity,
  getTicketTitle,
  VOUCHER_VALIDITY_MS,
} from '../database/tickets/classTickets'
import { getStrategy, getOffer, getOpenActivities } from '../database/tickets/offers'
import type { ClassTicket } from '../database/tickets/ticket'

/** Sales staff invite people to classes, and manage the tickets of those who have bought one through them. */

export default defineEndpoints({
  strategyList(call) {
    // The result isn't needed here. The call only rejects users who aren't sales staff.
    getStaff(call)
    return { strategyList: strategies.map(({ id, name }) => ({ strategyId: id, strategyName: name })) }
  },

  // Students. Each row of the list is an order, which may have several tickets.

  studentFromList(call) {
    const { phone = '', status, strategyId, pageNumber, pageSize } = call.fields
    const searchText = phone.trim() // The app also sends names in this field.
    const tickets = getManagedTickets(call).filter(({ order }) => !strategyId || order.subject === Number(strategyId))
    // The set leaves one id per order, so an order with three tickets becomes one row.
    const orderIds = [...new Set(tickets.map(({ order }) => order.id))]
    // The status is worked out from all tickets of an order, so this filter can only run once the
    // rows exist. Name and phone are joined so that one search text can match either.
    const rows = orderIds
      .map((orderId) => toOrderRow(call.db, filterByOrder(tickets, orderId)))
      .filter((row) => !status || row.status === Number(status))
      .filter((row) => `${row.name} ${row.phone}`.includes(searchText))
      .sort((a, b) => b.createTime - a.createTime)
    // The total is counted before paging: 45 matches with 20 per page still give a `totalCount` of
    // 45.
    return { totalCount: rows.length, studentList: paginate(rows, pageNumber, pageSize) }
  },

  studentDetail(call) {
    const { db } = call
    const tickets = getTicketsOfOrder(call)
    // `getTicketsOfOrder` rejects an empty result, so there is a first ticket to read from.
    const [{ order, idCard }] = tickets
    return {
      ...toOrderRow(db, tickets),
      nickname: getPerson(db, order.userId).nickName,
      idCard: identityCardDesensitization(idCard),
      ticketList: withoutDeposits(tickets).map((ticket) => ({
        ticketId: ticket.id,
        title: getTicketTitle(db, ticket),
        ticketStatus: getTicketStatus(ticket),
        usefulTime: ticket.expiresAt,
      })),
    }
  },

  signUpActivityList(call) {
    const [{ order }] = getTicketsOfOrder(call)
    // Activities for which the student already has a ticket are left out. `helpOtherSignUp` checks
    // this again, because the student may have got a ticket since the list was loaded.
    const activities = getOpenActivities(call.db, order.subject).filter(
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

  helpOtherSignUp(call) {
    const { db, fields } = call
    const voucher = getManagedTicket(call)
    const { subject: strategyId, userId } = voucher.order
    // There is no `return` here, so the code relies on `rejectRequest` throwing. Otherwise a used
    // voucher would be exchanged again.
    if (voucher.type !== TICKET_TYPE.VOUCHER || !isValidTicket(db, voucher)) rejectRequest('该门票已使用')
    // The search covers only open activities of the voucher's own class, so the id of another
    // class's activity is rejected just like a closed one.
    const activity = getOpenActivities(db, strategyId).find(({ id }) => id === Number(fields.activityId))
    if (!activity) return rejectRequest('活动已关闭')
    if (findTicketForActivity(db, userId, activity.id)) rejectRequest('该学员已报名')
    // The spread keeps the order, holder, assistant and expiry of the voucher. The fields after it
    // must stay after it, or the voucher's values would win.
    addTicket(db, {
      ...voucher,
      id: db.createId(),
      type: TICKET_TYPE.REGULAR,
      activityId: activity.id,
      redeemedTicket: voucher,
    })
    // The ticket and the activity's student list are separate records, so both have to be updated.
    enrollStudent(db, activity, getPerson(db, userId))
  },

  /** The student can't come, and gets a voucher in place of the ticket. */
  adjournmentApplication(call) {
    const { db } = call
    const ticket = getManagedTicket(call)
    const canPostpone = isForActivity(ticket) && isValidTicket(db, ticket) && !ticket.signedInAt
    if (!canPostpone) rejectRequest('该门票不能延期')
    // The copy would carry over everything that ties the ticket to its activity, so these fields
    // are cleared explicitly. The validity counts from now, not from the old ticket's expiry.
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
    // This has to follow the copy above. If it came first, the voucher would inherit the flag,
    // show as postponed and be missing from `freeCount`.
    ticket.isPostponed = true
    const postponedStudent = findStudentByUser(db, ticket.activityId!, ticket.order.userId)
    // Students are compared by identity. If none was found, `undefined` equals no entry and the
    // list keeps all its students.
    practiceRecords(db).students = practiceRecords(db).students.filter((student) => student !== postponedStudent)
  },

  // Invitations

  activityTypeList(call) {
    // As in `strategyList`, this is only the role check. `toReversed` below returns a copy, so the
    // shared `strategies` keep their order.
    getStaff(call)
    return {
      typeList: strategies.toReversed().map(({ id, name }) => ({
        typeId: id,
        typeName: name,
        strategyId: id,
        activityType: id === OFFLINE_STRATEGY ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE,
      })),
    }
  },

  activityContentList(call) {
    getStaff(call)
    const { id, name } = getStrategy(call.fields.strategyId)
    const { presale } = getOffer(id)
    // The cast widens the element type, so that entries with other invitation types can be pushed
    // below.
    const contentList = getOpenActivities(call.db, id).map((activity) => ({
      activityId: activity.id,
      activityName: activity.name,
      type: INVITATION_TYPE.ACTIVITY as number,
    }))
    // Deposits and presales belong to no activity yet, hence the id 0. A class with two open
    // activities and a presale with a deposit gives four entries.
    if (presale?.deposit) {
      contentList.push({ activityId: 0, activityName: `${name} 订金`, type: INVITATION_TYPE.DEPOSIT })
    }
    if (presale) contentList.push({ activityId: 0, activityName: `${name} 预售`, type: INVITATION_TYPE.PRESALE })
    return { contentList }
  },

  inviteNewActualPoster(call) {
    const { userId, nickName, headImgUrl } = getStaff(call)
    const { type, contentId, activityId } = call.fields
    const { id: strategyId } = getStrategy(contentId)
    // If no activity is found for the id, the comparison is false and the link is built as for an
    // online class.
    const isOffline = findActivity(call.db, activityId)?.deliveryMode === 'OFFLINE'
    const link = buildInvitationRoute(
      { strategyId, activityType: isOffline ? ACTIVITY_TYPE.OFFLINE : ACTIVITY_TYPE.ONLINE },
      { type: Number(type), activityId: Number(activityId) },
      userId,
    )
    return {
      backgroundImg: `/static/classInvitation/${strategyId}.png`,
      headImg: headImgUrl,
      name: nickName,
      qrCode: getQrCodePath(call.origin + link),
    }
  },
})

/** Rejects the request if the user isn't a member of the sales staff. */
const getStaff = (call: Call) => callerAs(call, 'sales')

/** The tickets that were bought through the user. Those that were exchanged for others are left out. */
function getManagedTickets(call: Call): ClassTicket[] {
  const { userId } = getStaff(call)
  // Since lookups by id search this list, a colleague's ticket is reported as not existing.
  return classTickets(call.db).filter((ticket) => ticket.assistantId === userId && !isRedeemed(call.db, ticket))
}

/**
 * A missing id becomes `NaN`, which equals no order id, so the result is empty.
 */
const filterByOrder = (tickets: ClassTicket[], orderId: unknown) =>
  tickets.filter(({ order }) => order.id === Number(orderId))

/** The tickets of the order that the request names. */
function getTicketsOfOrder(call: Call): ClassTicket[] {
  const tickets = filterByOrder(getManagedTickets(call), call.fields.orderId)
  return tickets.length ? tickets : rejectRequest('订单不存在')
}

/** The ticket that the request names. */
function getManagedTicket(call: Call): ClassTicket {
  const ticket = getManagedTickets(call).find(({ id }) => id === Number(call.fields.ticketId))
  if (!ticket) return rejectRequest('门票不存在')
  // Tickets of deleted users still appear in the lists, with `memberStatus` 0, but can't be
  // exchanged.
  if (ticket.isHolderDeleted) return rejectWithCode(TICKET_ERROR.STUDENT_DELETED, '该用户已注销')
  return ticket
}

/**
 * Expects at least one ticket, all from the same order, since the first one supplies the order and
 * holder.
 */
function toOrderRow(db: Database, tickets: ClassTicket[]) {
  const [{ order, name, phone, isHolderDeleted: holderGone }] = tickets
  // A postponed ticket and the voucher that replaced it count as one unused ticket, not two.
  const unusedTickets = withoutDeposits(tickets).filter(({ signedInAt, isPostponed }) => !signedInAt && !isPostponed)
  return {
    orderId: order.id,
    strategyName: getStrategy(order.subject).name,
    status: getOrderStatus(tickets),
    headImg: getPerson(db, order.userId).headImgUrl,
    name,
    phone,
    freeCount: unusedTickets.length,
    createTime: order.createdAt,
    memberStatus: holderGone ? 0 : 1,
  }
}

/** The tickets that are good for a class. */
const withoutDeposits = (tickets: ClassTicket[]) =>
  tickets.filter(({ type, refund }) => type !== TICKET_TYPE.DEPOSIT && !refund)

/**
 * The order of the checks matters: a single refunded ticket makes the whole order refunded, even
 * if another was signed in.
 */
function getOrderStatus(tickets: ClassTicket[]): number {
  if (tickets.some(({ refund }) => refund)) return STUDENT_ORDER_STATUS.REFUNDED
  if (tickets.some(({ signedInAt }) => signedInAt)) return STUDENT_ORDER_STATUS.DONE
  return tickets[0].type === TICKET_TYPE.DEPOSIT ? STUDENT_ORDER_STATUS.DEPOSIT : STUDENT_ORDER_STATUS.OPEN
}

function getTicketStatus(ticket: ClassTicket): number {
  // A postponed ticket keeps its activity, so without this check first it would show as signed up.
  if (ticket.isPostponed) return STUDENT_TICKET_STATUS.POSTPONED
  if (ticket.signedInAt) return STUDENT_TICKET_STATUS.SIGNED_IN
  return isForActivity(ticket) ? STUDENT_TICKET_STATUS.SIGNED_UP : STUDENT_TICKET_STATUS.UNUSED
}
