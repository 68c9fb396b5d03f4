/** The mock server's tickets for trainings. */

import { defineTable, type Database } from '../../core/database'
import { isExpired, registerTableWithOrders, type Order } from '../payment/orders'
import type { Identity } from './identities'
import { getPaidCents } from './prices'
import { createSeedTickets } from './seedTickets'
import type { TicketItem, Training } from './trainings'

/** The ticket of one person for a training. Its state follows from the order and the refund, see `getTicketState`. */
export interface TrainingTicket extends Identity {
  id: number
  ticketNo: string
  /** Has the kind `training`, and the id of the training as its `productId`. */
  order: Order
  /** The order of the buyer. It differs from `order` if this is a companion who was added later. */
  mainOrder: Order
  role: 'buyer' | 'companion'
  phone: string
  /** In cents. For an upgrade this is only the difference. */
  price: number
  /** The ids of the price option or of the exams. */
  itemIds: number[]
  assistantId: number
  /** The cheaper ticket that becomes invalid when this one is paid for. */
  replacedTicket?: TrainingTicket
  signedInAt?: number
  refund?: { refundedAt: number; amount: number; reason: string }
}

type TicketState = 'unpaid' | 'closed' | 'valid' | 'refunded' | 'upgraded'

/** All tickets that were ever ordered, in any state. */
export const getTickets = defineTable(createSeedTickets)
registerTableWithOrders(getTickets) // The seed tickets come with their orders.

export function getTicketState(db: Database, ticket: TrainingTicket): TicketState {
  if (ticket.order.state !== 'paid') return ticket.order.state
  if (ticket.refund) return 'refunded'
  const isReplaced = getTickets(db).some(
    ({ replacedTicket, order }) => replacedTicket === ticket && order.state === 'paid',
  )
  return isReplaced ? 'upgraded' : 'valid'
}

/** Returns the tickets for a training that are in one of the given states. */
const getTicketsOfTraining = (db: Database, trainingId: number, ...states: TicketState[]) =>
  getTickets(db).filter(
    (ticket) => ticket.order.productId === trainingId && states.includes(getTicketState(db, ticket)),
  )

/**
 * Returns the tickets for a training that the user has ordered, for themselves or for a companion, and that are in one
 * of the given states.
 */
export const getUserTickets = (db: Database, userId: number, trainingId: number, ...states: TicketState[]) =>
  getTicketsOfTraining(db, trainingId, ...states).filter(({ order }) => order.userId === userId)

/**
 * The valid ticket that the user has for themselves, not that of a companion. If there are several, as for exams, this
 * is the latest one.
 */
export const findValidBuyerTicket = (db: Database, userId: number, trainingId: number) =>
  getUserTickets(db, userId, trainingId, 'valid').findLast(({ role }) => role === 'buyer')

/**
 * Refunds a ticket, as staff do when the user has asked them for it. For an upgraded ticket, the user also gets back
 * what they have paid for the cheaper one.
 */
export function refundTrainingTicket(db: Database, ticket: TrainingTicket, reason = '学员申请退款') {
  ticket.refund = { refundedAt: db.now(), amount: getPaidCents(ticket), reason }
}

/**
 * The tickets that count against the capacity. An unpaid order reserves its tickets until it expires. After that, its
 * state remains `unpaid` until the user closes it, so this leaves out expired orders.
 */
export const getActiveTickets = (db: Database, trainingId: number) =>
  getTicketsOfTraining(db, trainingId, 'unpaid', 'valid').filter(({ order }) => !isExpired(db, order))

/**
 * Counts the tickets that are left for one of the training's price options or exams. Without an `item`, counts those
 * that are left for the whole training.
 */
export function countTicketsLeft(db: Database, training: Training, item?: TicketItem): number {
  const activeTickets = getActiveTickets(db, training.id)
  if (item) {
    const soldCount = activeTickets.filter(({ itemIds }) => itemIds.includes(item.id)).length
    return Math.max(0, item.capacity - soldCount)
  }
  const soldCount = activeTickets.length + training.soldElsewhereCount
  return Math.max(0, training.capacity - soldCount)
}
