import {
  BUY_MESSAGE,
  IDENTITY_ERROR,
  ORDER_STATUS,
  PARTICIPANTS,
  PERSON_STATUS,
  ORDER_SOURCE,
  TRAIN_TYPE,
  TRAINING_ERROR,
  type ClientConfigField,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '../../src/apis/records/training'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import type { Database } from '../core/database'
import { inMilliseconds } from '../core/time'
import { unfinishedBusiness } from '../database/account/deregistration'
import { parseCents, closeOrder, isExpired, getOwnOrder, placeOrder, type Order } from '../database/payment/orders'
import { DEFAULT_ASSISTANT_ID, findAssistant } from '../database/training/assistants'
import { hasOtherName, findIdentity, storeIdentityOnPayment } from '../database/training/identities'
import {
  TIME_TO_PAY_MS,
  findOwnTicket,
  getPaidCents,
  countPlacesLeft,
  getTicketsWithPlace,
  getPrice,
  getSecondsToPay,
  getTicketState,
  createTicketNo,
  tickets,
  getUserTickets,
  type Ticket,
} from '../database/training/tickets'
import { getCoverUrl, getPriceOptions, getTraining, type Item, type Training } from '../database/training/trainings'
import {
  assertOnSale,
  canAddCompanion,
  getBoughtItemIds,
  getBuyMessage,
  getCompanionPrice,
  getUpgrades,
} from './purchaseRules'

/** One of the people for whom an order is placed. The price is in cents. */
type Participant = Pick<Ticket, 'role' | 'name' | 'idCard' | 'phone' | 'price'>

/** The fields of a response without an order. */
const NO_ORDER = {
  type: undefined,
  code: undefined,
  orderId: undefined,
  orderCode: undefined,
  totalPrice: undefined,
}

storeIdentityOnPayment('training', ({ details }) => details.holder as Participant | undefined)

// An account can't be deleted while the user has a ticket for a training that isn't over yet.
unfinishedBusiness.addSource((db, userId) =>
  tickets(db)
    .filter((ticket) => ticket.order.userId === userId && ['unpaid', 'valid'].includes(getTicketState(db, ticket)))
    .filter(({ order }) => getTraining(db, order.subject).endsAt > db.now() && !isExpired(db, order))
    .map(() => '门票'),
)

export default defineEndpoints({
  trainingGenerateOrder: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const training = getTraining(db, fields.ticketId)
    assertOnSale(db, training, fields.recommendId)
    const items = getChosenItems(call, training)
    assertMayBuy(call, training, items)
    assertFieldsComplete(call, training)

    const existingTicket = findOwnTicket(db, userId, training.id)
    const replacedTicket = fields.upgradeFromOrderId ? existingTicket : undefined
    const participants = getParticipants(call, training, items, replacedTicket)
    const identityError = participants.map((participant) => getIdentityError(call, training, participant)).find(Boolean)
    if (identityError) return { ...NO_ORDER, type: identityError }
    const price = sumBy(participants, (participant) => participant.price)
    if (training.hasIndividualPrice && parseCents(fields.expectedTotalPrice) !== price)
      rejectRequest('价格已变化，请重新确认')

    // The places of an older unpaid order become free.
    const [unpaidTicket] = getUserTickets(db, userId, training.id, 'unpaid')
    if (unpaidTicket) closeOrder(call, unpaidTicket.order)
    const limitedItems = [undefined, ...items]
    const isSoldOut = limitedItems.some((item) => countPlacesLeft(db, training, item) < participants.length)
    if (isSoldOut) return { ...NO_ORDER, code: TRAINING_ERROR.SOLD_OUT }

    const { entryScene, address, workUnit, defaultContactInfo, clientConfigs } = fields
    const holder = participants.find(({ role }) => role === 'buyer')
    const order = placeOrder(call, {
      kind: 'training',
      subject: training.id,
      title: training.title,
      picture: getCoverUrl(training),
      price,
      expiresAt: db.now() + TIME_TO_PAY_MS,
      promoteId: Number(fields.recommendId) || undefined,
      details: { entryScene, address, workUnit, defaultContactInfo, clientConfigs, holder },
    })
    const isCompanionAdded = Number(fields.type) === PARTICIPANTS.ADDED_COMPANION
    for (const participant of participants) {
      const id = db.createId()
      tickets(db).push({
        ...participant,
        id,
        no: createTicketNo(training, id),
        order,
        mainOrder: isCompanionAdded ? existingTicket!.order : order,
        itemIds: items.map((item) => item.id),
        assistantId: findAssistant(fields.recommendId)?.id ?? existingTicket?.assistantId ?? DEFAULT_ASSISTANT_ID,
        replaces: replacedTicket,
      })
    }
    return { ...NO_ORDER, orderId: order.id, orderCode: order.orderNo, totalPrice: price / 100 }
  },

  getUnpaidOrder: (call) => {
    const { db, fields, requireUser } = call
    const wantsPaidOrder = fields.orderStatus === '1'
    if (wantsPaidOrder) return toOrderRecord(db, findPaidTicket(call, fields.trainingTicketId, fields.orderId))
    const [unpaidTicket] = getUserTickets(db, requireUser().userId, Number(fields.trainingTicketId), 'unpaid')
    return toOrderRecord(db, unpaidTicket ?? rejectRequest('没有待支付的订单'))
  },

  getMyTicketDetail: (call) => toOrderRecord(call.db, findPaidTicket(call, call.fields.ticketId)),

  closeOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.ticketOrderNum)),
})

