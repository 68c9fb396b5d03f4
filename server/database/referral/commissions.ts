/**
 * Who earns a commission for a sale. All managers in the app work for the same company. It receives commissions for the
 * sales of its own assistants, and smaller ones for the sales of other companies that it has recommended to the
 * platform.
 */

import type { Database } from '../../core/database'
import { hasRole } from '../account/roles'
import { DEFAULT_ASSISTANT_ID } from '../training/assistants'
import { getClassSales, type Sale } from './sales'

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

/** Returns the account for a sale by one of the company's own assistants, and `undefined` for other sales. */
const findOwnAccount = ({ assistantId }: Sale) =>
  COMPANY_ACCOUNTS.find(({ assistantIds }) => assistantIds.includes(assistantId))

/** Whether the company's own assistant has made the sale, and not the assistant of a recommended company. */
export const isOwnSale = (sale: Sale) => findOwnAccount(sale) !== undefined

/** Returns the recommended company whose assistant has made the sale, or `undefined` for the company's own sales. */
export function findRecommendedCompany(sale: Sale) {
  if (isOwnSale(sale)) return undefined
  return RECOMMENDED_COMPANIES.find(({ maxAssistantId }) => sale.assistantId <= maxAssistantId)
}

/** Returns the id of the account on which the company receives its commission for a sale. */
export const getCommissionAccountId = (sale: Sale) =>
  findOwnAccount(sale)?.id ?? findRecommendedCompany(sale)?.accountId

/**
 * Returns the company's commission for a sale. In the app, the assistant who has made the sale sees this amount as
 * their own commission.
 */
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
  return getClassSales(db)
    .filter(({ period, refundedAt }) => period.startsAt <= db.now() && !refundedAt)
    .filter((sale) => !isOwnSale(sale))
    .map((sale) => ({
      key: sale.key,
      companyName: findRecommendedCompany(sale)!.name,
      paidCents: sale.paidCents,
      cents: Math.round(sale.paidCents * MANAGER_REWARD_RATE),
      earnedAt: sale.period.startsAt,
    }))
}
