import { REFUND_STATUS } from '../../src/apis/records/training'
import { refuse } from '../core/family'
import { members } from '../core/members'
import { DAY, HOUR, midnightBefore } from '../core/time'
import { slice, type World } from '../core/world'
import { isOverdue, orders, seedsOrders, type Order } from '../world/payment/orders'
import { HOUSE_ASSISTANT } from '../world/training/assistants'
import { identityOf, type Identity } from '../world/training/identities'
import { seedOrder } from '../world/training/tickets'

/** A retraining that electronic tickets are sold for. */
export interface Retraining {
  id: number
  title: string
  art: string
  address: string
  starts: number
  price: number
  places: number
  /** The buyer chooses an assistant; otherwise it is the one whose link they came by. */
  asksAssistant: boolean
}

/** An electronic ticket. Its order has the kind 'electronicTicket', and the retraining as its subject. */
export interface Pass extends Identity {
  id: number
  order: Order
  phone: string
  city: string
  assistantId?: number
  /** See `REFUND_STATUS`; staff answer an application by setting it. */
  refundStatus: number
  reason?: string
}

const { NONE, APPLIED, REFUNDED, REFUSED, SIGNED_IN } = REFUND_STATUS

/** `own` is the refund state of the first member's ticket, or their open order. 82 is also a camp with lodging. */
const SEEDS: Array<[id: number, title: string, art: string, inDays: number, own?: number | 'unpaid']> = [
  [201, '亲子沟通复训', 'talk-1', 15],
  [202, '家庭营养复训', 'food-2', 22],
  [82, '儿童睡眠调理实训营复训', 'sleep-2', 12, NONE],
  [203, '情绪疏导复训', 'emotion-2', 18, 'unpaid'],
  [204, '护眼与体态复训', 'eyes-1', 10, APPLIED],
  [205, '亲子阅读复训', 'reading-1', 8, REFUNDED],
  [206, '家庭运动复训', 'sport-2', 2, REFUSED],
  [207, '习惯养成复训', 'habit-1', -1, SIGNED_IN],
  [208, '爸爸成长复训', 'father-2', 25],
  [209, '入园适应复训', 'school-1', -30],
]
const WITHOUT_ASSISTANT = 202
const SOLD_OUT = 208

export const retrainings = slice((world): Retraining[] =>
  SEEDS.map(([id, title, art, inDays]) => ({
    id,
    title,
    art,
    address: id % 2 ? '杭州 湖畔研修中心' : '成都 锦江书院',
    starts: midnightBefore(world.now()) + inDays * DAY + 9 * HOUR,
    price: id % 2 ? 38_000 : 30_000,
    places: id === SOLD_OUT ? 0 : 30,
    asksAssistant: id !== WITHOUT_ASSISTANT,
  })),
)

export const retrainingOf = (world: World, id: number | string | undefined) =>
  retrainings(world).find((one) => one.id === Number(id)) ?? refuse(1, '门票不存在或已下架')

export const passWare = ({ id, title, price }: Retraining) => ({ kind: 'electronicTicket', subject: id, title, price })

const book = slice((world): Pass[] => {
  const [{ userId, telephone }] = members(world).all
  return SEEDS.flatMap(([subject, , , , own]) => {
    if (own === undefined) return []
    const id = 83_000 + subject
    const ware = { id, userId, ...passWare(retrainingOf(world, subject)) }
    return {
      ...identityOf(world, userId)!,
      id,
      order: seedOrder(world, ware, own === 'unpaid' ? undefined : 6),
      phone: telephone,
      city: '杭州',
      assistantId: HOUSE_ASSISTANT,
      refundStatus: own === 'unpaid' ? NONE : own,
    }
  })
})

export function passes(world: World): Pass[] {
  const all = book(world)
  orders(world) // closes what is overdue
  return all
}
seedsOrders(passes)

export const passOf = (world: World, userId: number | undefined, id: number, state: Order['state']) =>
  passes(world).find(({ order }) => order.userId === userId && order.subject === id && order.state === state)

/** Those that hold a place. */
export const passesFor = (world: World, id: number) =>
  passes(world).filter(
    ({ order, refundStatus }) =>
      order.subject === id && order.state !== 'closed' && !isOverdue(world, order) && refundStatus !== REFUNDED,
  )

export const heldPass = (world: World, userId: number, id: number) =>
  passesFor(world, id).find(({ order }) => order.userId === userId && order.state === 'paid')
