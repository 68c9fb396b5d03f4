import {
  BUY_MESSAGE,
  IDENTITY_REFUSAL,
  ORDER_STATUS,
  PARTY,
  PERSON_STATUS,
  SOURCE,
  TRAINING_KIND,
  TRAINING_REFUSAL,
  type ClientConfigField,
  type TrainingOrder,
} from '../../src/apis/records/training'
import { unfinishedBusiness } from '../world/account/deregistration'
import { family, refuse, type Call, type Said } from '../core/family'
import { sumOf } from '../core/rows'
import type { World } from '../core/world'
import { inMs } from '../core/time'
import { cents, closeOrder, isOverdue, myOrder, placeOrder, type Order } from '../world/payment/orders'
import { HOUSE_ASSISTANT, assistantOf } from '../world/training/assistants'
import { belongsToAnother, identityOf, rememberPayer } from '../world/training/identities'
import { buyMessageFor, companionPrice, examsTaken, mayAddCompanion, needSale, upgradesFor } from './standing'
import {
  PAY_WINDOW,
  ownTicket,
  paidFor,
  placesLeft,
  placesTaken,
  priceFor,
  secondsToPay,
  stateOf,
  ticketNo,
  tickets,
  ticketsOf,
  type Ticket,
} from '../world/training/tickets'
import { coverOf, optionsOf, trainingOf, type Item, type Training } from '../world/training/trainings'

unfinishedBusiness.add((world, userId) =>
  tickets(world)
    .filter((ticket) => ticket.order.userId === userId && ['unpaid', 'valid'].includes(stateOf(world, ticket)))
    .filter(({ order }) => trainingOf(world, order.subject).ends > world.now() && !isOverdue(world, order))
    .map(() => '门票'),
)

rememberPayer('training', ({ more }) => more.holder as Guest | undefined)

type Guest = Pick<Ticket, 'role' | 'name' | 'idCard' | 'phone' | 'price'>

/** The option or the exams that an order names. */
function itemsFor({ world, fields, me }: Call, training: Training): Item[] {
  const { kind, items = [] } = training
  if (!items.length) return []
  const named = (fields.ticketItemIds ?? '').split(',').map(Number)
  const chosen = items.filter(({ id }) => named.includes(id))
  if (!chosen.length) refuse(1, kind === TRAINING_KIND.EXAM ? '请选择考试项目' : '请选择票价')
  if (examsTaken(world, me().userId, training).some((id) => named.includes(id))) refuse(1, '请勿重复购买')
  return chosen
}

function needAnswers({ fields }: Call, { fields: asked = [] }: Training) {
  const given = JSON.parse(fields.clientConfigs || '[]') as ClientConfigField[]
  const missing = asked.find(({ title, status }) => status === 1 && !given.find((one) => one.title === title)?.value)
  if (missing) refuse(1, `${missing.title}不能为空`)
}

function guestsFor({ world, fields, me }: Call, training: Training, items: Item[], replaces?: Ticket): Guest[] {
  const party = Number(fields.type)
  const unit = priceFor(world, me().userId, optionsOf(training).length ? items[0] : training)
  const guests: Guest[] = []
  if (party !== PARTY.ADDED) {
    const price = unit - (replaces ? paidFor(replaces) : 0)
    guests.push({ role: 'buyer', name: fields.name, idCard: fields.idCard, phone: fields.telephone, price })
  }
  if (party === PARTY.TWO || party === PARTY.ADDED) {
    if (!training.companions) refuse(1, '该活动不能添加同行人')
    const { colleaguesName: name, colleaguesIdCard: idCard, colleaguesTelephone: phone } = fields
    guests.push({ role: 'companion', name, idCard, phone, price: companionPrice(world, training, unit, fields) })
  }
  const known = identityOf(world, me().userId)?.idCard
  const isWhole = ({ name, idCard, phone }: Guest) =>
    name && (/^\d{17}[\dX]$/i.test(idCard) || idCard === known) && /^\d+$/.test(phone)
  if (!guests.every(isWhole)) refuse(1, '请完整填写报名信息')
  return guests.map((guest) => ({ ...guest, idCard: guest.idCard.toUpperCase() }))
}

/** A buyer who upgrades, or takes a further exam, comes with the number of their own ticket. */
function identityFault({ world, me }: Call, training: Training, guest: Guest) {
  const isBuyer = guest.role === 'buyer'
  if (belongsToAnother(world, guest))
    return isBuyer ? IDENTITY_REFUSAL.BUYER_MISMATCH : IDENTITY_REFUSAL.COMPANION_MISMATCH
  const used = placesTaken(world, training.id).some(
    ({ idCard, order, role }) => idCard === guest.idCard && !(order.userId === me().userId && role === guest.role),
  )
  if (used) return isBuyer ? IDENTITY_REFUSAL.BUYER_USED : IDENTITY_REFUSAL.COMPANION_USED
}

/** Refuses what the member's earlier orders don't allow. */
function needRight({ world, fields, me }: Call, training: Training, items: Item[]) {
  const { userId } = me()
  if (fields.upgradeFromOrderId) {
    const isOwn = ownTicket(world, userId, training.id)?.order.id === Number(fields.upgradeFromOrderId)
    if (!isOwn || !upgradesFor(world, userId, training).includes(items[0])) refuse(1, '当前门票不能升级')
  } else if (Number(fields.type) === PARTY.ADDED) {
    if (!mayAddCompanion(world, userId, training)) refuse(1, '当前不能添加同行人')
  } else {
    const message = buyMessageFor(world, userId, training)
    if (message !== BUY_MESSAGE.BUY && message !== BUY_MESSAGE.SOLD_OUT) refuse(1, '请勿重复购买')
  }
}

