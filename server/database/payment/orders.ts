/**
 * The orders for everything that the mock server sells. Each part of the server, such as that for courses, creates its
 * orders with `placeOrder`, and uses `onOrderPaid` to give the user what they have bought:
 *
 *     onOrderPaid('course', ({ db, order }) => grantCourse(db, order.userId, order.productId))
 *     const order = placeOrder(call, { kind: 'course', productId: 7, title, price: 9900, beans: 350 })
 *     return { orderId: order.id, orderNo: order.orderNo }
 *
 * `buyWithCoins` in `coinOrders.ts` has the same parameters, and immediately pays the order from the coin balance.
 */

import type { PayMethod } from '../../../src/services/payCodes'
import { defineTable, type Database } from '../../core/database'
import { throwRejection, type Call } from '../../core/endpoints'
import { findUser } from '../../core/users'

/** The kinds of products. `vip` is the membership, and `mallGoods` are goods from the web shop. */
export type OrderKind =
  | 'course'
  | 'column'
  | 'vip'
  | 'team'
  | 'tip'
  | 'goods'
  | 'mallGoods'
  | 'liveHandout'
  | 'practicalClass'
  | 'training'
  | 'electronicTicket'
  | 'lodging'
  | 'exam'

export interface Order {
  id: number
  orderNo: string
  userId: number
  kind: OrderKind
  productId: number
  title: string
  picture?: string
  /** In cents. `beans` and `coins` are in hundredths, too: one bean or coin is worth one yuan. */
  price: number
  /** The part of the price that the user has paid with beans. */
  beans: number
  state: 'unpaid' | 'paid' | 'closed'
  createdAt: number
  /** After this time, the user can't start to pay. `KINDS_THAT_STAY_OPEN` says what becomes of the order. */
  expiresAt?: number
  paidAt?: number
  /** The payment method. Missing if coins or beans have paid the whole price. */
  method?: PayMethod
  /** The part of the price that the user has paid from the coin balance. */
  coins?: number
  /** The user through whose link the buyer has come to the product. */
  promoteId?: number
  /** Data that only some kinds of orders need. */
  details: Record<string, unknown>
}

export type NewOrder = Pick<Order, 'kind' | 'productId' | 'title' | 'price'> &
  Partial<Pick<Order, 'beans' | 'expiresAt' | 'picture' | 'promoteId' | 'details'>>

type OrderListener = (event: { db: Database; order: Order }) => void

/** Expired orders of these kinds stay unpaid until the user closes them. All others are closed automatically. */
const KINDS_THAT_STAY_OPEN: OrderKind[] = ['training', 'electronicTicket', 'lodging', 'exam']

const getStoredOrders = defineTable<Order[]>(() => [])
const paidListeners = new Map<OrderKind, OrderListener[]>()
const closedListeners = new Map<OrderKind, OrderListener[]>()

/** Calls the listener whenever an order of this kind is paid. */
export const onOrderPaid = (kind: OrderKind, listener: OrderListener) => addListener(paidListeners, kind, listener)

/** Calls the listener whenever an order of this kind is closed without a payment. */
export const onOrderClosed = (kind: OrderKind, listener: OrderListener) => addListener(closedListeners, kind, listener)

function addListener(listeners: Map<OrderKind, OrderListener[]>, kind: OrderKind, listener: OrderListener) {
  listeners.set(kind, [...(listeners.get(kind) ?? []), listener])
}

const tablesWithSeedOrders: Array<(db: Database) => unknown> = []

/**
 * Call this once for each table whose seed data includes orders. `getOrders` loads these tables first, because a table
 * creates its seed data only when it is loaded. The seed data must not use `getOrders` itself, because the two would
 * call each other forever.
 */
export function registerTableWithOrders(loadTable: (db: Database) => unknown) {
  tablesWithSeedOrders.push(loadTable)
}

/**
 * Runs `addOrders` once for each new database, before anybody reads its orders. Use this for seed orders that don't
 * belong to the seed data of a table. `addOrders` should call `addSeedOrder`.
 */
export function registerSeedOrders(addOrders: (db: Database) => void) {
  // This table has no rows. It is only here because the seed data of a table is created once for each database.
  registerTableWithOrders(defineTable(addOrders))
}

/** Adds an order that was placed before the mock server started. */
export function addSeedOrder(db: Database, order: Order) {
  getStoredOrders(db).push(order)
}

/**
 * Returns the orders of all users, in any state. First closes the expired ones, which returns their beans and calls the
 * listeners of `onOrderClosed`.
 */
