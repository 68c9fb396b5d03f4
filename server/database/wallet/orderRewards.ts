/** What users earn when others order something through their links. */

import { defineTable, type Database } from '../../core/database'
import { DAY } from '../../core/time'
import { getAmountDue, getOrders, type Order } from '../payment/orders'
import './orderSeeds' // Adds the orders in the seed data for which users are rewarded.
import { calculateReward, entryTypeByOrderKind } from './rewardRates'
import type { Reward } from './rewards'

/** How long after the payment buyers can get their money back. */
const REFUND_PERIOD_MS = 7 * DAY

/** Returns the user's rewards for orders that others have placed through their links. */
export function getOrderRewards(db: Database, userId: number, isInBeans: boolean): Reward[] {
  const promotedOrders = getOrders(db).filter(
    (order) => order.state === 'paid' && entryTypeByOrderKind.has(order.kind) && getEarnerId(order) === userId,
  )
  return promotedOrders.flatMap((order) => createOrderRewards(db, order, isInBeans))
}

/** Returns the user who is rewarded for an order, if there is one. Nobody earns anything on their own orders. */
export const getEarnerId = ({ promoteId, userId }: Order) => (promoteId === userId ? undefined : promoteId)

/** Calculates the reward for an order, in cents. The delivery costs are left out. */
export const calculateOrderReward = (order: Order) =>
  calculateReward(order.kind, getAmountDue(order) - Number(order.details.freightCents ?? 0))

/** Returns the reward for an order, and a second one that takes it back if the order was refunded. */
function createOrderRewards(db: Database, order: Order, isInBeans: boolean): Reward[] {
  const cents = calculateOrderReward(order)
  if (!cents) return []

  const { orderNo, userId: buyerId, title, picture, details } = order
  const paidAt = order.paidAt!
  const isSettled = paidAt + REFUND_PERIOD_MS <= db.now() || getSettledOrderIds(db).has(order.id)
  const reward: Reward = {
    key: orderNo,
    orderNo,
    type: entryTypeByOrderKind.get(order.kind)!,
    isInBeans,
    cents,
    paidCents: getAmountDue(order),
    buyerId,
    title,
    picture,
    earnedAt: paidAt,
    isPending: !isInBeans && !isSettled, // Users can spend beans immediately.
  }
  if (!details.refundedAt) return [reward]
  return [reward, { ...reward, key: `${orderNo}-refund`, cents: -cents, earnedAt: Number(details.refundedAt) }]
}

/** Orders whose rewards can be withdrawn before the end of the refund period. */
const getSettledOrderIds = defineTable(() => new Set<number>())

/** Ends the refund period of an order early, so that its reward can be withdrawn. Only for tests. */
export function settleReward(db: Database, order: Order) {
  getSettledOrderIds(db).add(order.id)
}