// Checks of a new order

/** The price option or the exams that the user has chosen. */
function getChosenItems({ db, fields, requireUser }: Call, training: Training): Item[] {
  const { kind, items = [] } = training
  if (!items.length) return []
  const chosenIds = (fields.ticketItemIds ?? '').split(',').map(Number)
  const chosenItems = items.filter(({ id }) => chosenIds.includes(id))
  if (!chosenItems.length) rejectRequest(kind === TRAIN_TYPE.EXAM ? '请选择考试项目' : '请选择票价')
  const isBoughtAlready = getBoughtItemIds(db, requireUser().userId, training).some((id) => chosenIds.includes(id))
  if (isBoughtAlready) rejectRequest('请勿重复购买')
  return chosenItems
}

/** Rejects an order that the user's earlier orders for the training don't allow. */
function assertMayBuy({ db, fields, requireUser }: Call, training: Training, items: Item[]) {
  const { userId } = requireUser()
  if (fields.upgradeFromOrderId) {
    const isOwnOrder = findOwnTicket(db, userId, training.id)?.order.id === Number(fields.upgradeFromOrderId)
    const isUpgrade = getUpgrades(db, userId, training).includes(items[0])
    if (!isOwnOrder || !isUpgrade) rejectRequest('当前门票不能升级')
  } else if (Number(fields.type) === PARTICIPANTS.ADDED_COMPANION) {
    if (!canAddCompanion(db, userId, training)) rejectRequest('当前不能添加同行人')
  } else {
    // A sold out training is reported later, in its own way.
    const message = getBuyMessage(db, userId, training)
    if (message !== BUY_MESSAGE.BUY && message !== BUY_MESSAGE.SOLD_OUT) rejectRequest('请勿重复购买')
  }
}

/** Rejects an order without a value for one of the fields that the organisers have added to the form. */
function assertFieldsComplete({ fields }: Call, { fields: requiredFields = [] }: Training) {
  const sentFields = JSON.parse(fields.clientConfigs || '[]') as ClientConfigField[]
  const hasValue = (title: string) => Boolean(sentFields.find((field) => field.title === title)?.value)
  const missingField = requiredFields.find(({ title, status }) => status === 1 && !hasValue(title))
  if (missingField) rejectRequest(`${missingField.title}不能为空`)
}

function getParticipants(call: Call, training: Training, items: Item[], replacedTicket?: Ticket): Participant[] {
  const { db, fields, requireUser } = call
  const party = Number(fields.type)
  const hasOptions = getPriceOptions(training).length > 0
  const unitPrice = getPrice(db, requireUser().userId, hasOptions ? items[0] : training)

  const participants: Participant[] = []
  if (party !== PARTICIPANTS.ADDED_COMPANION) {
    const price = unitPrice - (replacedTicket ? getPaidCents(replacedTicket) : 0)
    participants.push({ role: 'buyer', name: fields.name, idCard: fields.idCard, phone: fields.telephone, price })
  }
  if (party === PARTICIPANTS.BUYER_AND_COMPANION || party === PARTICIPANTS.ADDED_COMPANION) {
    if (!training.allowsCompanion) rejectRequest('该活动不能添加同行人')
    participants.push({
      role: 'companion',
      name: fields.colleaguesName,
      idCard: fields.colleaguesIdCard,
      phone: fields.colleaguesTelephone,
      price: getCompanionPrice(db, training, unitPrice, fields),
    })
  }

  // The server may know the user by another document, such as a passport.
  const knownIdentity = findIdentity(db, requireUser().userId)?.idCard
  const isComplete = ({ name, idCard, phone }: Participant) => {
    const isIdentityValid = /^\d{17}[\dX]$/i.test(idCard) || idCard === knownIdentity
    return Boolean(name) && isIdentityValid && /^\d+$/.test(phone)
  }
  if (!participants.every(isComplete)) rejectRequest('请完整填写报名信息')
  return participants.map((participant) => ({ ...participant, idCard: participant.idCard.toUpperCase() }))
}

