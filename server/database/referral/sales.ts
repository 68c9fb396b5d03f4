/**
 * Tickets to practical classes and trainings that assistants have sold. Sales aren't stored: they are calculated from
 * the tickets whenever an endpoint needs them.
 */

import { SALE_TYPE } from '../../../src/apis/records/performanceSheets'
import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { CodeOf } from '../../../src/utils/codes'
import type { Database } from '../../core/database'
import { getPerson } from '../circle/people'
import { findActivity, type Activity } from '../practice/activities'
import { getPaidTickets, isActivityTicket, type ClassTicket } from '../tickets/classTickets'
import { getTickets as getTrainingTickets, type TrainingTicket } from '../training/tickets'
import { findPeriod, getActivityPeriodKey, getTrainingPeriodKey, type Period } from './periods'

/** A ticket that an assistant has sold. */
export interface Sale {
  /** Identifies the sale among all sales. */
  key: string
  period: Period
  buyerName: string
  buyerPhone: string
  buyerAvatar: string
  type: CodeOf<typeof SALE_TYPE>
  paidCents: number
  paidAt: number
  assistantId: number
  hasSignedIn: boolean
  refundedAt?: number
}

/** A ticket to an activity of a practical class. */
export interface ClassSale extends Sale {
  activity: Activity
}

/**
 * Returns the sales of practical classes, the newest first. Deposits and vouchers count only after the user has
 * exchanged them for a ticket to an activity. A postponed ticket counts in the activity that the user attends instead.
 */
export const getClassSales = (db: Database): ClassSale[] =>
  getPaidTickets(db)
    .filter((ticket) => isActivityTicket(ticket) && !ticket.isPostponed)
    .map((ticket) => toClassSale(db, ticket))
    .sort((a, b) => b.paidAt - a.paidAt)

/** Returns the sales of trainings, the newest first. An order with two tickets counts as two sales. */
export const getTrainingSales = (db: Database): Sale[] =>
  getTrainingTickets(db)
    .filter(({ order }) => order.state === 'paid')
    .map((ticket) => toTrainingSale(db, ticket))
    .sort((a, b) => b.paidAt - a.paidAt)

function toClassSale(db: Database, ticket: ClassTicket): ClassSale {
  const activity = findActivity(db, ticket.activityId)!
  return {
    ...toCommonFields(db, ticket),
    key: `class ticket ${ticket.id}`,
    period: findPeriod(db, getActivityPeriodKey(activity.id))!,
    activity,
    type: getClassSaleType(ticket),
    paidCents: getPaidCents(ticket),
    refundedAt: ticket.refundedAt,
  }
}

/**
 * Returns what the user has paid for a ticket. A deposit has an order of its own, whose price has to be added. A
 * voucher doesn't: a ticket for which the user has exchanged a voucher has the same order as the voucher.
 */
function getPaidCents({ order, redeemedTicket }: ClassTicket): number {
  const depositCents = redeemedTicket?.type === TICKET_TYPE.DEPOSIT ? redeemedTicket.order.price : 0
  return order.price + depositCents
}

function getClassSaleType({ exchangeOrder, type }: ClassTicket): CodeOf<typeof SALE_TYPE> {
  const hasExchangedVoucher = exchangeOrder !== undefined
  if (hasExchangedVoucher) return SALE_TYPE.EXCHANGE
  return type === TICKET_TYPE.RETRAIN ? SALE_TYPE.RETRAIN : SALE_TYPE.NEW
}

const toTrainingSale = (db: Database, ticket: TrainingTicket): Sale => ({
  ...toCommonFields(db, ticket),
  key: ticket.ticketNo,
  period: findPeriod(db, getTrainingPeriodKey(ticket.order.productId))!,
  type: SALE_TYPE.NEW,
  paidCents: ticket.price,
  refundedAt: ticket.refund?.refundedAt,
})

const toCommonFields = (db: Database, ticket: ClassTicket | TrainingTicket) => ({
  buyerName: ticket.name,
  buyerPhone: ticket.phone,
  buyerAvatar: getPerson(db, ticket.order.userId).headImgUrl,
  paidAt: ticket.order.paidAt!,
  assistantId: ticket.assistantId,
  hasSignedIn: ticket.signedInAt !== undefined,
})
