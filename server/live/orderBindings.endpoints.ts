import { defineEndpoints, rejectWithCode } from '../core/endpoints'
import type { GoodsOrder } from '../database/shop/goodsOrder'
import { getGoodsOrders } from '../database/shop/orders'
import { getOrderBindings } from './orderBindings'
import { requirePass, jsonEndpoint } from './service'

/**
 * When a user has ordered something in the shop after coming from a live room, the app reports the order to the live
 * service. The service then knows which room has sold the goods.
 */
export default defineEndpoints({
  '/api/v1/app/purchase/order-binding': jsonEndpoint(({ db, bearerToken, body }) => {
    const { userId, traceId } = requirePass(db, 'handOff', bearerToken)
    if (body.traceId !== traceId) rejectWithCode(403, '凭证与本次购买不符')
    const isReportedOrder = ({ orderNo, details }: GoodsOrder) =>
      orderNo === body.orderNo && details.liveTraceId === traceId
    const order = getGoodsOrders(db, userId).find(isReportedOrder) ?? rejectWithCode(404, '订单不存在')
    getOrderBindings(db).push({ traceId, orderId: order.id, orderNo: order.orderNo, handoffToken: bearerToken })
    return { traceId, orderNo: order.orderNo }
  }),
})
