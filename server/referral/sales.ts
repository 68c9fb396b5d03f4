import { SALE_KIND } from '../../src/apis/records/referral'
import { holds } from '../account/standing'
import { personOf, phoneOf } from '../circle/people'
import type { World } from '../core/world'
import { everyOrder, toPay, type Order } from '../payment/orders'
import { runOf, type Run } from '../practice/runs'
import { assistantOf, HOUSE_ASSISTANT } from '../training/assistants'
import { tickets } from '../training/tickets'
import './classSeeds'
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

/** The newest first. */
export function classSales(world: World): Sale[] {
  const places = everyOrder(world).filter(
    ({ kind, state, more }) => kind === 'practicalClass' && state === 'paid' && more.runId,
  )
  const runIn = (order: Order) => runOf(world, Number(order.more.runId))!
  const isRepeat = (order: Order) =>
    places.some(
      (one) =>
        one.userId === order.userId && one.paid! < order.paid! && runIn(one).strategyId === runIn(order).strategyId,
    )
  return places
    .map((order): Sale => {
      const { more, userId } = order
      const run = runIn(order)
      const { nickName, headImgUrl } = personOf(world, userId)
      return {
        key: order.no,
        period: periodOf(world, classKey(run.id))!,
        run,
        name: nickName,
        phone: phoneOf(world, userId),
        face: headImgUrl,
        kind: Number(more.saleKind) || (isRepeat(order) ? SALE_KIND.REPEAT : SALE_KIND.NEW),
        paid: toPay(order),
        time: order.paid!,
        assistantId: assistantOf(Number(more.assistantId ?? order.promoteId))?.id ?? HOUSE_ASSISTANT,
        signedIn: Boolean(more.signedIn),
        refunded: Number(more.refunded) || undefined,
      }
    })
    .sort((a, b) => b.time - a.time)
}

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
