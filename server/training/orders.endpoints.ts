/**
 * Orders for trainings: users place, view and cancel them. The API identifies the training by its fields `ticketId` and
 * `trainingTicketId`. These are never the id of one user's ticket.
 */

import { PARTICIPANTS, TRAINING_ERROR } from '../../src/apis/records/training'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { deletionObstacles } from '../database/account/accountDeletion'
import { closeOrder, getOwnOrder, isExpired, parseCents, placeOrder, type Order } from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { DEFAULT_ASSISTANT_ID, findAssistant } from '../database/training/assistants'
import { storeIdentityOnPayment } from '../database/training/identities'
import {
  countTicketsLeft,
  findOwnTicket,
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
  getIdentityError,
  readChosenItems,
  readParticipants,
  type Participant,
} from './orderChecks'
import { toOrderRecord } from './orderRecords'
import { assertOnSale } from './purchaseRules'

/**
 * The fields of the response to a new order. If an identity number is wrong, only `type` is set. If the tickets are
 * sold out, only `code` is. All other problems reject the request.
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

storeIdentityOnPayment('training', ({ details }) => details.buyer as Participant | undefined)

// An account can't be deleted while the user has a ticket for a training that isn't over yet.
deletionObstacles.addSource((db, userId) =>
  getTickets(db)
    .filter((ticket) => ticket.order.userId === userId && ['unpaid', 'valid'].includes(getTicketState(db, ticket)))
    // The tickets of an expired order stay unpaid until the user closes the order.
    .filter(({ order }) => getTraining(db, order.productId).endsAt > db.now() && !isExpired(db, order))
    .map(() => '门票'),
)

export default defineEndpoints({
  trainingGenerateOrder: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const training = getTraining(db, fields.ticketId)
    assertOnSale(db, training, fields.recommendId)
    const items = readChosenItems(call, training)
    assertMayBuy(call, training, items)
    assertFormFieldsComplete(call, training)

    const isUpgrade = Boolean(fields.upgradeFromOrderId)
    const replacedTicket = isUpgrade ? findOwnTicket(db, userId, training.id) : undefined
    const participants = readParticipants(call, training, items, replacedTicket)
    const identityError = participants.map((participant) => getIdentityError(call, training, participant)).find(Boolean)
    if (identityError) return { ...EMPTY_RESPONSE, type: identityError }
    const price = sumBy(participants, (participant) => participant.price)
    const hasPriceChanged = training.hasIndividualPrice && parseCents(fields.expectedTotalPrice) !== price
    if (hasPriceChanged) rejectRequest('价格已变化，请重新确认')

    // The new order replaces the user's unpaid order. Closing the unpaid order makes its tickets available again. It
    // stays closed even if there are too few tickets for the new order.
    const [unpaidTicket] = getUserTickets(db, userId, training.id, 'unpaid')
    if (unpaidTicket) closeOrder(call, unpaidTicket.order)
    // The training as a whole has a capacity, and so has each of its price options or exams.
    const isTrainingSoldOut = countTicketsLeft(db, training) < participants.length
    const isItemSoldOut = items.some((item) => countTicketsLeft(db, training, item) < participants.length)
    if (isTrainingSoldOut || isItemSoldOut) return { ...EMPTY_RESPONSE, code: TRAINING_ERROR.SOLD_OUT }

    const order = placeTicketOrder(call, training, participants, price)
    addTickets(call, training, order, { participants, items, replacedTicket })
    return { ...EMPTY_RESPONSE, orderId: order.id, orderCode: order.orderNo, totalPrice: price / 100 }
  },

  // In spite of its name, this endpoint also returns paid orders.
  getUnpaidOrder: (call) => {
    const { db, fields, requireUser } = call
    const wantsPaidOrder = fields.orderStatus === PAID_ORDER_STATUS
    if (wantsPaidOrder) return toOrderRecord(db, getPaidTicket(call, fields.trainingTicketId, fields.orderId))
    const [unpaidTicket] = getUserTickets(db, requireUser().userId, Number(fields.trainingTicketId), 'unpaid')
    return toOrderRecord(db, unpaidTicket ?? rejectRequest('没有待支付的订单'))
  },

  getMyTicketDetail: (call) => toOrderRecord(call.db, getPaidTicket(call, call.fields.ticketId)),

  closeOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.ticketOrderNum)),
})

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

interface OrderContent {
  participants: Participant[]
  items: TicketItem[]
  replacedTicket?: TrainingTicket
}

/** The tickets become valid once the order is paid. */
function addTickets({ db, fields, requireUser }: Call, training: Training, order: Order, content: OrderContent) {
  const { participants, items, replacedTicket } = content
  const existingTicket = findOwnTicket(db, requireUser().userId, training.id)
  // The assistant whose link has led to the order, or the one who has looked after the buyer before, if any.
  const assistantId = findAssistant(fields.recommendId)?.id ?? existingTicket?.assistantId ?? DEFAULT_ASSISTANT_ID
  const isCompanionAdded = Number(fields.type) === PARTICIPANTS.ADDED_COMPANION
  // Only users who have a ticket can add a companion later. `assertMayBuy` has checked this.
  const mainOrder = isCompanionAdded ? existingTicket!.order : order
  for (const participant of participants) {
    const id = db.createId()
    getTickets(db).push({
      ...participant,
      id,
      ticketNo: createTicketNo(training, id),
      order,
      mainOrder,
      itemIds: items.map((item) => item.id),
      assistantId,
      replacedTicket,
    })
  }
}

/** Returns the user's latest paid ticket for a training. With an `orderId`, returns the ticket of this order. */
function getPaidTicket({ db, requireUser }: Call, trainingId: string, orderId?: string): TrainingTicket {
  const paidTickets = getUserTickets(db, requireUser().userId, Number(trainingId), 'valid', 'refunded', 'upgraded')
  const ticket = paidTickets.findLast(({ order }) => !orderId || order.id === Number(orderId))
  return ticket ?? rejectRequest('订单不存在')
}
