import { SALE_KIND } from '../../../src/apis/records/referral'
import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import { hasRole } from '../account/roles'
import { getPerson } from '../circle/people'
import type { Database } from '../../core/database'
import { findActivity, type Activity } from '../practice/activities'
import { classTickets, isForActivity, type ClassTicket } from '../tickets/classTickets'

import { DEFAULT_ASSISTANT_ID } from '../training/assistants'
import { tickets } from '../training/tickets'
import { classKey, findPeriod, trainingKey, type Period } from './periods'

/** A place in a class or training that an assistant has sold. Sales aren't stored, but derived from the orders. Amounts are in cents. */
export interface Sale {
  key: string
  period: Period
  /** Only for classes. */
  run?: Activity
  name: string
  phone: string
  face: string
  /** One of `SALE_KIND`. */
  kind: number
  paid: number
  time: number
  assistantId: number
  signedIn: boolean
  refunded?: number
}

/** The company of the managers has two accounts. Each is for some of its assistants. */
export const ACCOUNTS = [
  { id: 1, name: '晨光文化', staff: [1001, 1006] },
  { id: 2, name: '晨光咨询', staff: [DEFAULT_ASSISTANT_ID] },
]
/** All other assistants work for companies that this company has recommended. */
const RECOMMENDED = [
  { name: '青禾教育咨询有限公司', accountId: 1, lastAssistant: 9010 },
  { name: '远帆文化传播有限公司', accountId: 2, lastAssistant: Infinity },
]
const RATE = { COMMISSION: 0.2, RECOMMENDATION: 0.05, MANAGER: 0.02 }

export const findAccount = ({ assistantId }: Sale) => ACCOUNTS.find(({ staff }) => staff.includes(assistantId))
export const findRecommendedCompany = (sale: Sale) =>
  findAccount(sale) ? undefined : RECOMMENDED.find(({ lastAssistant }) => sale.assistantId <= lastAssistant)

/** The company's commission for a sale. It is lower for the sales of recommended companies. */
export const calculateCommission = (sale: Sale) =>
  Math.round(sale.paid * (findAccount(sale) ? RATE.COMMISSION : RATE.RECOMMENDATION))

function kindOf({ exchangeOrder, type }: ClassTicket) {
  if (exchangeOrder) return SALE_KIND.EXCHANGE
  return type === TICKET_TYPE.RETRAIN ? SALE_KIND.REPEAT : SALE_KIND.NEW
}

/**
 * The newest sale is the first. Deposits and vouchers count only after the user has exchanged them for a place. A postponed place
 * counts in its new run.
 */
export const getClassSales = (db: Database): Sale[] =>
  classTickets(db)
    .filter((ticket) => isForActivity(ticket) && !ticket.isPostponed)
    .map((ticket): Sale => {
      const { id, order, redeemedTicket, activityId: runId, name, phone, assistantId, signedInAt, refund } = ticket
      const deposit = redeemedTicket && redeemedTicket.order !== order ? redeemedTicket.order.price : 0
      return {
        key: `place ${id}`,
        period: findPeriod(db, classKey(runId!))!,
        run: findActivity(db, runId),
        name,
        phone,
        face: getPerson(db, order.userId).headImgUrl,
        kind: kindOf(ticket),
        paid: order.price + deposit,
        time: order.paidAt!,
        assistantId,
        signedIn: Boolean(signedInAt),
        refunded: refund?.refundedAt,
      }
    })
    .sort((a, b) => b.time - a.time)

/** The newest sale is the first. An order with two tickets counts as two sales. */
export const getTicketSales = (db: Database): Sale[] =>
  tickets(db)
    .filter(({ order }) => order.state === 'paid')
    .map(({ ticketNo, order, name, phone, price, assistantId, signedInAt, refund }) => ({
      key: ticketNo,
      period: findPeriod(db, trainingKey(order.subject))!,
      name,
      phone,
      face: getPerson(db, order.userId).headImgUrl,
      kind: SALE_KIND.NEW,
      paid: price,
      time: order.paidAt!,
      assistantId,
      signedIn: Boolean(signedInAt),
      refunded: refund?.refundedAt,
    }))
    .sort((a, b) => b.time - a.time)

/** The rewards of a manager for places that recommended companies have sold. They count from the start of the class. */
export function getCompanyRewards(db: Database, userId: number) {
  if (!hasRole(db, userId, 'manager')) return []
  return getClassSales(db).flatMap((sale) => {
    const { key, paid, period, refunded } = sale
    const company = findRecommendedCompany(sale)?.name
    if (!company || refunded || period.startsAt > db.now()) return []
    return [{ key, company, paid, cents: Math.round(paid * RATE.MANAGER), time: period.startsAt }]
  })
}
