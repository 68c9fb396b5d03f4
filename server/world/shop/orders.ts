import { ORDER_STATE } from '../../../src/apis/records/shop'
import { refuse, type Call } from '../../core/family'
import { sumOf } from '../../core/rows'
import { DAY, MINUTE } from '../../core/time'
import { slice, type World } from '../../core/world'
import { orderNumber, orders, seedsOrders, whenClosed, whenPaid, type Order, type Ware } from '../payment/orders'
import { addresses, freightOf, type Address } from './addresses'
import { goodsOf, skuOf, type Sku } from './goods'

/** Orders of goods. They stand in the book of all orders; what only the shop knows of one is its `more`. */

const GOODS_ORDER = 'goods'
export const TIME_TO_PAY = 15 * MINUTE

export interface Line {
  sku: Sku
  count: number
}
type Parcel = {
  /** As they stood when they were bought. */
  lines: Line[]
  freight: number
  /** Virtual goods have none. */
  address?: Address
  /** The live room's `traceId`, for an order from there. */
  trace?: string
  waybills?: string[]
  received?: boolean
  cancelled?: boolean
  deleted?: boolean
}
export type GoodsOrder = Order & { more: Parcel }
const isGoodsOrder = (order: Order): order is GoodsOrder => order.kind === GOODS_ORDER

export const totalOf = (lines: Line[]) => sumOf(lines, ({ sku, count }) => sku.price * count)
export const goodsIn = (world: World, lines: Line[]) => lines.map(({ sku }) => goodsOf(world, sku.goodsId))

export function wareOf(world: World, lines: Line[], address: Address | undefined): Ware & { more: Parcel } {
  const goods = goodsIn(world, lines)
  const freight = freightOf(goods, address)
  return {
    kind: GOODS_ORDER,
    subject: goods[0].id,
    title: goods[0].name + (lines.length > 1 ? ` 等${lines.length}件` : ''),
    picture: lines[0].sku.picture,
    price: totalOf(lines) + freight,
    more: structuredClone({ lines, freight, address }),
  }
}

whenClosed(GOODS_ORDER, ({ world, order }) => {
  if (isGoodsOrder(order)) for (const { sku, count } of order.more.lines) skuOf(world, sku.id).stock += count
})
// What needs no delivery has arrived once it is paid.
whenPaid(GOODS_ORDER, ({ order }) => {
  if (isGoodsOrder(order) && !order.more.address) order.more.received = true
})

export function stateOf({ state, more }: GoodsOrder) {
  if (state === 'unpaid') return ORDER_STATE.UNPAID
  if (state === 'closed') return more.cancelled ? ORDER_STATE.CANCELLED : ORDER_STATE.CLOSED
  if (more.received) return ORDER_STATE.RECEIVED
  return more.waybills ? ORDER_STATE.SENT : ORDER_STATE.PAID
}

/** The first member's, one in each state; the last digit of an id is its state. */
const SEEDS: Array<[id: number, ago: number, skuIds: number[], beans: number, Order['state'], Partial<Parcel>?]> = [
  [7006, 20 * DAY, [1141], 0, 'closed'],
  [7005, 12 * DAY, [1121, 1061], 2490, 'paid', { waybills: ['YD4410023876'], received: true }],
  [7001, 6 * DAY, [1151], 1000, 'closed', { cancelled: true }],
  [7004, 3 * DAY, [1041, 1131], 2000, 'paid', { waybills: ['YD4410058213', 'YD4410058214'] }],
  [7003, DAY, [1161], 0, 'paid', { trace: 'live-7003' }],
  [7002, MINUTE, [1031], 500, 'unpaid'],
]
const WECHAT = 1

const seedOrders = slice((world) => {
  const [home] = addresses(world)
  for (const [id, ago, skuIds, beans, state, more] of SEEDS) {
    const lines = skuIds.map((skuId) => ({ sku: skuOf(world, skuId), count: 1 }))
    const ware = wareOf(world, lines, home)
    const created = world.now() - ago
    orders(world).push({
      ...ware,
      ...(state === 'paid' && { paid: created + MINUTE, method: ware.price > beans ? WECHAT : undefined }),
      id,
      no: orderNumber(created, `00${id}`),
      userId: 1001,
      beans,
      state,
      created,
      closes: created + TIME_TO_PAY,
      more: { ...ware.more, ...more },
    })
  }
})
seedsOrders(seedOrders)

/** All of them, the newest first. The seeded ones enter the book at the first look. */
export function goodsOrders(world: World): GoodsOrder[] {
  seedOrders(world)
  return orders(world)
    .filter(isGoodsOrder)
    .sort((a, b) => b.created - a.created || b.id - a.id)
}

export const goodsOrdersOf = (world: World, userId: number) =>
  goodsOrders(world).filter((one) => one.userId === userId && !one.more.deleted)

export const myGoodsOrder = ({ world, me, fields }: Call) =>
  goodsOrdersOf(world, me().userId).find(({ id }) => id === Number(fields.orderId)) ?? refuse(1, '订单不存在')

const OPEN: number[] = [ORDER_STATE.UNPAID, ORDER_STATE.PAID, ORDER_STATE.SENT]
/** Whether an order of the member is still to be paid, sent or received. */
export const hasOpenGoodsOrders = (world: World, userId: number) =>
  goodsOrdersOf(world, userId).some((one) => OPEN.includes(stateOf(one)))

/** What the warehouse does. */
export function shipOrder(world: World, orderId: number, waybills = [`YD${world.id()}`]) {
  const order = goodsOrders(world).find(({ id }) => id === orderId)
  if (!order || stateOf(order) !== ORDER_STATE.PAID) throw new Error(`Order ${orderId} doesn't wait to be sent.`)
  order.more.waybills = waybills
}