function getIdentityError({ db, requireUser }: Call, training: Training, participant: Participant): number | undefined {
  const isBuyer = participant.role === 'buyer'
  if (hasOtherName(db, participant)) {
    return isBuyer ? IDENTITY_ERROR.BUYER_MISMATCH : IDENTITY_ERROR.COMPANION_MISMATCH
  }
  const isUsed = getTicketsWithPlace(db, training.id).some(({ idCard, order, role }) => {
    // Somebody who upgrades their ticket, or takes another exam, has the same number as before.
    const isSamePerson = order.userId === requireUser().userId && role === participant.role
    return idCard === participant.idCard && !isSamePerson
  })
  if (!isUsed) return undefined
  return isBuyer ? IDENTITY_ERROR.BUYER_USED : IDENTITY_ERROR.COMPANION_USED
}

// Orders as the app receives them

/** The user's latest paid ticket for a training, or the one of the given order. */
function findPaidTicket({ db, requireUser }: Call, trainingId: string, orderId?: string): Ticket {
  const paidTickets = getUserTickets(db, requireUser().userId, Number(trainingId), 'valid', 'refunded', 'upgraded')
  const ticket = paidTickets.findLast(({ order }) => !orderId || order.id === Number(orderId))
  return ticket ?? rejectRequest('订单不存在')
}

/** The order of the buyer, together with the companion who was added to it. */
function toOrderRecord(db: Database, { mainOrder }: Ticket): Complete<TrainingOrder> {
  const training = getTraining(db, mainOrder.subject)
  const allTickets = tickets(db).filter((ticket) => ticket.mainOrder === mainOrder && ticket.order.state !== 'closed')
  const ticketsInSameState = allTickets.filter(({ order }) => order.state === mainOrder.state)
  const orderStatus = getOrderStatus(db, mainOrder, allTickets)
  return {
    orderNum: mainOrder.orderNo,
    orderId: mainOrder.id,
    surplusTime: getSecondsToPay(db, mainOrder),
    payTime: inMilliseconds(mainOrder.paidAt ?? 0),
    ticketTotalPrice: sumBy(ticketsInSameState, ({ price }) => price) / 100,
    orderStatus,
    enablePeers: canAddCompanion(db, mainOrder.userId, training),
    ticketImg: getCoverUrl(training),
    trainingOrderInfoList: allTickets.map((ticket) => {
      // The refund of a whole order is listed with the buyer.
      const hasWholeRefund = orderStatus === ORDER_STATUS.REFUNDED && ticket.role === 'buyer'
      return toPersonRecord(db, ticket, hasWholeRefund ? allTickets : [ticket])
    }),
  }
}

function getOrderStatus(db: Database, mainOrder: Order, allTickets: Ticket[]): number {
  if (mainOrder.state !== 'paid') return ORDER_STATUS.UNPAID
  const states = allTickets.map((ticket) => getTicketState(db, ticket))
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

const toPersonRecord = (db: Database, ticket: Ticket, refundedTickets: Ticket[]): Complete<TrainingOrderPerson> => ({
  orderStatus: PERSON_STATUSES[getTicketState(db, ticket)],
  orderNum: ticket.order.orderNo,
  orderId: ticket.order.id,
  surplusTime: getSecondsToPay(db, ticket.order),
  createTime: ticket.order.createdAt,
  price: ticket.price / 100,
  sourceValue: ticket.role === 'buyer' ? ORDER_SOURCE.BUYER : ORDER_SOURCE.COMPANION,
  name: ticket.name,
  phone: ticket.phone,
  idCard: ticket.idCard,
  refundTime: inMilliseconds(ticket.refund?.time),
  refundPrice: ticket.refund && sumBy(refundedTickets, ({ refund }) => refund?.amount ?? 0) / 100,
  reason: ticket.refund?.reason,
})
