import { PERFORMANCE_SALE_TYPE } from '../../../src/apis/records/performanceSheets'
import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import type { Database } from '../../core/database'
import { hasRole } from '../account/roles'
import { getPerson } from '../circle/people'
import { findActivity, type Activity } from '../practice/activities'
import { getClassTickets, isForActivity, type ClassTicket } from '../tickets/classTickets'
import { DEFAULT_ASSISTANT_ID } from '../training/assistants'
import { getTickets } from '../training/tickets'
import { findPeriod, getActivityPeriodKey, getTrainingPeriodKey, type Period } from './periods'

/**
 * Tickets to practical classes and trainings that assistants have sold, and the commissions for them. Sales aren't
 * stored. They are calculated from the tickets whenever somebody asks for them.
 */
export interface Sale {
  /** Identifies the sale among all sales. */
  key: string
  period: Period
  /** Missing for trainings. */
  activity?: Activity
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

/**
 * All managers work for the same company. It has two bank accounts, and each receives the commissions for the sales of
 * some assistants.
 */
export const COMPANY_ACCOUNTS = [
  { id: 1, name: '晨光文化', assistantIds: [1001, 1006] },
  { id: 2, name: '晨光咨询', assistantIds: [DEFAULT_ASSISTANT_ID] },
]

/**
 * All other assistants work for companies that this company has recommended. It receives a smaller commission for their
 * sales, on the account `accountId`. An assistant works for the first company whose `maxAssistantId` isn't below the
 * assistant's id.
 */
const RECOMMENDED_COMPANIES = [
  { name: '青禾教育咨询有限公司', accountId: 1, maxAssistantId: 9010 },
  { name: '远帆文化传播有限公司', accountId: 2, maxAssistantId: Infinity },
]

const OWN_SALE_RATE = 0.2
const RECOMMENDED_SALE_RATE = 0.05
/** What a manager earns personally for the sales of recommended companies. */
const MANAGER_RATE = 0.02

/** Returns the account for a sale of the company's own assistants. There is none for sales of recommended companies. */
export const findOwnAccount = ({ assistantId }: Sale) =>
  COMPANY_ACCOUNTS.find(({ assistantIds }) => assistantIds.includes(assistantId))

/** Returns the recommended company whose assistant has made the sale, or nothing for the company's own sales. */
export function findRecommendedCompany(sale: Sale) {
  if (findOwnAccount(sale)) return undefined
  return RECOMMENDED_COMPANIES.find(({ maxAssistantId }) => sale.assistantId <= maxAssistantId)
}

/** Returns the id of the account on which the company receives its commission for a sale. */
export const getCommissionAccountId = (sale: Sale) =>
  findOwnAccount(sale)?.id ?? findRecommendedCompany(sale)?.accountId

/** The company's commission for a sale. */
export function calculateCommissionCents(sale: Sale): number {
  const rate = findOwnAccount(sale) ? OWN_SALE_RATE : RECOMMENDED_SALE_RATE
  return Math.round(sale.paidCents * rate)
}

/**
 * Returns the sales of practical classes, the newest first. Deposits and vouchers count only after the user has
 * exchanged them for a ticket to an activity. A postponed ticket counts in the activity that the user attends instead.
 */
export const getClassSales = (db: Database): Sale[] =>
  getClassTickets(db)
    .filter((ticket) => isForActivity(ticket) && !ticket.isPostponed)
    .map((ticket) => toClassSale(db, ticket))
    .sort((a, b) => b.paidAt - a.paidAt)

function toClassSale(db: Database, ticket: ClassTicket): Sale {
  const { id, order, redeemedTicket, name, phone, assistantId, signedInAt, refund } = ticket
  const activity = findActivity(db, ticket.activityId)!
  // A ticket for which the user has exchanged a voucher has the same order as the voucher. Only a deposit was paid
  // separately.
  const hasPaidDeposit = redeemedTicket && redeemedTicket.order !== order
  const depositCents = hasPaidDeposit ? redeemedTicket.order.price : 0
  return {
    key: `class ticket ${id}`,
    period: findPeriod(db, getActivityPeriodKey(activity.id))!,
    activity,
    buyerName: name,
    buyerPhone: phone,
    buyerAvatar: getPerson(db, order.userId).headImgUrl,
    type: getSaleType(ticket),
    paidCents: order.price + depositCents,
    paidAt: order.paidAt!,
    assistantId,
    hasSignedIn: signedInAt !== undefined,
    refundedAt: refund?.refundedAt,
  }
}

function getSaleType({ exchangeOrder, type }: ClassTicket): number {
  if (exchangeOrder) return PERFORMANCE_SALE_TYPE.EXCHANGE
  return type === TICKET_TYPE.RETRAIN ? PERFORMANCE_SALE_TYPE.RETRAIN : PERFORMANCE_SALE_TYPE.NEW
}

/** Returns the sales of trainings, the newest first. An order with two tickets counts as two sales. */
export const getTrainingSales = (db: Database): Sale[] =>
  getTickets(db)
    .filter(({ order }) => order.state === 'paid')
    .map(({ ticketNo, order, name, phone, price, assistantId, signedInAt, refund }) => ({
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
    }))
    .sort((a, b) => b.paidAt - a.paidAt)

/**
 * Returns what a manager has earned with the sales of recommended companies. A reward counts from the start of the
 * class on.
 */
export function getCompanyRewards(db: Database, userId: number) {
  if (!hasRole(db, userId, 'manager')) return []
  return getClassSales(db).flatMap((sale) => {
    const { key, paidCents, period, refundedAt } = sale
    const companyName = findRecommendedCompany(sale)?.name
    const hasStarted = period.startsAt <= db.now()
    if (!companyName || refundedAt || !hasStarted) return []
    return [{ key, companyName, paidCents, cents: Math.round(paidCents * MANAGER_RATE), earnedAt: period.startsAt }]
  })
}
