/*
 * Answers the requests about electronic tickets: browsing retrainings, ordering a pass, cancelling
 * the order and applying for a refund. A pass has no paid or unpaid state of its own, so the
 * handlers look it up by the state of its order. Buying adds a pass to the shared `passes` array,
 * and a refund application changes that same object, so later requests see both.
 */
import { REFUND_STATUS, type TicketHolder } from '../../src/apis/records/training'
import { family, pageOf, refuse, type Said } from '../core/family'
import type { World } from '../core/world'
import { inMs } from '../core/time'
import { closeOrder, myOrder, placeOrder } from '../world/payment/orders'
import { assistantOf } from '../world/training/assistants'
import {
  passOf,
  passWare,
  passes,
  passesFor,
  retrainingOf,
  retrainings,
  type Pass,
  type Retraining,
} from './electronic'
import { belongsToAnother } from '../world/training/identities'
import { retraining as description } from './texts'
import { PAY_WINDOW, secondsToPay } from '../world/training/tickets'
import { coverOf } from '../world/training/trainings'

/**
 * A retraining that starts at this very moment already counts as begun.
 */
const hasBegun = (world: World, { starts }: Retraining) => starts <= world.now()
/**
 * Unpaid passes also take places until their order is closed or overdue: 30 places with 3 paid and
 * 1 unpaid leave 26.
 */
const leftOf = (world: World, { id, places }: Retraining) => places - passesFor(world, id).length

const holderOf = ({ name, phone, idCard, city, assistantId }: Pass): Said<TicketHolder> => ({
  name,
  mobile: phone,
  certCode: idCard,
  address: city,
  professorName: assistantOf(assistantId)?.name,
})

export default family({
  // Prices are kept in hundredths, so 38000 goes out as 380.
  electronicTicket: ({ world, fields, member }) => ({
    resultList: pageOf(retrainings(world), fields.pageNumber, fields.pageSize).map((one) => ({
      id: one.id,
      title: one.title,
      startTime: inMs(one.starts),
      address: one.address,
      price: one.price / 100,
      receive: Boolean(passOf(world, member?.userId, one.id, 'paid')),
      isExpired: Number(hasBegun(world, one)),
    })),
  }),

  electronicTicketDetail: ({ world, fields, member, origin }) => {
    const one = retrainingOf(world, fields.ticketId)
    const held = passOf(world, member?.userId, one.id, 'paid')
    const open = passOf(world, member?.userId, one.id, 'unpaid')
    return {
      currentTicket: {
        id: one.id,
        ticketImg: coverOf(one),
        subtitle: one.title,
        description: description(origin),
        isExpired: Number(hasBegun(world, one)),
        receive: Boolean(held),
        openAssistant: one.asksAssistant,
      },
      leftover: leftOf(world, one),
      ticketInfo: held && {
        ...holderOf(held),
        id: held.id,
        refundStatus: held.refundStatus,
        assistant: assistantOf(held.assistantId)?.name,
      },
      isRefund: Boolean(held) && !hasBegun(world, one),
      surplusTime: secondsToPay(world, open?.order),
      unpaidOrderInfo: open && { ...holderOf(open), orderId: open.order.id, orderCode: open.order.no },
      userStatus: member?.telephone ? 1 : 0,
      haveProfessor: Boolean(assistantOf(fields.promoteId)),
    }
  },

  payTicket: (call) => {
    const { world, fields, me } = call
    const { name, mobile: phone, address: city = '', parentId } = fields
    const idCard = (fields.certCode ?? '').toUpperCase()
    const one = retrainingOf(world, fields.ticketId)
    // Where the buyer doesn't choose, the assistant comes from `parentId` and may be undefined;
    // the purchase then goes on without one.
    const assistant = assistantOf(one.asksAssistant ? fields.professorId : parentId)
    if (hasBegun(world, one)) refuse(1, '门票已过期')
    // This tests the order and not the refund status, so a pass with a pending refund application
    // still blocks a second purchase.
    if (passOf(world, me().userId, one.id, 'paid')) refuse(1, '请勿重复购买')
    if (!name || !phone || !idCard) refuse(1, '请完整填写报名信息')
    if (one.asksAssistant && !assistant) refuse(1, '请选择助教老师')
    if (belongsToAnother(world, { name, idCard })) refuse(1, '身份证号与姓名不匹配')
    const open = passOf(world, me().userId, one.id, 'unpaid')
    // The member's own unpaid pass is left out, as it is about to be replaced and would usually
    // carry the same card number.
    if (passesFor(world, one.id).some((pass) => pass.idCard === idCard && pass !== open)) refuse(1, '身份证号已被使用')
    // Closing must come before the count. If the caller's unpaid pass holds the last of 30 places,
    // `leftOf` gives 0 before this step and 1 after it.
    if (open) closeOrder(call, open.order)
    if (leftOf(world, one) <= 0) refuse(1, '门票数量不足，无法购买')

    const promoteId = Number(parentId) || undefined
    const order = placeOrder(call, { ...passWare(one), promoteId, closes: world.now() + PAY_WINDOW })
    const holder = { name, idCard, phone, city, assistantId: assistant?.id }
    passes(world).push({ ...holder, id: world.id(), order, refundStatus: REFUND_STATUS.NONE })
    return { id: order.id, orderNo: order.no }
  },

  closeTicketOrder: (call) => closeOrder(call, myOrder(call, call.fields.ticketOrderNum)),

  refundTicket: ({ world, fields, me }) => {
    const one = retrainingOf(world, fields.ticketId)
    const held = passOf(world, me().userId, one.id, 'paid')
    if (!held || held.id !== Number(fields.buyTicketId)) refuse(1, '门票不存在')
    // An application is possible once, since any status other than `NONE` ends here, including a
    // refused refund.
    if (held.refundStatus !== REFUND_STATUS.NONE || hasBegun(world, one)) refuse(1, '该门票不能申请退票')
    if (!fields.reason) refuse(1, '请输入退票原因')
    // The place stays taken for now, because `passesFor` drops a paid pass only at `REFUNDED`.
    Object.assign(held, { refundStatus: REFUND_STATUS.APPLIED, reason: fields.reason })
    return { id: held.id }
  },
})
