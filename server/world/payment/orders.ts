import { refuse, type Call } from '../../core/family'
import { memberById } from '../../core/members'
import { slice, type World } from '../../core/world'

/**
 * The orders of all businesses. A family places its orders here and says what a paid one brings:
 *
 *     whenPaid('course', ({ world, order }) => { owned(world).add(order.subject) })
 *     const order = placeOrder(call, { kind: 'course', subject: 7, title, price: 9900, beans: 350 })
 *     return { orderId: order.id, orderNo: order.no }
 *
 * `buyWithCoins` takes the same, and answers an order that is paid.
 */
export interface Order {
  id: number
  no: string
  userId: number
  /** Which business it belongs to. */
  kind: string
  /** What was bought, by the business's own id. */
  subject: number
  title: string
  picture?: string
  /** In cents. Beans are counted the same way: 100 are worth one yuan. */
  price: number
  beans: number
  state: 'unpaid' | 'paid' | 'closed'
  created: number
  /** Until then it can be paid. */
  closes?: number
  paid?: number
  method?: number
  /** What the coin balance paid, in cents. Such an order has no `method`. */
  coins?: number
  /** The member through whose link the buyer came. */
  promoteId?: number
  /** What only its business knows of it. */
  more: Record<string, unknown>
}

const book = slice<Order[]>(() => [])
/** Nobody closes these but the buyer: they are named on, unpaid, when their time is over. */
const STAYING = ['training', 'electronicTicket', 'lodging', 'exam']
/** It can't be paid any more, and holds no place. */
export const isOverdue = (world: World, { state, closes }: Order) =>
  state === 'unpaid' && closes !== undefined && closes <= world.now()
/** No clock runs here: what is overdue closes when somebody looks. */
export function orders(world: World): Order[] {
  for (const order of book(world)) if (!STAYING.includes(order.kind) && isOverdue(world, order)) close(world, order)
  return book(world)
}

const seeders: Array<(world: World) => unknown> = []
/** A subject whose seeds hold orders names what books them, once. `everyOrder` then finds them without importing it. */
export const seedsOrders = (seeder: (world: World) => unknown) => void seeders.push(seeder)
/** For ledgers over all businesses: `orders` holds a subject's seeds only once that subject was asked for something. */
export function everyOrder(world: World): Order[] {
  for (const seed of seeders) seed(world)
  return orders(world)
}

export const toPay = ({ price, beans }: Order) => price - beans
export const yuan = (cents: number) => (cents / 100).toFixed(2)
/** An amount as it was sent, in cents. */
export const cents = (amount: string | undefined) => Math.round(Number(amount || 0) * 100)

/** The day, then what sets the order apart. */
export const orderNumber = (created: number, id: number | string) =>
  new Date(created).toISOString().slice(0, 10).replaceAll('-', '') + id

type Effect = (event: { world: World; order: Order }) => void
const effects = { paid: new Map<string, Effect[]>(), closed: new Map<string, Effect[]>() }
const when = (table: Map<string, Effect[]>) => (kind: string, run: Effect) => {
  table.set(kind, [...(table.get(kind) ?? []), run])
}
export const whenPaid = when(effects.paid)
export const whenClosed = when(effects.closed)

export type Ware = Pick<Order, 'kind' | 'subject' | 'title' | 'price'> &
  Partial<Pick<Order, 'beans' | 'closes' | 'picture' | 'promoteId' | 'more'>>

/** The promoter that a call names; an empty field and 0 name nobody. */
export const promoterOf = ({ fields }: Call) => (Number(fields.promoteId) > 0 ? Number(fields.promoteId) : undefined)

/** Takes the beans at once and gives them back if the order is closed. What costs nothing is paid at once. */
export function placeOrder(call: Call, what: Ware): Order {
  const { world, me } = call
  const member = me()
  const { beans = 0 } = what
  if (!(beans >= 0 && beans <= what.price)) refuse(1, '健康豆抵扣金额有误')
  if (beans > member.beans) refuse(1, '健康豆余额不足')
  member.beans -= beans
  const id = world.id()
  const created = world.now()
  const order: Order = {
    more: {},
    promoteId: promoterOf(call),
    ...what,
    id,
    beans,
    no: orderNumber(created, id),
    userId: member.userId,
    state: 'unpaid',
    created,
  }
  orders(world).push(order)
  if (toPay(order) === 0) payOrder(world, order)
  return order
}

export function payOrder(world: World, order: Order, method?: number) {
  if (order.state === 'paid') return
  if (order.state === 'closed') refuse(1, '订单已关闭')
  Object.assign(order, { state: 'paid', paid: world.now(), method })
  for (const run of effects.paid.get(order.kind) ?? []) run({ world, order })
}

const TOO_FEW_COINS = 2

export function needCoins({ me }: Call, { price, beans = 0 }: Ware) {
  if (me().coins < price - beans) refuse(TOO_FEW_COINS, 'Lumiq币余额不足')
}

export function buyWithCoins(call: Call, what: Ware): Order {
  needCoins(call, what)
  const order = placeOrder(call, what)
  order.coins = toPay(order)
  call.me().coins -= order.coins
  payOrder(call.world, order)
  return order
}

function close(world: World, order: Order) {
  order.state = 'closed'
  memberById(world, order.userId)!.beans += order.beans
  for (const run of effects.closed.get(order.kind) ?? []) run({ world, order })
}

export function closeOrder({ world }: Call, order: Order) {
  if (order.state !== 'unpaid') refuse(1, '订单状态已变化，请刷新')
  close(world, order)
}

/** The caller's own order, by its number or its id. */
export function myOrder({ world, me }: Call, key: string | undefined): Order {
  const { userId } = me()
  return (
    orders(world).find((one) => one.userId === userId && (one.no === key || String(one.id) === key)) ??
    refuse(1, '订单不存在')
  )
}