export function getOrders(db: Database): Order[] {
  for (const loadTable of tablesWithSeedOrders) loadTable(db)
  closeExpiredOrders(db)
  return getStoredOrders(db)
}

/**
 * Closes the orders that were not paid in time. There is no timer for that. `getOrders` does it, so call this only
 * before you read the state of an order that you have from elsewhere, such as from a ticket.
 */
export function closeExpiredOrders(db: Database) {
  for (const order of getStoredOrders(db)) {
    if (isExpired(db, order) && !KINDS_THAT_STAY_OPEN.includes(order.kind)) closeAndReturnBeans(db, order)
  }
}

/**
 * Whether the time to pay an order is over. Users can't start to pay an expired order, and it no longer reserves a
 * place.
 */
export const isExpired = (db: Database, { state, expiresAt }: Order) =>
  state === 'unpaid' && expiresAt !== undefined && expiresAt <= db.now()

/** What is left to pay after the beans, in cents. */
export const getAmountDue = ({ price, beans = 0 }: Pick<NewOrder, 'price' | 'beans'>) => price - beans

/** Converts cents to yuan, which responses contain. */
export const toYuan = (cents: number | undefined) => (cents === undefined ? undefined : cents / 100)

export const formatYuan = (cents: number) => (cents / 100).toFixed(2)

/** Converts an amount in yuan that the app has sent. Returns `NaN` if it is no number. */
export const parseCents = (amount: string | undefined) => Math.round(Number(amount || 0) * 100)

/** Creates the number of an order, which consists of the date and the id. */
export const createOrderNo = (createdAt: number, id: number | string) =>
  new Date(createdAt).toISOString().slice(0, 10).replaceAll('-', '') + id

/** Returns the id of the promoter that the app has sent. The app sends 0 or an empty string if there is no promoter. */
export function getPromoterId({ fields }: Call): number | undefined {
  const id = Number(fields.promoteId)
  return id > 0 ? id : undefined
}

/**
 * Creates an order. The user spends the beans immediately, and gets them back if the order is closed. If the beans
 * cover the whole price, the order is immediately paid.
 */
export function placeOrder(call: Call, newOrder: NewOrder): Order {
  const { db, requireUser } = call
  const user = requireUser()
  const { beans = 0 } = newOrder
  const orders = getOrders(db) // Expired orders return their beans, which the user can spend on this one.
  const isAmountValid = beans >= 0 && beans <= newOrder.price // False for `NaN`, too.
  if (!isAmountValid) throwRejection('健康豆抵扣金额有误')
  if (beans > user.beans) throwRejection('健康豆余额不足')
  user.beans -= beans
  const id = db.createId()
  const createdAt = db.now()
  const order: Order = {
    ...newOrder,
    details: newOrder.details ?? {},
    // Some endpoints pass a `promoteId` themselves, because the app sends it to them in another field.
    promoteId: newOrder.promoteId ?? getPromoterId(call),
    id,
    beans,
    orderNo: createOrderNo(createdAt, id),
    userId: user.userId,
    state: 'unpaid',
    createdAt,
  }
  orders.push(order)
  if (getAmountDue(order) === 0) payOrder(db, order)
  return order
}

/**
 * Marks the order as paid, and calls the listeners that give the user what they have bought. This includes expired
 * orders that are still open, because the user may have started to pay in time.
 */
export function payOrder(db: Database, order: Order, method?: PayMethod) {
  if (order.state === 'paid') return
  if (order.state === 'closed') throwRejection('订单已关闭')
  order.state = 'paid'
  order.paidAt = db.now()
  order.method = method
  for (const listener of paidListeners.get(order.kind) ?? []) listener({ db, order })
}

/** Closes an unpaid order because the user wants it, or has placed a new one instead. */
export function closeOrder({ db }: Call, order: Order) {
  if (order.state !== 'unpaid') throwRejection('订单状态已变化，请刷新')
  closeAndReturnBeans(db, order)
}

function closeAndReturnBeans(db: Database, order: Order) {
  order.state = 'closed'
  findUser(db, order.userId)!.beans += order.beans
  for (const listener of closedListeners.get(order.kind) ?? []) listener({ db, order })
}

/** Returns an order of the user by its number or its id. */
export function getOwnOrder({ db, requireUser }: Call, key: string | undefined): Order {
  const { userId } = requireUser()
  const ownOrders = getOrders(db).filter((order) => order.userId === userId)
  const order = ownOrders.find(({ id, orderNo }) => orderNo === key || String(id) === key)
  return order ?? throwRejection('订单不存在')
}
