/** The orders for the handouts that live rooms sell. The shop doesn't know these orders. */

import type { Database } from '../core/database'
import { getOrders, placeOrder } from '../database/payment/orders'
import type { Room } from './rooms'
import type { ServiceCall } from './service'
import { requireViewer } from './tokens'

/** The `kind` of these orders. Their `productId` is the id of the room. */
const HANDOUT_ORDER_KIND = 'liveHandout'

/** Returns the user's order for the handout of a room. There is at most one, which stays open until it is paid. */
export const findHandoutOrder = (db: Database, userId: number, room: Room) =>
  getOrders(db).find(
    (order) => order.kind === HANDOUT_ORDER_KIND && order.userId === userId && order.productId === room.id,
  )

/** Places an order for the viewer who has sent the request. */
export function placeHandoutOrder(call: ServiceCall<unknown>, { id, handout }: Room) {
  // By default, `placeOrder` expects the login token of the app, which the live web app doesn't send.
  const requireUser = () => requireViewer(call).user
  return placeOrder(
    { ...call, requireUser },
    { kind: HANDOUT_ORDER_KIND, productId: id, title: handout.title, price: handout.priceCents },
  )
}
