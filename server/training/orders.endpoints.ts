/**
 * The endpoints with which users place, view and cancel orders for trainings. In requests, `ticketId` and
 * `trainingTicketId` are the id of the training, not of a user's ticket.
 */

import { TRAINING_ERROR } from '../../src/apis/records/trainingOrders'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { deletionObstacles } from '../database/account/accountDeletion'
import {
  closeOrder,
  getOwnOrder,
  isExpired,
  parseCents,
  placeOrder,
  toYuan,
  type Order,
} from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { DEFAULT_ASSISTANT_ID, findAssistant } from '../database/training/assistants'
import { storeIdentityOnPayment } from '../database/training/identities'
import {
  countTicketsLeft,
  findValidBuyerTicket,
  getTicketState,
  getUserTickets,
  getTickets,
  type TrainingTicket,
} from '../database/training/tickets'
import {
  createTicketNo,
  getCoverUrl,
  getTraining,
  type TicketItem,
  type Training,
} from '../database/training/trainings'
import {
  assertFormFieldsComplete,
  assertMayBuy,
  findIdentityError,
  isForAddedCompanion,
  isUpgrade,
  readChosenItems,
  readParticipants,
  type Participant,
} from './orderChecks'
import { toOrderRecord } from './orderRecords'
import { assertOnSale } from './purchaseRules'

/**
 * All fields of the response to a new order, so that each response has the same type. If the order can't be placed,
 * only one of them is set: `type` says what is wrong with an identity number, and `code` that the tickets are sold out.
 * All other problems reject the request.
 */
const EMPTY_RESPONSE = {
  type: undefined,
  code: undefined,
  orderId: undefined,
  orderCode: undefined,
  totalPrice: undefined,
}

/** The `orderStatus` with which the app requests a paid order. It requests an unpaid one with 0. */
const PAID_ORDER_STATUS = '1'

export default defineEndpoints({
  /** Places an order, also for an upgrade or for an added companion. */
  trainingGenerateOrder: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const training = getTraining(db, fields.ticketId)
    assertOnSale(db, training, fields.recommendId)
    const items = readChosenItems(call, training)
    assertMayBuy(call, training, items)
    assertFormFieldsComplete(call, training)

    /** The ticket that the user has already. An upgrade replaces it, and an added companion joins it. */
    const existingTicket = findValidBuyerTicket(db, userId, training.id)
    const replacedTicket = isUpgrade(call) ? existingTicket : undefined
    const participants = readParticipants(call, training, items, replacedTicket)
    const identityError = findIdentityError(call, training, participants)
    if (identityError) return { ...EMPTY_RESPONSE, type: identityError }

    const price = sumBy(participants, (participant) => participant.price)
    // The app only sends the price that the user has seen if the price depends on who takes part.
    const hasPriceChanged = training.hasIndividualPrice && parseCents(fields.expectedTotalPrice) !== price
    if (hasPriceChanged) throwRejection('价格已变化，请重新确认')

    // The new order replaces the user's unpaid order, which stays closed even if there are too few tickets.
    closeUnpaidOrder(call, userId, training)
    const isSoldOut = !hasTicketsLeft(db, training, items, participants.length)
    if (isSoldOut) return { ...EMPTY_RESPONSE, code: TRAINING_ERROR.SOLD_OUT }

    const order = placeTicketOrder(call, training, participants, price)
    // The assistant whose link has led to the order, or else the buyer's present one, or else the default one.
    const assistantId = findAssistant(fields.recommendId)?.id ?? existingTicket?.assistantId ?? DEFAULT_ASSISTANT_ID
    addTickets(db, training, participants, {
      order,
      // `assertMayBuy` has checked that there is a ticket that an added companion can join.
      mainOrder: isForAddedCompanion(call) ? existingTicket!.order : order,
      itemIds: items.map((item) => item.id),
      assistantId,
      replacedTicket,
    })
    return { ...EMPTY_RESPONSE, orderId: order.id, orderCode: order.orderNo, totalPrice: toYuan(price) }
  },

  /** The user's order for a training. In spite of its name, this endpoint also returns paid orders. */
  getUnpaidOrder: (call) => {
    const { db, fields, requireUser } = call
    const wantsPaidOrder = fields.orderStatus === PAID_ORDER_STATUS
    if (wantsPaidOrder) return toOrderRecord(db, getPaidTicket(call, fields.trainingTicketId, fields.orderId))
    const [unpaidTicket] = getUserTickets(db, requireUser().userId, Number(fields.trainingTicketId), 'unpaid')
    if (!unpaidTicket) throwRejection('没有待支付的订单')
    return toOrderRecord(db, unpaidTicket)
  },

  /** The order of a ticket that the user has paid. */
  getMyTicketDetail: (call) => toOrderRecord(call.db, getPaidTicket(call, call.fields.ticketId)),

  /** Cancels an order. */
  closeOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.ticketOrderNum)),
})

