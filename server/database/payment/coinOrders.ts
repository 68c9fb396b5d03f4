/** Orders that the user pays from the coin balance. */

import { throwRejectionWithCode, type Call } from '../../core/endpoints'
import { getAmountDue, payOrder, placeOrder, type NewOrder, type Order } from './orders'

/** The app offers to buy coins when a response has this code. */
const INSUFFICIENT_COINS_CODE = 2

export function assertEnoughCoins({ requireUser }: Call, newOrder: NewOrder) {
  if (requireUser().coins < getAmountDue(newOrder)) throwRejectionWithCode(INSUFFICIENT_COINS_CODE, 'Lumiq币余额不足')
}

/** Places an order and pays it from the coin balance. Rejects the request if the user has too few coins. */
export function buyWithCoins(call: Call, newOrder: NewOrder): Order {
  assertEnoughCoins(call, newOrder)
  const order = placeOrder(call, newOrder)
  order.coins = getAmountDue(order)
  call.requireUser().coins -= order.coins
  payOrder(call.db, order)
  return order
}
