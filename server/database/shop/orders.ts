/** The shop's orders: those that users have placed, and those in the seed data. */

import { ORDER_STATE } from '../../../src/apis/records/shop'
import { defineTable, type Database } from '../../core/database'
import { rejectRequest, type Call } from '../../core/endpoints'
import { addSeedOrder, getOrders, registerTableWithOrders } from '../payment/orders'
import { getOrderState, isGoodsOrder, type GoodsOrder } from './goodsOrder'
import { createSeedOrders } from './orderSeeds'

// Each new database starts with these orders. They are stored with all other orders, so this table itself is empty.
registerTableWithOrders(
  defineTable((db) => {
    for (const order of createSeedOrders(db)) addSeedOrder(db, order)
  }),
)

/** Returns the orders in a user's list, the newest first. */
export const getUserGoodsOrders = (db: Database, userId: number): GoodsOrder[] =>
  getOrders(db)
    .filter(isGoodsOrder)
    .filter((order) => order.userId === userId && !order.details.isDeleted)
    .sort((a, b) => b.createdAt - a.createdAt || b.id - a.id)

/** Returns the user's order whose `orderId` the app has sent. Rejects the request if there is none. */
export function getRequestedGoodsOrder({ db, requireUser, fields }: Call): GoodsOrder {
  const orders = getUserGoodsOrders(db, requireUser().userId)
  const order = orders.find(({ id }) => id === Number(fields.orderId))
  return order ?? rejectRequest('订单不存在')
}

const UNFINISHED_STATES: number[] = [ORDER_STATE.UNPAID, ORDER_STATE.PAID, ORDER_STATE.SHIPPED]

/** Whether the user still has to pay for an order, or to receive its goods. */
export const hasUnfinishedGoodsOrders = (db: Database, userId: number) =>
  getUserGoodsOrders(db, userId).some((order) => UNFINISHED_STATES.includes(getOrderState(order)))

/** Marks a paid order as sent. The platform's staff does that, so only tests call this function. */
export function shipOrder(db: Database, orderId: number, trackingNumbers = [`YD${db.createId()}`]) {
  const order = getOrders(db)
    .filter(isGoodsOrder)
    .find(({ id }) => id === orderId)
  if (!order || getOrderState(order) !== ORDER_STATE.PAID) throw new Error(`Order ${orderId} isn't waiting to be sent.`)
  order.details.trackingNumbers = trackingNumbers
}
