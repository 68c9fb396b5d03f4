/**
 * The mock server's endpoints for electronic tickets, which admit users to a refresher course.
 *
 * In this API, `ticketId` is the id of the course, and `buyTicketId` that of the user's own ticket. Assistants are
 * called professors. `parentId` and `promoteId` are the id of the user whose link led to the ticket, usually an
 * assistant.
 */

import { REFUND_STATUS, type TicketHolder } from '../../src/apis/records/electronicTickets'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { Database } from '../core/database'
import { sendAsMilliseconds } from '../core/time'
import { closeOrder, getOwnOrder, placeOrder, toYuan } from '../database/payment/orders'
import { findAssistant } from '../database/training/assistants'
import { isKnownUnderOtherName } from '../database/training/identities'
import { TIME_TO_PAY_MS, getSecondsToPay } from '../database/payment/timeToPay'
import { getCoverUrl } from '../database/training/trainings'
import {
  findTicketByOrderState,
  getElectronicTickets,
  getTicketsTakingPlaces,
  toNewTicketOrder,
  type ElectronicTicket,
} from './electronicTickets'
import { hasStarted } from './purchaseRules'
import { getRefresherCourse, getRefresherCourses, type RefresherCourse } from './refresherCourses'
import { getRefresherDescription } from './texts'

export default defineEndpoints({
  /** The refresher courses. */
  electronicTicket: ({ db, fields, user }) => ({
    resultList: paginate(getRefresherCourses(db), fields.pageNumber, fields.pageSize).map((course) => ({
      id: course.id,
      title: course.title,
      startTime: sendAsMilliseconds(course.startsAt),
      address: course.address,
      price: toYuan(course.price),
      // Whether the user has bought a ticket.
      receive: Boolean(findTicketByOrderState(db, user?.userId, course.id, 'paid')),
      isExpired: Number(hasStarted(db, course)),
    })),
  }),

  /** A refresher course, with the user's ticket. */
  electronicTicketDetail: ({ db, fields, user, origin }) => {
    const course = getRefresherCourse(db, fields.ticketId)
    const paidTicket = findTicketByOrderState(db, user?.userId, course.id, 'paid')
    const unpaidTicket = findTicketByOrderState(db, user?.userId, course.id, 'unpaid')
    return {
      currentTicket: {
        id: course.id,
        ticketImg: getCoverUrl(course),
        subtitle: course.title,
        description: getRefresherDescription(origin),
        isExpired: Number(hasStarted(db, course)),
        receive: Boolean(paidTicket), // Whether the user has bought a ticket.
        openAssistant: course.buyerChoosesAssistant,
      },
      leftover: countTicketsLeft(db, course),
      ticketInfo: paidTicket && {
        ...toHolderRecord(paidTicket),
        id: paidTicket.id,
        refundStatus: paidTicket.refundStatus,
        assistant: findAssistant(paidTicket.assistantId)?.name,
      },
      // Whether the user can apply for a refund.
      isRefund: canApplyForRefund(db, course, paidTicket),
      surplusTime: getSecondsToPay(db, unpaidTicket?.order),
      unpaidOrderInfo: unpaidTicket && {
        ...toHolderRecord(unpaidTicket),
        orderId: unpaidTicket.order.id,
        orderCode: unpaidTicket.order.orderNo,
      },
      // Whether the user has a phone number.
      userStatus: user?.telephone ? 1 : 0,
      // Whether the user has come through the link of an assistant. This request has the assistant's id in `promoteId`.
      haveProfessor: Boolean(findAssistant(fields.promoteId)),
    }
  },

  /** Orders a ticket. The user pays for it afterwards, in spite of the name. */
  payTicket: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const course = getRefresherCourse(db, fields.ticketId)
    if (hasStarted(db, course)) throwRejection('门票已过期')
    // The order of a refunded ticket still counts as paid, so users can't buy again after a refund either.
    if (findTicketByOrderState(db, userId, course.id, 'paid')) throwRejection('请勿重复购买')
    const holder = readHolder(call, course)

    // The user's unpaid ticket doesn't count here, because the new order replaces it.
    const unpaidTicket = findTicketByOrderState(db, userId, course.id, 'unpaid')
    const otherTickets = getTicketsTakingPlaces(db, course.id).filter((ticket) => ticket !== unpaidTicket)
    if (otherTickets.some(({ idCard }) => idCard === holder.idCard)) throwRejection('身份证号已被使用')

    // This makes the unpaid ticket available again, so it comes before the tickets are counted.
    if (unpaidTicket) closeOrder(call, unpaidTicket.order)
    if (countTicketsLeft(db, course) <= 0) throwRejection('门票数量不足，无法购买')

    const order = placeOrder(call, {
      ...toNewTicketOrder(course),
      promoteId: Number(fields.parentId) || undefined,
      expiresAt: db.now() + TIME_TO_PAY_MS,
    })
    getElectronicTickets(db).push({ ...holder, id: db.createId(), order, refundStatus: REFUND_STATUS.NONE })
    return { id: order.id, orderNo: order.orderNo }
  },

  /** Cancels an order. */
  closeTicketOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.ticketOrderNum)),

  /** Applies for a refund. */
  refundTicket: ({ db, fields, requireUser }) => {
    const course = getRefresherCourse(db, fields.ticketId)
    const ticket = findTicketByOrderState(db, requireUser().userId, course.id, 'paid')
    if (!ticket || ticket.id !== Number(fields.buyTicketId)) throwRejection('门票不存在')
    if (!canApplyForRefund(db, course, ticket)) throwRejection('该门票不能申请退票')
    if (!fields.reason) throwRejection('请输入退票原因')
    ticket.refundStatus = REFUND_STATUS.APPLIED
    ticket.reason = fields.reason
    return { id: ticket.id }
  },
})

const countTicketsLeft = (db: Database, { id, capacity }: RefresherCourse) =>
  capacity - getTicketsTakingPlaces(db, id).length

const canApplyForRefund = (db: Database, course: RefresherCourse, ticket: ElectronicTicket | undefined) =>
  ticket?.refundStatus === REFUND_STATUS.NONE && !hasStarted(db, course)

/**
 * Returns the personal details and the assistant from the buyer's form. Rejects the request if they are incomplete or
 * wrong.
 */
function readHolder({ db, fields }: Call, { buyerChoosesAssistant }: RefresherCourse) {
  const { name, mobile: phone, address: city = '' } = fields
  const idCard = (fields.certCode ?? '').toUpperCase()
  const assistant = findAssistant(buyerChoosesAssistant ? fields.professorId : fields.parentId)
  if (!name || !phone || !idCard) throwRejection('请完整填写报名信息')
  if (buyerChoosesAssistant && !assistant) throwRejection('请选择助教老师')
  if (isKnownUnderOtherName(db, { name, idCard })) throwRejection('身份证号与姓名不匹配')
  return { name, idCard, phone, city, assistantId: assistant?.id }
}

const toHolderRecord = ({ name, phone, idCard, city, assistantId }: ElectronicTicket): Complete<TicketHolder> => ({
  name,
  mobile: phone,
  certCode: idCard,
  address: city,
  professorName: findAssistant(assistantId)?.name,
})
