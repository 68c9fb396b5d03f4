/** The request with which the app reports an order from a live room (see `orderBindings.ts`). */

import { defineEndpoints, throwRejectionWithCode } from '../core/endpoints'
import { getUserGoodsOrders } from '../database/shop/orders'
import { getOrderBindings } from './orderBindings'
import { jsonEndpoint } from './service'
import { requireToken } from './tokens'

export default defineEndpoints({
  '/api/v1/app/purchase/order-binding': jsonEndpoint(({ db, bearerToken, body }) => {
    // The user and the visit come from the token, so the body can't choose whose orders are
    // searched.
    const { userId, traceId } = requireToken(db, 'handOff', bearerToken)
    if (body.traceId !== traceId) throwRejectionWithCode(403, '凭证与本次购买不符')
    // Only this user's orders from this visit remain. An order number from another user or visit
    // therefore gets the same 404 as one that doesn't exist.
    const ordersFromRoom = getUserGoodsOrders(db, userId).filter(({ details }) => details.liveTraceId === traceId)
    const order = ordersFromRoom.find(({ orderNo }) => orderNo === body.orderNo)
    if (!order) throwRejectionWithCode(404, '订单不存在')
    getOrderBindings(db).push({ traceId, orderId: order.id, orderNo: order.orderNo, handoffToken: bearerToken })
    return { traceId, orderNo: order.orderNo }
  }),
})
