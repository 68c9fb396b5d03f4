import { REFUND_STATUS } from '../../src/apis/records/electronicTickets'
import { defineTable, type Database } from '../core/database'
import { rejectRequest } from '../core/endpoints'
import { DAY, HOUR, startOfDay } from '../core/time'
import { getUsers } from '../core/users'
import {
  isExpired,
  closeExpiredOrders,
  registerTableWithOrders,
  type NewOrder,
  type Order,
} from '../database/payment/orders'
import { createSeedOrder } from '../database/payment/seedOrders'
import { DEFAULT_ASSISTANT_ID } from '../database/training/assistants'
import { findIdentity, type Identity } from '../database/training/identities'

/** An event at which people repeat a training (复训). Its tickets are called electronic tickets. */
export interface Retraining {
  id: number
  title: string
  pictureName: string
  address: string
  startsAt: number
  /** In cents. */
  price: number
  /** How many tickets there are in total. */
  capacity: number
  /** The buyer has to choose an assistant. Otherwise it is the one through whose link they came. */
  asksAssistant: boolean
}

export interface ElectronicTicket extends Identity {
  id: number
  /** Has the kind `electronicTicket`, and the id of the retraining as its `productId`. */
  order: Order
  phone: string
  city: string
  assistantId?: number
  /** One of `REFUND_STATUS`. Staff set it when they answer an application. */
  refundStatus: number
  /** Why the user applies for a refund. */
  reason?: string
}

/**
 * The ids of the retrainings that the mock server starts with, named after what they show to the first user.
 *
 * `BOUGHT` is also the id of a camp with lodging. Holders of the electronic ticket can order that lodging as well.
 */
export const RETRAINING_ID = {
  ON_SALE: 201,
  WITHOUT_ASSISTANT: 202,
  BOUGHT: 82,
  UNPAID: 203,
  REFUND_APPLIED: 204,
  REFUNDED: 205,
  REFUND_REFUSED: 206,
  SIGNED_IN: 207,
  SOLD_OUT: 208,
  PAST: 209,
} as const

interface Seed {
  id: number
  title: string
  pictureName: string
  startsInDays: number
}

const SEEDS: Seed[] = [
  { id: RETRAINING_ID.ON_SALE, title: '亲子沟通复训', pictureName: 'talk-1', startsInDays: 15 },
  { id: RETRAINING_ID.WITHOUT_ASSISTANT, title: '家庭营养复训', pictureName: 'food-2', startsInDays: 22 },
  { id: RETRAINING_ID.BOUGHT, title: '儿童睡眠调理实训营复训', pictureName: 'sleep-2', startsInDays: 12 },
  { id: RETRAINING_ID.UNPAID, title: '情绪疏导复训', pictureName: 'emotion-2', startsInDays: 18 },
  { id: RETRAINING_ID.REFUND_APPLIED, title: '护眼与体态复训', pictureName: 'eyes-1', startsInDays: 10 },
  { id: RETRAINING_ID.REFUNDED, title: '亲子阅读复训', pictureName: 'reading-1', startsInDays: 8 },
  { id: RETRAINING_ID.REFUND_REFUSED, title: '家庭运动复训', pictureName: 'sport-2', startsInDays: 2 },
  { id: RETRAINING_ID.SIGNED_IN, title: '习惯养成复训', pictureName: 'habit-1', startsInDays: -1 },
  { id: RETRAINING_ID.SOLD_OUT, title: '爸爸成长复训', pictureName: 'father-2', startsInDays: 25 },
  { id: RETRAINING_ID.PAST, title: '入园适应复训', pictureName: 'school-1', startsInDays: -30 },
]

/** The tickets that the first user has bought, by the id of the retraining. */
const REFUND_STATUS_OF_BOUGHT_TICKETS: Array<[retrainingId: number, refundStatus: number]> = [
  [RETRAINING_ID.BOUGHT, REFUND_STATUS.NONE],
  [RETRAINING_ID.REFUND_APPLIED, REFUND_STATUS.APPLIED],
  [RETRAINING_ID.REFUNDED, REFUND_STATUS.REFUNDED],
  [RETRAINING_ID.REFUND_REFUSED, REFUND_STATUS.REFUSED],
  [RETRAINING_ID.SIGNED_IN, REFUND_STATUS.SIGNED_IN],
]
const PAID_DAYS_AGO = 6

/** Retrainings with an odd id differ from those with an even id in their place and price. */
export const getRetrainings = defineTable((db): Retraining[] =>
  SEEDS.map(({ id, title, pictureName, startsInDays }) => ({
    id,
    title,
    pictureName,
    address: id % 2 ? '杭州 湖畔研修中心' : '成都 锦江书院',
    startsAt: startOfDay(db.now()) + startsInDays * DAY + 9 * HOUR,
    price: id % 2 ? 38_000 : 30_000,
    capacity: id === RETRAINING_ID.SOLD_OUT ? 0 : 30,
    asksAssistant: id !== RETRAINING_ID.WITHOUT_ASSISTANT,
  })),
)

/** Rejects the request if there is no such retraining. */
export const getRetraining = (db: Database, id: number | string | undefined) =>
  getRetrainings(db).find((retraining) => retraining.id === Number(id)) ?? rejectRequest('门票不存在或已下架')

export const toNewOrder = ({ id, title, price }: Retraining): NewOrder => ({
  kind: 'electronicTicket',
  productId: id,
  title,
  price,
})

const getStoredTickets = defineTable((db): ElectronicTicket[] => [
  createSeedTicket(db, RETRAINING_ID.UNPAID),
  ...REFUND_STATUS_OF_BOUGHT_TICKETS.map(([retrainingId, refundStatus]) => ({
    ...createSeedTicket(db, retrainingId, PAID_DAYS_AGO),
    refundStatus,
  })),
])
registerTableWithOrders(getStoredTickets)

/** Creates a ticket of the first user. If `daysAgo` is missing, the order is unpaid. */
function createSeedTicket(db: Database, retrainingId: number, daysAgo?: number): ElectronicTicket {
  const [{ userId, telephone }] = getUsers(db).all
  const id = 83_000 + retrainingId
  return {
    ...findIdentity(db, userId)!,
    id,
    order: createSeedOrder(db, { id, userId, ...toNewOrder(getRetraining(db, retrainingId)) }, daysAgo),
    phone: telephone,
    city: '杭州',
    assistantId: DEFAULT_ASSISTANT_ID,
    refundStatus: REFUND_STATUS.NONE,
  }
}

export function getElectronicTickets(db: Database): ElectronicTicket[] {
  const tickets = getStoredTickets(db)
  closeExpiredOrders(db)
  return tickets
}

export const findTicket = (db: Database, userId: number | undefined, retrainingId: number, state: Order['state']) =>
  getElectronicTickets(db).find(
    ({ order }) => order.userId === userId && order.productId === retrainingId && order.state === state,
  )

/** The tickets that count against the capacity. An unpaid order reserves its ticket until it expires. */
export const getActiveTickets = (db: Database, retrainingId: number) =>
  getElectronicTickets(db).filter(({ order, refundStatus }) => {
    const isOrderOpen = order.state !== 'closed' && !isExpired(db, order)
    return order.productId === retrainingId && isOrderOpen && refundStatus !== REFUND_STATUS.REFUNDED
  })

/** The ticket that the user has paid for, unless it was refunded. */
export const findValidTicket = (db: Database, userId: number, retrainingId: number) =>
  getActiveTickets(db, retrainingId).find(({ order }) => order.userId === userId && order.state === 'paid')
