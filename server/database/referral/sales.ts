/**
 * Tickets to practical classes and trainings that assistants have sold, and the commissions for them. Sales aren't
 * stored: they are calculated from the tickets whenever an endpoint needs them.
 *
 * All managers in the app work for the same company. It receives commissions for the sales of its own assistants, and
 * smaller ones for the sales of other companies that it has recommended to the platform.
 */

import { PERFORMANCE_SALE_TYPE } from '../../../src/apis/records/performanceSheets'
import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { hasRole } from '../account/roles'
import { getPerson } from '../circle/people'
import { findActivity, type Activity } from '../practice/activities'
import { getPaidTickets, isActivityTicket, type ClassTicket } from '../tickets/classTickets'
import { DEFAULT_ASSISTANT_ID } from '../training/assistants'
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
  /** One of `PERFORMANCE_SALE_TYPE`. */
  type: number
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

// Companies and commissions

/** The company's bank accounts. Each receives the commissions for the sales of these assistants. */
export const COMPANY_ACCOUNTS = [
  { id: 1, name: '晨光文化', assistantIds: [1001, 1006] },
  { id: 2, name: '晨光咨询', assistantIds: [DEFAULT_ASSISTANT_ID] },
]

/**
 * The recommended companies. All assistants who aren't in `COMPANY_ACCOUNTS` work for one of them: those with ids up to
 * 9010 for the first, and all others for the second. `accountId` is the account on which the recommending company
 * receives its commission.
 */
const RECOMMENDED_COMPANIES = [
  { name: '青禾教育咨询有限公司', accountId: 1, maxAssistantId: 9010 },
  { name: '远帆文化传播有限公司', accountId: 2, maxAssistantId: Infinity },
]

const OWN_COMMISSION_RATE = 0.2
const RECOMMENDED_COMMISSION_RATE = 0.05
/** What a manager earns personally for the sales of recommended companies. */
const MANAGER_REWARD_RATE = 0.02

const findAccountOfAssistant = ({ assistantId }: Sale) =>
  COMPANY_ACCOUNTS.find(({ assistantIds }) => assistantIds.includes(assistantId))

/** Whether the company's own assistant has made the sale, and not the assistant of a recommended company. */
export const isOwnSale = (sale: Sale) => findAccountOfAssistant(sale) !== undefined

/** Returns the recommended company whose assistant has made the sale, or `undefined` for the company's own sales. */
export function findRecommendedCompany(sale: Sale) {
  if (isOwnSale(sale)) return undefined
  return RECOMMENDED_COMPANIES.find(({ maxAssistantId }) => sale.assistantId <= maxAssistantId)
}

/** Returns the id of the account on which the company receives its commission for a sale. */
export const getCommissionAccountId = (sale: Sale) =>
  findAccountOfAssistant(sale)?.id ?? findRecommendedCompany(sale)?.accountId

/** The company's commission for a sale. The assistant who has made the sale sees the same amount as their own. */
export function calculateCommissionCents(sale: Sale): number {
  const rate = isOwnSale(sale) ? OWN_COMMISSION_RATE : RECOMMENDED_COMMISSION_RATE
  return Math.round(sale.paidCents * rate)
}

/**
 * Returns what a manager has personally earned with the class sales of recommended companies. A manager earns the
 * reward when the class starts. There are no such rewards for trainings.
 */
export function getManagerRewards(db: Database, userId: number) {
  if (!hasRole(db, userId, 'manager')) return []
  return getClassSales(db).flatMap((sale) => {
    const { key, paidCents, period, refundedAt } = sale
    const company = findRecommendedCompany(sale)
    const hasStarted = period.startsAt <= db.now()
    if (!company || refundedAt || !hasStarted) return []
    const cents = Math.round(paidCents * MANAGER_REWARD_RATE)
    return [{ key, companyName: company.name, paidCents, cents, earnedAt: period.startsAt }]
  })
}

// Sales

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
  const { id, order, redeemedTicket, name, phone, assistantId, signedInAt, refundedAt } = ticket
  const activity = findActivity(db, ticket.activityId)!
  // A ticket for which the user has exchanged a voucher has the same order as the voucher, so the order contains all
  // that was paid. A deposit has an order of its own, whose price has to be added.
  const hasPaidDeposit = redeemedTicket && redeemedTicket.order !== order
  const depositCents = hasPaidDeposit ? redeemedTicket.order.price : 0
  return {
    key: `class ticket ${id}`,
    period: findPeriod(db, getActivityPeriodKey(activity.id))!,
    activity,
    buyerName: name,
    buyerPhone: phone,
    buyerAvatar: getPerson(db, order.userId).headImgUrl,
    type: getClassSaleType(ticket),
    paidCents: order.price + depositCents,
    paidAt: order.paidAt!,
    assistantId,
    hasSignedIn: signedInAt !== undefined,
    refundedAt,
  }
}

function getClassSaleType({ exchangeOrder, type }: ClassTicket): number {
  const hasExchangedVoucher = exchangeOrder !== undefined
  if (hasExchangedVoucher) return PERFORMANCE_SALE_TYPE.EXCHANGE
  return type === TICKET_TYPE.RETRAIN ? PERFORMANCE_SALE_TYPE.RETRAIN : PERFORMANCE_SALE_TYPE.NEW
}

function toTrainingSale(db: Database, ticket: TrainingTicket): Sale {
  const { ticketNo, order, name, phone, price, assistantId, signedInAt, refund } = ticket
  return {
    key: ticketNo,
    period: findPeriod(db, getTrainingPeriodKey(order.productId))!,
    buyerName: name,
    buyerPhone: phone,
    buyerAvatar: getPerson(db, order.userId).headImgUrl,
    type: PERFORMANCE_SALE_TYPE.NEW,
    paidCents: price,
    paidAt: order.paidAt!,
    assistantId,
    hasSignedIn: signedInAt !== undefined,
    refundedAt: refund?.refundedAt,
  }
}
