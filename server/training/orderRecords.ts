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
import { inMilliseconds } from '../core/time'
import type { Order } from '../database/payment/orders'
import { getSecondsToPay } from '../database/payment/timeToPay'
import { getTicketState, getTickets, type TrainingTicket } from '../database/training/tickets'
import { getCoverUrl, getTraining } from '../database/training/trainings'
import { canAddCompanion } from './purchaseRules'

/**
 * Converts an order for a training to the record that the app receives. If a companion was added later, the record
 * covers the companion's order as well. The ticket can be that of the buyer or of the companion.
 */
export function toOrderRecord(db: Database, { mainOrder }: TrainingTicket): Complete<TrainingOrder> {
  const training = getTraining(db, mainOrder.productId)
  const allTickets = getTickets(db).filter(
    (ticket) => ticket.mainOrder === mainOrder && ticket.order.state !== 'closed',
  )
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
      // If the whole order was refunded, the buyer's record contains the total amount.
      const hasTotalRefund = orderStatus === ORDER_STATUS.REFUNDED && ticket.role === 'buyer'
      return toPersonRecord(db, ticket, hasTotalRefund ? allTickets : [ticket])
    }),
  }
}

function getOrderStatus(db: Database, mainOrder: Order, allTickets: TrainingTicket[]): number {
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

/** The refund in the record is the sum of the refunds of `refundedTickets`. */
const toPersonRecord = (
  db: Database,
  ticket: TrainingTicket,
  refundedTickets: TrainingTicket[],
): Complete<TrainingOrderPerson> => ({
  orderStatus: PERSON_STATUSES[getTicketState(db, ticket)],
  orderNum: ticket.order.orderNo,
  orderId: ticket.order.id,
  surplusTime: getSecondsToPay(db, ticket.order),
  createTime: ticket.order.createdAt,
  price: ticket.price / 100,
  sourceValue: ticket.role === 'buyer' ? PERSON_ROLE.BUYER : PERSON_ROLE.COMPANION,
  name: ticket.name,
  phone: ticket.phone,
  idCard: ticket.idCard,
  refundTime: inMilliseconds(ticket.refund?.refundedAt),
  refundPrice: ticket.refund && sumBy(refundedTickets, ({ refund }) => refund?.amount ?? 0) / 100,
  reason: ticket.refund?.reason,
})
