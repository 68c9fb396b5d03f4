/** The records of orders for trainings, as the app receives them. */

import {
  PERSON_ROLE,
  ORDER_STATUS,
  PERSON_STATUS,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '../../src/apis/records/trainingOrders'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { toYuan, type Order } from '../database/payment/orders'
import { getSecondsToPay } from '../database/payment/timeToPay'
import { getTicketState, getTickets, type TrainingTicket } from '../database/training/tickets'
import { getCoverUrl, getTraining } from '../database/training/trainings'
import { canAddCompanion } from './purchaseRules'

/**
 * Returns the record of the order to which a ticket belongs. A companion who was added later has an order of their own,
 * but the same `mainOrder` as the buyer. The record covers both orders, whichever of the two tickets is passed.
 */
export function toOrderRecord(db: Database, { mainOrder }: TrainingTicket): Complete<TrainingOrder> {
  const training = getTraining(db, mainOrder.productId)
  // Tickets whose order was closed without a payment aren't listed.
  const listedTickets = getTickets(db).filter(
    (ticket) => ticket.mainOrder === mainOrder && ticket.order.state !== 'closed',
  )
  // While the main order is unpaid, the total is the price of its tickets. Once it is paid, the total is what the user
  // has paid, so it doesn't contain the ticket of an added companion until that is paid as well.
  const ticketsInTotalPrice = listedTickets.filter(({ order }) => order.state === mainOrder.state)
  const orderStatus = getOrderStatus(db, mainOrder, listedTickets)
  return {
    orderNum: mainOrder.orderNo,
    orderId: mainOrder.id,
    surplusTime: getSecondsToPay(db, mainOrder),
    payTime: sendAsMilliseconds(mainOrder.paidAt ?? 0), // 0 while the order is unpaid.
    ticketTotalPrice: toYuan(sumBy(ticketsInTotalPrice, ({ price }) => price)),
    orderStatus,
    enablePeers: canAddCompanion(db, mainOrder.userId, training),
    ticketImg: getCoverUrl(training),
    trainingOrderInfoList: listedTickets.map((ticket) => {
      // If the whole order was refunded, the buyer's record contains the total amount.
      const showsTotalRefund = orderStatus === ORDER_STATUS.REFUNDED && ticket.role === 'buyer'
      const refundCents = showsTotalRefund ? sumBy(listedTickets, getRefundCents) : getRefundCents(ticket)
      return toPersonRecord(db, ticket, refundCents)
    }),
  }
}

const getRefundCents = ({ refund }: TrainingTicket) => refund?.amount ?? 0

function getOrderStatus(db: Database, mainOrder: Order, listedTickets: TrainingTicket[]): number {
  if (mainOrder.state !== 'paid') return ORDER_STATUS.UNPAID
  const states = listedTickets.map((ticket) => getTicketState(db, ticket))
  if (states.includes('unpaid')) return ORDER_STATUS.COMPANION_UNPAID
  if (states.every((state) => state === 'refunded')) return ORDER_STATUS.REFUNDED
  return states.includes('refunded') ? ORDER_STATUS.PARTLY_REFUNDED : ORDER_STATUS.PAID
}

const PERSON_STATUS_BY_TICKET_STATE = {
  unpaid: PERSON_STATUS.UNPAID,
  closed: PERSON_STATUS.UNPAID, // Only for the type check: the records leave out closed orders.
  valid: PERSON_STATUS.PAID,
  refunded: PERSON_STATUS.REFUNDED,
  upgraded: PERSON_STATUS.UPGRADED,
}

const toPersonRecord = (db: Database, ticket: TrainingTicket, refundCents: number): Complete<TrainingOrderPerson> => ({
  orderStatus: PERSON_STATUS_BY_TICKET_STATE[getTicketState(db, ticket)],
  orderNum: ticket.order.orderNo,
  orderId: ticket.order.id,
  surplusTime: getSecondsToPay(db, ticket.order),
  createTime: ticket.order.createdAt, // Sent in seconds, unlike the other times.
  price: toYuan(ticket.price),
  sourceValue: ticket.role === 'buyer' ? PERSON_ROLE.BUYER : PERSON_ROLE.COMPANION,
  name: ticket.name,
  phone: ticket.phone,
  idCard: ticket.idCard,
  refundTime: sendAsMilliseconds(ticket.refund?.refundedAt),
  refundPrice: ticket.refund && toYuan(refundCents),
  reason: ticket.refund?.reason,
})
