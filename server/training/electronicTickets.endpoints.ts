import { REFUND_STATUS, type TicketHolder } from '../../src/apis/records/training'
import { defineEndpoints, rejectRequest, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { Database } from '../core/database'
import { inMilliseconds } from '../core/time'
import { closeOrder, getOwnOrder, placeOrder } from '../database/payment/orders'
import { findAssistant } from '../database/training/assistants'
import { hasOtherName } from '../database/training/identities'
import { TIME_TO_PAY_MS, getSecondsToPay } from '../database/training/tickets'
import { getCoverUrl } from '../database/training/trainings'
import {
  electronicTickets,
  findRetraining,
  findTicket,
  getValidTickets,
  retrainings,
  toWare,
  type ElectronicTicket,
  type Retraining,
} from './electronicTickets'
import { getRetrainingDescription } from './texts'

export default defineEndpoints({
  electronicTicket: ({ db, fields, user }) => ({
    resultList: paginate(retrainings(db), fields.pageNumber, fields.pageSize).map((retraining) => ({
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
    const retraining = findRetraining(db, fields.ticketId)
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
      leftover: countPlacesLeft(db, retraining),
      ticketInfo: paidTicket && {
        ...toHolder(paidTicket),
        id: paidTicket.id,
        refundStatus: paidTicket.refundStatus,
        assistant: findAssistant(paidTicket.assistantId)?.name,
      },
      isRefund: Boolean(paidTicket) && !hasStarted(db, retraining),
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
    const { name, mobile: phone, address: city = '', parentId } = fields
    const idCard = (fields.certCode ?? '').toUpperCase()
    const retraining = findRetraining(db, fields.ticketId)
    const assistant = findAssistant(retraining.asksAssistant ? fields.professorId : parentId)
    if (hasStarted(db, retraining)) rejectRequest('门票已过期')
    if (findTicket(db, userId, retraining.id, 'paid')) rejectRequest('请勿重复购买')
    if (!name || !phone || !idCard) rejectRequest('请完整填写报名信息')
    if (retraining.asksAssistant && !assistant) rejectRequest('请选择助教老师')
    if (hasOtherName(db, { name, idCard })) rejectRequest('身份证号与姓名不匹配')

    // The new order replaces an unpaid one.
    const unpaidTicket = findTicket(db, userId, retraining.id, 'unpaid')
    const otherTickets = getValidTickets(db, retraining.id).filter((ticket) => ticket !== unpaidTicket)
    if (otherTickets.some((ticket) => ticket.idCard === idCard)) rejectRequest('身份证号已被使用')
    if (unpaidTicket) closeOrder(call, unpaidTicket.order)
    if (countPlacesLeft(db, retraining) <= 0) rejectRequest('门票数量不足，无法购买')

    const promoteId = Number(parentId) || undefined
    const order = placeOrder(call, { ...toWare(retraining), promoteId, expiresAt: db.now() + TIME_TO_PAY_MS })
    const holder = { name, idCard, phone, city, assistantId: assistant?.id }
    electronicTickets(db).push({ ...holder, id: db.createId(), order, refundStatus: REFUND_STATUS.NONE })
    return { id: order.id, orderNo: order.orderNo }
  },

  closeTicketOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.ticketOrderNum)),

  refundTicket: ({ db, fields, requireUser }) => {
    const retraining = findRetraining(db, fields.ticketId)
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

const hasStarted = (db: Database, { startsAt }: Retraining) => startsAt <= db.now()
const countPlacesLeft = (db: Database, { id, places }: Retraining) => places - getValidTickets(db, id).length

const toHolder = ({ name, phone, idCard, city, assistantId }: ElectronicTicket): Complete<TicketHolder> => ({
  name,
  mobile: phone,
  certCode: idCard,
  address: city,
  professorName: findAssistant(assistantId)?.name,
})