/** Closes the user's unpaid order for the training, if there is one. This makes its tickets available again. */
function closeUnpaidOrder(call: Call, userId: number, training: Training) {
  const [unpaidTicket] = getUserTickets(call.db, userId, training.id, 'unpaid')
  if (unpaidTicket) closeOrder(call, unpaidTicket.order)
}

/**
 * Whether there are enough tickets. The training as a whole has a capacity, and so has each of its price options or
 * exams.
 */
function hasTicketsLeft(db: Database, training: Training, items: TicketItem[], ticketCount: number): boolean {
  if (countTicketsLeft(db, training) < ticketCount) return false
  return items.every((item) => countTicketsLeft(db, training, item) >= ticketCount)
}

function placeTicketOrder(call: Call, training: Training, participants: Participant[], price: number): Order {
  const { entryScene, address, workUnit, defaultContactInfo, clientConfigs, recommendId } = call.fields
  const buyer = participants.find(({ role }) => role === 'buyer')
  return placeOrder(call, {
    kind: 'training',
    productId: training.id,
    title: training.title,
    picture: getCoverUrl(training),
    price,
    expiresAt: call.db.now() + TIME_TO_PAY_MS,
    promoteId: Number(recommendId) || undefined,
    details: { entryScene, address, workUnit, defaultContactInfo, clientConfigs, buyer },
  })
}

/** What the tickets of one order have in common. */
type SharedTicketFields = Omit<TrainingTicket, keyof Participant | 'id' | 'ticketNo'>

/** Adds a ticket for each participant. The tickets become valid once the order is paid. */
function addTickets(db: Database, training: Training, participants: Participant[], sharedFields: SharedTicketFields) {
  for (const participant of participants) {
    const id = db.createId()
    getTickets(db).push({ ...participant, ...sharedFields, id, ticketNo: createTicketNo(training, id) })
  }
}

/**
 * Returns the user's latest ticket for a training that was paid for, even if it has been refunded or upgraded since.
 * With an `orderId`, returns the latest ticket of this order.
 */
function getPaidTicket({ db, requireUser }: Call, trainingId: string, orderId?: string): TrainingTicket {
  const paidTickets = getUserTickets(db, requireUser().userId, Number(trainingId), 'valid', 'refunded', 'upgraded')
  const ticket = paidTickets.findLast(({ order }) => !orderId || order.id === Number(orderId))
  return ticket ?? throwRejection('订单不存在')
}

// The rest has nothing to do with requests. It has to be in a file of endpoints, because the server imports all of
// those when it starts.

storeIdentityOnPayment('training', ({ details }) => details.buyer as Participant | undefined)

deletionObstacles.addSource((db, userId) => {
  const ownTickets = getTickets(db).filter(({ order }) => order.userId === userId)
  return ownTickets.some((ticket) => preventsAccountDeletion(db, ticket)) ? ['门票'] : []
})

/** Whether the user can't delete their account because they have this ticket for a training that isn't over yet. */
function preventsAccountDeletion(db: Database, ticket: TrainingTicket): boolean {
  const isTrainingOver = getTraining(db, ticket.order.productId).endsAt <= db.now()
  if (isTrainingOver) return false
  const state = getTicketState(db, ticket)
  // The tickets of an expired order stay unpaid until the user closes the order.
  return state === 'valid' || (state === 'unpaid' && !isExpired(db, ticket.order))
}
