/** The shop's orders: those that users have placed, and those in the seed data. */

import { ORDER_STATE } from '../../../src/apis/records/shop'
import type { Database } from '../../core/database'
import { throwRejection, type Call } from '../../core/endpoints'
import { addSeedOrder, getOrders, registerSeedOrders } from '../payment/orders'
import { getGoodsOrderState, isGoodsOrder, type GoodsOrder } from './goodsOrder'
import { createSeedOrders } from './orderSeeds'

registerSeedOrders((db) => {
  for (const order of createSeedOrders(db)) addSeedOrder(db, order)
})

/** Returns a user's orders, the newest first. Orders that the user has deleted are left out. */
export const getUserGoodsOrders = (db: Database, userId: number): GoodsOrder[] =>
  getOrders(db)
    .filter(isGoodsOrder)
    .filter((order) => order.userId === userId && !order.details.isDeleted)
    .sort((a, b) => b.createdAt - a.createdAt || b.id - a.id)

/** Returns the user's order whose `orderId` the app has sent. Rejects the request if there is none. */
export function getRequestedGoodsOrder({ db, requireUser, fields }: Call): GoodsOrder {
  const orders = getUserGoodsOrders(db, requireUser().userId)
  const order = orders.find(({ id }) => id === Number(fields.orderId))
  return order ?? throwRejection('订单不存在')
}

const UNFINISHED_STATES: number[] = [ORDER_STATE.UNPAID, ORDER_STATE.PAID, ORDER_STATE.SHIPPED]

/** Whether the user still has to pay for an order, or to receive its goods. */
export const hasUnfinishedGoodsOrders = (db: Database, userId: number) =>
  getUserGoodsOrders(db, userId).some((order) => UNFINISHED_STATES.includes(getGoodsOrderState(order)))

/** Marks a paid order as shipped. The platform's staff does that, so only tests call this function. */
export function shipOrder(db: Database, orderId: number, trackingNumbers = [`YD${db.createId()}`]) {
  const order = getOrders(db)
    .filter(isGoodsOrder)
    .find(({ id }) => id === orderId)
  const canBeShipped = order && getGoodsOrderState(order) === ORDER_STATE.PAID
  if (!canBeShipped) throw new Error(`Order ${orderId} isn't waiting to be shipped.`)
  order.details.trackingNumbers = trackingNumbers
}
