import { ORDER_STATE } from '../../../src/apis/records/shop'
import { PAY_METHOD } from '../../../src/services/payCodes'
import { defineTable, type Database } from '../../core/database'
import { rejectRequest, type Call } from '../../core/endpoints'
import { DAY, MINUTE } from '../../core/time'
import { getSeedUser } from '../../core/users'
import { addSeedOrder, createOrderNo, getOrders, registerTableWithOrders, type Order } from '../payment/orders'
import { getAllAddresses } from './addresses'
import { getSku } from './goods'
import { createGoodsOrder, getOrderState, isGoodsOrder, type GoodsOrder } from './goodsOrder'

/** The shop's orders: those that users have placed, and those in the seed data. */

export const TIME_TO_PAY_MS = 15 * MINUTE

interface GoodsOrderSeed {
  id: number
  ageMs: number
  skuIds: number[]
  /** In cents. */
  beans: number
  state: Order['state']
  details?: Partial<GoodsOrder['details']>
}

/**
 * The orders of the first user: one in each state. The last digit of an id is the number of its state in `ORDER_STATE`.
 */
const SEEDS: GoodsOrderSeed[] = [
  { id: 7006, ageMs: 20 * DAY, skuIds: [1141], beans: 0, state: 'closed' },
  {
    id: 7005,
    ageMs: 12 * DAY,
    skuIds: [1121, 1061],
    beans: 2490,
    state: 'paid',
    details: { trackingNumbers: ['YD4410023876'], isReceived: true },
  },
  { id: 7001, ageMs: 6 * DAY, skuIds: [1151], beans: 1000, state: 'closed', details: { isCanceled: true } },
  {
    id: 7004,
    ageMs: 3 * DAY,
    skuIds: [1041, 1131],
    beans: 2000,
    state: 'paid',
    details: { trackingNumbers: ['YD4410058213', 'YD4410058214'] },
  },
  { id: 7003, ageMs: DAY, skuIds: [1161], beans: 0, state: 'paid', details: { liveTraceId: 'live-7003' } },
  { id: 7002, ageMs: MINUTE, skuIds: [1031], beans: 500, state: 'unpaid' },
]

registerTableWithOrders(
  defineTable((db) => {
    for (const seed of SEEDS) addSeedOrder(db, createSeedOrder(db, seed))
  }),
)

function createSeedOrder(db: Database, { id, ageMs, skuIds, beans, state, details }: GoodsOrderSeed): Order {
  const [homeAddress] = getAllAddresses(db)
  const lines = skuIds.map((skuId) => ({ sku: getSku(db, skuId), quantity: 1 }))
  const newOrder = createGoodsOrder(db, lines, homeAddress)
  const createdAt = db.now() - ageMs
  const isPaid = state === 'paid'
  const isPaidWithBeansOnly = beans === newOrder.price
  return {
    ...newOrder,
    id,
    orderNo: createOrderNo(createdAt, `00${id}`),
    userId: getSeedUser(db, 'main').userId,
    beans,
    state,
    createdAt,
    expiresAt: createdAt + TIME_TO_PAY_MS,
    paidAt: isPaid ? createdAt + MINUTE : undefined,
    method: isPaid && !isPaidWithBeansOnly ? PAY_METHOD.WECHAT : undefined,
    details: { ...newOrder.details, ...details },
  }
}

/** Returns the orders of all users, the newest first. */
export function getAllGoodsOrders(db: Database): GoodsOrder[] {
  return getOrders(db)
    .filter(isGoodsOrder)
    .sort((a, b) => b.createdAt - a.createdAt || b.id - a.id)
}

/** Returns the orders in a user's list, the newest first. */
export const getGoodsOrders = (db: Database, userId: number) =>
  getAllGoodsOrders(db).filter((order) => order.userId === userId && !order.details.isDeleted)

/** Returns the user's order whose `orderId` the app has sent. Rejects the call if there is none. */
export const getOwnGoodsOrder = ({ db, requireUser, fields }: Call) =>
  getGoodsOrders(db, requireUser().userId).find(({ id }) => id === Number(fields.orderId)) ??
  rejectRequest('订单不存在')

const UNFINISHED_STATES: number[] = [ORDER_STATE.UNPAID, ORDER_STATE.PAID, ORDER_STATE.SHIPPED]

/** Whether the user still has to pay for an order, or to receive its goods. */
export const hasUnfinishedGoodsOrders = (db: Database, userId: number) =>
  getGoodsOrders(db, userId).some((order) => UNFINISHED_STATES.includes(getOrderState(order)))

/** For tests: the shop sends the goods of an order. */
export function shipOrder(db: Database, orderId: number, trackingNumbers = [`YD${db.createId()}`]) {
  const order = getAllGoodsOrders(db).find(({ id }) => id === orderId)
  if (!order || getOrderState(order) !== ORDER_STATE.PAID) throw new Error(`Order ${orderId} isn't waiting to be sent.`)
  order.details.trackingNumbers = trackingNumbers
}
