import { SALE_KIND } from '../../../src/apis/records/referral'
import { TICKET_TYPE } from '../../../src/apis/records/tickets'
import { holds } from '../account/standing'
import { personOf } from '../circle/people'
import type { World } from '../../core/world'
import { runOf, type Run } from '../practice/runs'
import { classTickets, isPlace } from '../tickets/classTickets'
import type { ClassTicket } from '../tickets/ticket'
import { HOUSE_ASSISTANT } from '../training/assistants'
import { tickets } from '../training/tickets'
import { classKey, periodOf, trainingKey, type Period } from './periods'

/** A place in a class or at a training that an assistant has sold, read off its order. All amounts are cents. */
export interface Sale {
  key: string
  period: Period
  /** Only for classes. */
  run?: Run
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

/** The managers' company has two accounts, each for some of its assistants. */
export const ACCOUNTS = [
  { id: 1, name: '晨光文化', staff: [1001, 1006] },
  { id: 2, name: '晨光咨询', staff: [HOUSE_ASSISTANT] },
]
/** All other assistants work for the companies that it has recommended. */
const RECOMMENDED = [
  { name: '青禾教育咨询有限公司', accountId: 1, lastAssistant: 9010 },
  { name: '远帆文化传播有限公司', accountId: 2, lastAssistant: Infinity },
]
const RATE = { COMMISSION: 0.2, RECOMMENDATION: 0.05, MANAGER: 0.02 }

export const accountOf = ({ assistantId }: Sale) => ACCOUNTS.find(({ staff }) => staff.includes(assistantId))
export const recommendedOf = (sale: Sale) =>
  accountOf(sale) ? undefined : RECOMMENDED.find(({ lastAssistant }) => sale.assistantId <= lastAssistant)

/** What a sale brings the company: a commission on its own, a smaller one on those of the companies it recommended. */
export const commissionOn = (sale: Sale) =>
  Math.round(sale.paid * (accountOf(sale) ? RATE.COMMISSION : RATE.RECOMMENDATION))

function kindOf({ exchange, type }: ClassTicket) {
  if (exchange) return SALE_KIND.EXCHANGE
  return type === TICKET_TYPE.RETRAIN ? SALE_KIND.REPEAT : SALE_KIND.NEW
}

/** A deposit or a voucher counts once it has become a place, and a postponed place in its new run. The newest first. */
export const classSales = (world: World): Sale[] =>
  classTickets(world)
    .filter((ticket) => isPlace(ticket) && !ticket.postponed)
    .map((ticket): Sale => {
      const { id, order, redeems, runId, name, phone, assistantId, signedIn, refund } = ticket
      const deposit = redeems && redeems.order !== order ? redeems.order.price : 0
      return {
        key: `place ${id}`,
        period: periodOf(world, classKey(runId!))!,
        run: runOf(world, runId),
        name,
        phone,
        face: personOf(world, order.userId).headImgUrl,
        kind: kindOf(ticket),
        paid: order.price + deposit,
        time: order.paid!,
        assistantId,
        signedIn: Boolean(signedIn),
        refunded: refund?.time,
      }
    })
    .sort((a, b) => b.time - a.time)

/** One for each ticket; the newest first. */
export const ticketSales = (world: World): Sale[] =>
  tickets(world)
    .filter(({ order }) => order.state === 'paid')
    .map(({ no, order, name, phone, price, assistantId, signedIn, refund }) => ({
      key: no,
      period: periodOf(world, trainingKey(order.subject))!,
      name,
      phone,
      face: personOf(world, order.userId).headImgUrl,
      kind: SALE_KIND.NEW,
      paid: price,
      time: order.paid!,
      assistantId,
      signedIn: Boolean(signedIn),
      refunded: refund?.time,
    }))
    .sort((a, b) => b.time - a.time)

/** A manager's own share in the classes that recommended companies have sold, due when a class starts. */
export function companyRewardsOf(world: World, userId: number) {
  if (!holds(world, userId, 'manager')) return []
  return classSales(world).flatMap((sale) => {
    const { key, paid, period, refunded } = sale
    const company = recommendedOf(sale)?.name
    if (!company || refunded || period.starts > world.now()) return []
    return [{ key, company, paid, cents: Math.round(paid * RATE.MANAGER), time: period.starts }]
  })
}