function statusOf(world: World, main: Order, people: Ticket[]) {
  const states = people.map((one) => stateOf(world, one))
  if (main.state !== 'paid') return ORDER_STATUS.UNPAID
  if (states.includes('unpaid')) return ORDER_STATUS.COMPANION_UNPAID
  if (states.every((state) => state === 'refunded')) return ORDER_STATUS.REFUNDED
  return states.includes('refunded') ? ORDER_STATUS.PARTLY_REFUNDED : ORDER_STATUS.PAID
}

const PERSON_STATUSES = {
  unpaid: PERSON_STATUS.UNPAID,
  closed: PERSON_STATUS.UNPAID,
  valid: PERSON_STATUS.PAID,
  refunded: PERSON_STATUS.REFUNDED,
  upgraded: PERSON_STATUS.UPGRADED,
}

/** The buyer's order, with the companion who was added to it. */
function orderRecord(world: World, { mainOrder: main }: Ticket): Said<TrainingOrder> {
  const training = trainingOf(world, main.subject)
  const people = tickets(world).filter(({ mainOrder, order }) => mainOrder === main && order.state !== 'closed')
  const counted = people.filter(({ order }) => order.state === main.state)
  const orderStatus = statusOf(world, main, people)
  /** The refund of a whole order stands with its buyer. */
  const refundOf = (one: Ticket) =>
    sumOf(
      orderStatus === ORDER_STATUS.REFUNDED && one.role === 'buyer' ? people : [one],
      ({ refund }) => refund?.amount ?? 0,
    )
  return {
    orderNum: main.no,
    orderId: main.id,
    surplusTime: secondsToPay(world, main),
    payTime: inMs(main.paid ?? 0),
    ticketTotalPrice: sumOf(counted, ({ price }) => price) / 100,
    orderStatus,
    enablePeers: mayAddCompanion(world, main.userId, training),
    ticketImg: coverOf(training),
    trainingOrderInfoList: people.map((one) => ({
      orderStatus: PERSON_STATUSES[stateOf(world, one)],
      orderNum: one.order.no,
      orderId: one.order.id,
      surplusTime: secondsToPay(world, one.order),
      createTime: one.order.created,
      price: one.price / 100,
      sourceValue: one.role === 'buyer' ? SOURCE.BUYER : SOURCE.COMPANION,
      name: one.name,
      phone: one.phone,
      idCard: one.idCard,
      refundTime: inMs(one.refund?.time),
      refundPrice: one.refund && refundOf(one) / 100,
      reason: one.refund?.reason,
    })),
  }
}

function paidTicket({ world, me }: Call, trainingId: string, orderId?: string) {
  const paid = ticketsOf(world, me().userId, Number(trainingId), 'valid', 'refunded', 'upgraded')
  return paid.findLast(({ order }) => !orderId || order.id === Number(orderId)) ?? refuse(1, '订单不存在')
}

const NO_ORDER = {
  type: undefined,
  code: undefined,
  orderId: undefined,
  orderCode: undefined,
  totalPrice: undefined,
}

export default family({
  trainingGenerateOrder: (call) => {
    const { world, fields, me } = call
    const { userId } = me()
    const training = trainingOf(world, fields.ticketId)
    needSale(world, training, fields.recommendId)
    const items = itemsFor(call, training)
    needRight(call, training, items)
    needAnswers(call, training)

    const own = ownTicket(world, userId, training.id)
    const replaces = fields.upgradeFromOrderId ? own : undefined
    const guests = guestsFor(call, training, items, replaces)
    const fault = guests.map((guest) => identityFault(call, training, guest)).find(Boolean)
    if (fault) return { ...NO_ORDER, type: fault }
    const price = sumOf(guests, (guest) => guest.price)
    if (training.quoted && cents(fields.expectedTotalPrice) !== price) refuse(1, '价格已变化，请重新确认')

    const [open] = ticketsOf(world, userId, training.id, 'unpaid')
    if (open) closeOrder(call, open.order)
    if ([undefined, ...items].some((item) => placesLeft(world, training, item) < guests.length))
      return { ...NO_ORDER, code: TRAINING_REFUSAL.SOLD_OUT }

    const { entryScene, address, workUnit, defaultContactInfo, clientConfigs } = fields
    const holder = guests.find(({ role }) => role === 'buyer')
    const order = placeOrder(call, {
      kind: 'training',
      subject: training.id,
      title: training.title,
      picture: coverOf(training),
      price,
      closes: world.now() + PAY_WINDOW,
      promoteId: Number(fields.recommendId) || undefined,
      more: { entryScene, address, workUnit, defaultContactInfo, clientConfigs, holder },
    })
    for (const guest of guests) {
      const id = world.id()
      tickets(world).push({
        ...guest,
        id,
        no: ticketNo(training, id),
        order,
        mainOrder: Number(fields.type) === PARTY.ADDED ? own!.order : order,
        itemIds: items.map((item) => item.id),
        assistantId: assistantOf(fields.recommendId)?.id ?? own?.assistantId ?? HOUSE_ASSISTANT,
        replaces,
      })
    }
    return { ...NO_ORDER, orderId: order.id, orderCode: order.no, totalPrice: price / 100 }
  },

  getUnpaidOrder: (call) => {
    const { world, fields, me } = call
    if (fields.orderStatus === '1') return orderRecord(world, paidTicket(call, fields.trainingTicketId, fields.orderId))
    const [open] = ticketsOf(world, me().userId, Number(fields.trainingTicketId), 'unpaid')
    return orderRecord(world, open ?? refuse(1, '没有待支付的订单'))
  },

  getMyTicketDetail: (call) => orderRecord(call.world, paidTicket(call, call.fields.ticketId)),

  closeOrder: (call) => closeOrder(call, myOrder(call, call.fields.ticketOrderNum)),
})
