/** The mock server's tickets, deposits and vouchers for practical classes. */

import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { registerTableWithOrders, type Order } from '../payment/orders'
import { findActivity } from '../practice/activities'
import { requireStrategy } from '../practice/strategies'
import type { Identity } from '../training/identities'
import { createOfflineTickets } from './offlineTicketSeeds'
import { createOnlineTickets } from './onlineTicketSeeds'

/** A child whom the user brings to the class. */
export interface Child extends Identity {
  gradeId: number
}

/**
 * What a user has bought for a practical class: a deposit, a voucher that can be exchanged for a ticket, or a ticket to
 * an activity, which is one run of the class. `name` and `idCard` are those of the person who uses the ticket.
 */
export interface ClassTicket extends Identity {
  id: number
  type: CodeOf<typeof TICKET_TYPE>
  /**
   * The order that the user has paid. Its `productId` is the id of the class, which the API calls a strategy.
   * If a voucher is exchanged for a ticket, or a ticket for a voucher, the new one keeps this order.
   */
  order: Order
  /** The free order with which the user has exchanged a voucher. */
  exchangeOrder?: Order
  /** Missing for deposits and vouchers. */
  activityId?: number
  phone: string
  assistantId: number
  /** Only matters for deposits and vouchers. */
  expiresAt: number
  /** The deposit or the voucher that this ticket has used up. */
  redeemedTicket?: ClassTicket
  child?: Child
  signedInAt?: number
  /** Whether staff have exchanged the ticket for a voucher, because the student couldn't come. */
  isPostponed?: boolean
  refundedAt?: number
  /** Whether the holder has deleted their account. */
  isHolderDeleted?: boolean
}

const getAllTickets = defineTable((db) => [...createOfflineTickets(db), ...createOnlineTickets(db)])
// The seed data of this table includes orders. So `getOrders` has to load this table first.
registerTableWithOrders(getAllTickets)

export function addTicket(db: Database, ticket: ClassTicket) {
  getAllTickets(db).push(ticket)
}

export const getPaidTickets = (db: Database): ClassTicket[] =>
  getAllTickets(db).filter(({ order }) => order.state === 'paid')

export const getPaidTicketsOfUser = (db: Database, userId: number | undefined) =>
  getPaidTickets(db).filter(({ order }) => order.userId === userId)

/** Finds the user's valid ticket to an activity. */
export const findTicketForActivity = (db: Database, userId: number | undefined, activityId: number) =>
  getPaidTicketsOfUser(db, userId).find((ticket) => ticket.activityId === activityId && isValidTicket(db, ticket))

/** Finds the user's valid deposit or voucher for a class. */
export const findUnusedPrepayment = (
  db: Database,
  userId: number | undefined,
  strategyId: number,
  type: typeof TICKET_TYPE.DEPOSIT | typeof TICKET_TYPE.VOUCHER,
) =>
  getPaidTicketsOfUser(db, userId).find(
    (ticket) => ticket.order.productId === strategyId && ticket.type === type && isValidTicket(db, ticket),
  )

/** Whether this is a ticket to an activity, and not a deposit or a voucher. */
export const isActivityTicket = ({ type }: ClassTicket) => type === TICKET_TYPE.REGULAR || type === TICKET_TYPE.RETRAIN

/** Whether a paid ticket still counts. A ticket to an activity stays valid after the activity. */
export function isValidTicket(db: Database, ticket: ClassTicket): boolean {
  if (ticket.refundedAt || ticket.isPostponed) return false
  if (isActivityTicket(ticket)) return true
  return ticket.expiresAt > db.now() && !isRedeemed(db, ticket)
}

/** Whether a deposit or a voucher has been used for another ticket. */
export const isRedeemed = (db: Database, ticket: ClassTicket) =>
  getPaidTickets(db).some(({ redeemedTicket }) => redeemedTicket === ticket)

export function getTicketTitle(db: Database, { type, activityId, order }: ClassTicket): string {
  const activity = findActivity(db, activityId)
  if (activity) return activity.name
  const prepaymentName = type === TICKET_TYPE.DEPOSIT ? '订金券' : '兑换券'
  return `${requireStrategy(order.productId).name} ${prepaymentName}`
}

/** Refunds a ticket, as staff do when the user has asked them for it. */
export function refundTicket(db: Database, ticket: ClassTicket) {
  ticket.refundedAt = db.now()
}
