/** The shop orders with which each new database starts. */

import { PAY_METHOD } from '../../../src/services/payCodes'
import type { Database } from '../../core/database'
import { DAY, MINUTE } from '../../core/time'
import { getSeedUser } from '../../core/users'
import { createOrderNo, type Order } from '../payment/orders'
import { getUserAddresses } from './addresses'
import { getSku } from './products'
import { prepareGoodsOrder, TIME_TO_PAY_MS, type GoodsOrder } from './goodsOrder'

interface GoodsOrderSeed {
  id: number
  ageMs: number
  skuIds: number[]
  /** How much of the price was paid with health beans. In hundredths of a bean, which are worth as much as cents. */
  beanCents: number
  state: Order['state']
  details?: Partial<GoodsOrder['details']>
}

/**
 * The orders of the user `main`: one in each state. The last digit of an id is the number of its state in
 * `ORDER_STATE`.
 */
const SEEDS: GoodsOrderSeed[] = [
  // Expired: a kite.
  { id: 7006, ageMs: 20 * DAY, skuIds: [1141], beanCents: 0, state: 'closed' },
  // Received: a calendar and a height chart.
  {
    id: 7005,
    ageMs: 12 * DAY,
    skuIds: [1121, 1061],
    beanCents: 2490, // The whole price, so this has to change together with the prices of these products.
    state: 'paid',
    details: { trackingNumbers: ['YD4410023876'], isReceived: true },
  },
  // Canceled: a cup.
  { id: 7001, ageMs: 6 * DAY, skuIds: [1151], beanCents: 1000, state: 'closed', details: { isCanceled: true } },
  // Shipped in two parcels: picture books and crayons.
  {
    id: 7004,
    ageMs: 3 * DAY,
    skuIds: [1041, 1131],
    beanCents: 2000,
    state: 'paid',
    details: { trackingNumbers: ['YD4410058213', 'YD4410058214'] },
  },
  // Paid, but not shipped yet: a puzzle. The user came from a live room.
  { id: 7003, ageMs: DAY, skuIds: [1161], beanCents: 0, state: 'paid', details: { liveTraceId: 'live-7003' } },
  // Unpaid: a plate.
  { id: 7002, ageMs: MINUTE, skuIds: [1031], beanCents: 500, state: 'unpaid' },
]

export const createSeedOrders = (db: Database) => SEEDS.map((seed) => createSeedOrder(db, seed))

function createSeedOrder(db: Database, { id, ageMs, skuIds, beanCents, state, details }: GoodsOrderSeed): Order {
  const { userId } = getSeedUser(db, 'main')
  const [defaultAddress] = getUserAddresses(db, userId)
  const lines = skuIds.map((skuId) => ({ sku: getSku(db, skuId), quantity: 1 }))
  const newOrder = prepareGoodsOrder(db, lines, defaultAddress)
  const createdAt = db.now() - ageMs
  const isPaid = state === 'paid'
  const isPaidWithBeansOnly = beanCents === newOrder.price
  return {
    ...newOrder,
    id,
    orderNo: createOrderNo(createdAt, `00${id}`), // The number ends with six digits, like those of new orders.
    userId,
    beans: beanCents,
    state,
    createdAt,
    expiresAt: createdAt + TIME_TO_PAY_MS,
    paidAt: isPaid ? createdAt + MINUTE : undefined,
    method: isPaid && !isPaidWithBeansOnly ? PAY_METHOD.WECHAT : undefined,
    details: { ...newOrder.details, ...details },
  }
}
