import { ORDER_STATE } from '../../../src/apis/records/shop'
import { rejectRequest, type Call } from '../../core/endpoints'
import { sumBy } from '../../core/lists'
import { DAY, MINUTE } from '../../core/time'
import { defineTable, type Database } from '../../core/database'
import {
  createOrderNo,
  orders,
  registerOrderSeeds,
  onOrderClosed,
  onOrderPaid,
  type Order,
  type NewOrder,
} from '../payment/orders'
import { addresses, calculateFreight, type Address } from './addresses'
import { getGoods, getSku, type Sku } from './goods'

/** Orders of goods. They are stored with all other orders, and `details` contains what only the shop needs to know. */

const GOODS_ORDER = 'goods'
export const TIME_TO_PAY_MS = 15 * MINUTE

export interface OrderLine {
  sku: Sku
  count: number
}
type GoodsOrderDetails = {
  /** Copies, with the prices at the time of the order. */
  lines: OrderLine[]
  freight: number
  /** Missing for virtual goods. */
  address?: Address
  /** For an order from a live room: the room's `traceId`. */
  trace?: string
  /** Tracking numbers. Set when the goods were sent. */
  waybills?: string[]
  received?: boolean
  cancelled?: boolean
  deleted?: boolean
}
export type GoodsOrder = Order & { details: GoodsOrderDetails }
const isGoodsOrder = (order: Order): order is GoodsOrder => order.kind === GOODS_ORDER

export const getTotalPrice = (lines: OrderLine[]) => sumBy(lines, ({ sku, count }) => sku.price * count)
export const getGoodsOfLines = (db: Database, lines: OrderLine[]) => lines.map(({ sku }) => getGoods(db, sku.goodsId))

export function createGoodsOrder(
  db: Database,
  lines: OrderLine[],
  address: Address | undefined,
): NewOrder & { details: GoodsOrderDetails } {
  const goods = getGoodsOfLines(db, lines)
  const freight = calculateFreight(goods, address)
  return {
    kind: GOODS_ORDER,
    subject: goods[0].id,
    title: goods[0].name + (lines.length > 1 ? ` 等${lines.length}件` : ''),
    picture: lines[0].sku.picture,
    price: getTotalPrice(lines) + freight,
    details: structuredClone({ lines, freight, address }),
  }
}

// The goods can be sold again.
onOrderClosed(GOODS_ORDER, ({ db, order }) => {
  if (isGoodsOrder(order)) for (const { sku, count } of order.details.lines) getSku(db, sku.id).stock += count
})
// Virtual goods need no delivery, so they count as received.
onOrderPaid(GOODS_ORDER, ({ order }) => {
  if (isGoodsOrder(order) && !order.details.address) order.details.received = true
})

export function getOrderState({ state, details }: GoodsOrder) {
  if (state === 'unpaid') return ORDER_STATE.UNPAID
  if (state === 'closed') return details.cancelled ? ORDER_STATE.CANCELLED : ORDER_STATE.CLOSED
  if (details.received) return ORDER_STATE.RECEIVED
  return details.waybills ? ORDER_STATE.SENT : ORDER_STATE.PAID
}

/** Orders of the first user, one in each state. The last digit of the id is the `ORDER_STATE`. */
const SEEDS: Array<
  [id: number, ago: number, skuIds: number[], beans: number, Order['state'], Partial<GoodsOrderDetails>?]
> = [
  [7006, 20 * DAY, [1141], 0, 'closed'],
  [7005, 12 * DAY, [1121, 1061], 2490, 'paid', { waybills: ['YD4410023876'], received: true }],
  [7001, 6 * DAY, [1151], 1000, 'closed', { cancelled: true }],
  [7004, 3 * DAY, [1041, 1131], 2000, 'paid', { waybills: ['YD4410058213', 'YD4410058214'] }],
  [7003, DAY, [1161], 0, 'paid', { trace: 'live-7003' }],
  [7002, MINUTE, [1031], 500, 'unpaid'],
]
const WECHAT = 1

const seedOrders = defineTable((db) => {
  const [home] = addresses(db)
  for (const [id, ago, skuIds, beans, state, more] of SEEDS) {
    const lines = skuIds.map((skuId) => ({ sku: getSku(db, skuId), count: 1 }))
    const ware = createGoodsOrder(db, lines, home)
    const created = db.now() - ago
    orders(db).push({
      ...ware,
      ...(state === 'paid' && { paidAt: created + MINUTE, method: ware.price > beans ? WECHAT : undefined }),
      id,
      orderNo: createOrderNo(created, `00${id}`),
      userId: 1001,
      beans,
      state,
      createdAt: created,
      expiresAt: created + TIME_TO_PAY_MS,
      details: { ...ware.details, ...more },
    })
  }
})
registerOrderSeeds(seedOrders)

/** The newest order is the first. The first call adds the seed data. */
export function getAllGoodsOrders(db: Database): GoodsOrder[] {
  seedOrders(db)
  return orders(db)
    .filter(isGoodsOrder)
    .sort((a, b) => b.createdAt - a.createdAt || b.id - a.id)
}

export const getGoodsOrders = (db: Database, userId: number) =>
  getAllGoodsOrders(db).filter((one) => one.userId === userId && !one.details.deleted)

export const getOwnGoodsOrder = ({ db, requireUser, fields }: Call) =>
  getGoodsOrders(db, requireUser().userId).find(({ id }) => id === Number(fields.orderId)) ??
  rejectRequest('订单不存在')

const OPEN: number[] = [ORDER_STATE.UNPAID, ORDER_STATE.PAID, ORDER_STATE.SENT]
/** Whether the user has orders that aren't paid, sent or received yet. */
export const hasOpenGoodsOrders = (db: Database, userId: number) =>
  getGoodsOrders(db, userId).some((one) => OPEN.includes(getOrderState(one)))

/** For tests: the shop sends the goods. */
export function shipOrder(db: Database, orderId: number, waybills = [`YD${db.createId()}`]) {
  const order = getAllGoodsOrders(db).find(({ id }) => id === orderId)
  if (!order || getOrderState(order) !== ORDER_STATE.PAID) throw new Error(`Order ${orderId} doesn't wait to be sent.`)
  order.details.waybills = waybills
}
