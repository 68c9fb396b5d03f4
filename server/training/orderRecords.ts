/** The records of orders for trainings, as the app receives them. */

import {
  PERSON_ROLE,
  ORDER_STATUS,
  PERSON_STATUS,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '../../src/apis/records/training'
import type { Database } from '../core/database'
import type { Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import type { Order } from '../database/payment/orders'
import { getSecondsToPay } from '../database/payment/timeToPay'
import { getTicketState, getTickets, type TrainingTicket } from '../database/training/tickets'
import { getCoverUrl, getTraining } from '../database/training/trainings'
import { canAddCompanion } from './purchaseRules'

/**
 * Returns the record of the order to which a ticket belongs. If a companion was added later, the record covers the
 * companion's order as well, whichever of the two tickets is passed.
 */
export function toOrderRecord(db: Database, { mainOrder }: TrainingTicket): Complete<TrainingOrder> {
  const training = getTraining(db, mainOrder.productId)
  const openTickets = getTickets(db).filter(
    (ticket) => ticket.mainOrder === mainOrder && ticket.order.state !== 'closed',
  )
  // Leaves out the ticket of an added companion while it is unpaid, because the user has yet to pay for that order.
  const ticketsInTotalPrice = openTickets.filter(({ order }) => order.state === mainOrder.state)
  const orderStatus = getOrderStatus(db, mainOrder, openTickets)
  return {
    orderNum: mainOrder.orderNo,
    orderId: mainOrder.id,
    surplusTime: getSecondsToPay(db, mainOrder),
    payTime: sendAsMilliseconds(mainOrder.paidAt ?? 0), // 0 while the order is unpaid.
    ticketTotalPrice: sumBy(ticketsInTotalPrice, ({ price }) => price) / 100,
    orderStatus,
    enablePeers: canAddCompanion(db, mainOrder.userId, training),
    ticketImg: getCoverUrl(training),
    trainingOrderInfoList: openTickets.map((ticket) => {
      // If the whole order was refunded, the buyer's record contains the total amount.
      const containsTotal = orderStatus === ORDER_STATUS.REFUNDED && ticket.role === 'buyer'
      const refundCents = sumBy(containsTotal ? openTickets : [ticket], ({ refund }) => refund?.amount ?? 0)
      return toPersonRecord(db, ticket, refundCents)
    }),
  }
}

function getOrderStatus(db: Database, mainOrder: Order, openTickets: TrainingTicket[]): number {
  if (mainOrder.state !== 'paid') return ORDER_STATUS.UNPAID
  const states = openTickets.map((ticket) => getTicketState(db, ticket))
  if (states.includes('unpaid')) return ORDER_STATUS.COMPANION_UNPAID
  if (states.every((state) => state === 'refunded')) return ORDER_STATUS.REFUNDED
  return states.includes('refunded') ? ORDER_STATUS.PARTLY_REFUNDED : ORDER_STATUS.PAID
}

const STATUS_BY_TICKET_STATE = {
  unpaid: PERSON_STATUS.UNPAID,
  closed: PERSON_STATUS.UNPAID, // Only for the type check: the records leave out closed orders.
  valid: PERSON_STATUS.PAID,
  refunded: PERSON_STATUS.REFUNDED,
  upgraded: PERSON_STATUS.UPGRADED,
}

const toPersonRecord = (db: Database, ticket: TrainingTicket, refundCents: number): Complete<TrainingOrderPerson> => ({
  orderStatus: STATUS_BY_TICKET_STATE[getTicketState(db, ticket)],
  orderNum: ticket.order.orderNo,
  orderId: ticket.order.id,
  surplusTime: getSecondsToPay(db, ticket.order),
  createTime: ticket.order.createdAt, // Sent in seconds, unlike the other times.
  price: ticket.price / 100,
  sourceValue: ticket.role === 'buyer' ? PERSON_ROLE.BUYER : PERSON_ROLE.COMPANION,
  name: ticket.name,
  phone: ticket.phone,
  idCard: ticket.idCard,
  refundTime: sendAsMilliseconds(ticket.refund?.refundedAt),
  refundPrice: ticket.refund && refundCents / 100,
  reason: ticket.refund?.reason,
})
