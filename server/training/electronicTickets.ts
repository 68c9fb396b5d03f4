import { REFUND_STATUS } from '../../src/apis/records/training'
import { rejectRequest } from '../core/endpoints'
import { users } from '../core/users'
import { DAY, HOUR, startOfDay } from '../core/time'
import { defineTable, type Database } from '../core/database'
import { isExpired, orders, registerOrderSeeds, type Order } from '../database/payment/orders'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { findIdentity, type Identity } from '../database/training/identities'
import { createSeedOrder } from '../database/training/tickets'

/** An event that repeats a training. Its tickets are the electronic tickets. */
export interface Retraining {
  id: number
  title: string
  /** The name of its cover picture. */
  art: string
  address: string
  startsAt: number
  /** In cents. */
  price: number
  places: number
  /** The buyer has to choose an assistant. Otherwise it is the one through whose link they came. */
  asksAssistant: boolean
}

export interface ElectronicTicket extends Identity {
  id: number
  /** Has the kind `electronicTicket`, and the id of the retraining as its subject. */
  order: Order
  phone: string
  city: string
  assistantId?: number
  /** One of `REFUND_STATUS`. Staff set it when they answer an application. */
  refundStatus: number
  /** Why the user applies for a refund. */
  reason?: string
}

const { NONE, APPLIED, REFUNDED, REFUSED, SIGNED_IN } = REFUND_STATUS

/**
 * `ownTicket` is the refund status of the ticket that the first user has, or `unpaid` if that is only ordered. The id 82 also
 * belongs to a camp with lodging, which holders of the electronic ticket can book.
 */
type Seed = [id: number, title: string, art: string, startsInDays: number, ownTicket?: number | 'unpaid']

const SEEDS: Seed[] = [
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
const WITHOUT_ASSISTANT_ID = 202
const SOLD_OUT_ID = 208

export const retrainings = defineTable((db): Retraining[] =>
  SEEDS.map(([id, title, art, startsInDays]) => ({
    id,
    title,
    art,
    address: id % 2 ? '杭州 湖畔研修中心' : '成都 锦江书院',
    startsAt: startOfDay(db.now()) + startsInDays * DAY + 9 * HOUR,
    price: id % 2 ? 38_000 : 30_000,
    places: id === SOLD_OUT_ID ? 0 : 30,
    asksAssistant: id !== WITHOUT_ASSISTANT_ID,
  })),
)

export const findRetraining = (db: Database, id: number | string | undefined) =>
  retrainings(db).find((retraining) => retraining.id === Number(id)) ?? rejectRequest('门票不存在或已下架')

/** What `placeOrder` needs to know of a new order. */
export const toWare = ({ id, title, price }: Retraining) => ({ kind: 'electronicTicket', subject: id, title, price })

const storedTickets = defineTable((db): ElectronicTicket[] => {
  const [{ userId, telephone }] = users(db).all
  return SEEDS.flatMap(([retrainingId, , , , ownTicket]) => {
    if (ownTicket === undefined) return []
    const id = 83_000 + retrainingId
    const ware = { id, userId, ...toWare(findRetraining(db, retrainingId)) }
    const isPaid = ownTicket !== 'unpaid'
    return {
      ...findIdentity(db, userId)!,
      id,
      order: createSeedOrder(db, ware, isPaid ? 6 : undefined),
      phone: telephone,
      city: '杭州',
      assistantId: DEFAULT_ASSISTANT_ID,
      refundStatus: isPaid ? ownTicket : NONE,
    }
  })
})

export function electronicTickets(db: Database): ElectronicTicket[] {
  const tickets = storedTickets(db)
  orders(db) // Closes orders that have expired.
  return tickets
}
registerOrderSeeds(electronicTickets)

export const findTicket = (db: Database, userId: number | undefined, retrainingId: number, state: Order['state']) =>
  electronicTickets(db).find(
    ({ order }) => order.userId === userId && order.subject === retrainingId && order.state === state,
  )

/** The tickets that take up a place. */
export const getValidTickets = (db: Database, retrainingId: number) =>
  electronicTickets(db).filter(({ order, refundStatus }) => {
    const isOrderOpen = order.state !== 'closed' && !isExpired(db, order)
    return order.subject === retrainingId && isOrderOpen && refundStatus !== REFUNDED
  })

/** The ticket that the user has paid for, unless it was refunded. */
export const findValidTicket = (db: Database, userId: number, retrainingId: number) =>
  getValidTickets(db, retrainingId).find(({ order }) => order.userId === userId && order.state === 'paid')
