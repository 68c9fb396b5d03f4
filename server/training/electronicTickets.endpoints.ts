import { REFUND_STATUS, type TicketHolder } from '../../src/apis/records/electronicTickets'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { Database } from '../core/database'
import { inMilliseconds } from '../core/time'
import { closeOrder, getOwnOrder, placeOrder } from '../database/payment/orders'
import { findAssistant } from '../database/training/assistants'
import { hasOtherName } from '../database/training/identities'
import { TIME_TO_PAY_MS, getSecondsToPay } from '../database/payment/timeToPay'
import { getCoverUrl } from '../database/training/trainings'
import {
  getElectronicTickets,
  getRetraining,
  findTicket,
  getActiveTickets,
  getRetrainings,
  toNewOrder,
  type ElectronicTicket,
  type Retraining,
} from './electronicTickets'
import { getRetrainingDescription } from './texts'

/**
 * Electronic tickets, which admit users to the repetition of a training: the list, the page of a ticket, its purchase,
 * and the application for a refund.
 */
export default defineEndpoints({
  electronicTicket: ({ db, fields, user }) => ({
    resultList: paginate(getRetrainings(db), fields.pageNumber, fields.pageSize).map((retraining) => ({
      id: retraining.id,
      title: retraining.title,
      startTime: inMilliseconds(retraining.startsAt),
      address: retraining.address,
      price: retraining.price / 100,
      receive: Boolean(findTicket(db, user?.userId, retraining.id, 'paid')),
      isExpired: Number(hasStarted(db, retraining)),
    })),
  }),

  electronicTicketDetail: ({ db, fields, user, origin }) => {
    const retraining = getRetraining(db, fields.ticketId)
    const paidTicket = findTicket(db, user?.userId, retraining.id, 'paid')
    const unpaidTicket = findTicket(db, user?.userId, retraining.id, 'unpaid')
    return {
      currentTicket: {
        id: retraining.id,
        ticketImg: getCoverUrl(retraining),
        subtitle: retraining.title,
        description: getRetrainingDescription(origin),
        isExpired: Number(hasStarted(db, retraining)),
        receive: Boolean(paidTicket),
        openAssistant: retraining.asksAssistant,
      },
      leftover: countTicketsLeft(db, retraining),
      ticketInfo: paidTicket && {
        ...toHolder(paidTicket),
        id: paidTicket.id,
        refundStatus: paidTicket.refundStatus,
        assistant: findAssistant(paidTicket.assistantId)?.name,
      },
      isRefund: Boolean(paidTicket) && !hasStarted(db, retraining), // The user can apply for a refund.
      surplusTime: getSecondsToPay(db, unpaidTicket?.order),
      unpaidOrderInfo: unpaidTicket && {
        ...toHolder(unpaidTicket),
        orderId: unpaidTicket.order.id,
        orderCode: unpaidTicket.order.orderNo,
      },
      userStatus: user?.telephone ? 1 : 0,
      haveProfessor: Boolean(findAssistant(fields.promoteId)),
    }
  },

  payTicket: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const retraining = getRetraining(db, fields.ticketId)
    if (hasStarted(db, retraining)) rejectRequest('门票已过期')
    if (findTicket(db, userId, retraining.id, 'paid')) rejectRequest('请勿重复购买')
    const holder = readHolder(call, retraining)

    // The new order replaces the user's unpaid order, if there is one.
    const unpaidTicket = findTicket(db, userId, retraining.id, 'unpaid')
    const otherTickets = getActiveTickets(db, retraining.id).filter((ticket) => ticket !== unpaidTicket)
    if (otherTickets.some(({ idCard }) => idCard === holder.idCard)) rejectRequest('身份证号已被使用')
    if (unpaidTicket) closeOrder(call, unpaidTicket.order)
    if (countTicketsLeft(db, retraining) <= 0) rejectRequest('门票数量不足，无法购买')

    // The server calls the user who has shared the link the "parent".
    const promoteId = Number(fields.parentId) || undefined
    const order = placeOrder(call, { ...toNewOrder(retraining), promoteId, expiresAt: db.now() + TIME_TO_PAY_MS })
    getElectronicTickets(db).push({ ...holder, id: db.createId(), order, refundStatus: REFUND_STATUS.NONE })
    return { id: order.id, orderNo: order.orderNo }
  },

  closeTicketOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.ticketOrderNum)),

  refundTicket: ({ db, fields, requireUser }) => {
    const retraining = getRetraining(db, fields.ticketId)
    const ticket = findTicket(db, requireUser().userId, retraining.id, 'paid')
    if (!ticket || ticket.id !== Number(fields.buyTicketId)) rejectRequest('门票不存在')
    const canRefund = ticket.refundStatus === REFUND_STATUS.NONE && !hasStarted(db, retraining)
    if (!canRefund) rejectRequest('该门票不能申请退票')
    if (!fields.reason) rejectRequest('请输入退票原因')
    ticket.refundStatus = REFUND_STATUS.APPLIED
    ticket.reason = fields.reason
    return { id: ticket.id }
  },
})

/** Once the event has begun, its tickets can neither be bought nor refunded. */
const hasStarted = (db: Database, { startsAt }: Retraining) => startsAt <= db.now()
const countTicketsLeft = (db: Database, { id, capacity }: Retraining) => capacity - getActiveTickets(db, id).length

/** Reads the personal details from the buyer's form, and rejects the request if they are incomplete or wrong. */
function readHolder({ db, fields }: Call, { asksAssistant }: Retraining) {
  const { name, mobile: phone, address: city = '', professorId, parentId: sharerId } = fields
  const idCard = (fields.certCode ?? '').toUpperCase()
  const assistant = findAssistant(asksAssistant ? professorId : sharerId)
  if (!name || !phone || !idCard) rejectRequest('请完整填写报名信息')
  if (asksAssistant && !assistant) rejectRequest('请选择助教老师')
  if (hasOtherName(db, { name, idCard })) rejectRequest('身份证号与姓名不匹配')
  return { name, idCard, phone, city, assistantId: assistant?.id }
}

const toHolder = ({ name, phone, idCard, city, assistantId }: ElectronicTicket): Complete<TicketHolder> => ({
  name,
  mobile: phone,
  certCode: idCard,
  address: city,
  professorName: findAssistant(assistantId)?.name,
})
