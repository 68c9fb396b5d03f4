import { defineEndpoints, throwError } from '../core/endpoints'
import { getGoodsOrders } from '../database/shop/orders'
import { orderBindings } from './orderBindings'
import { checkPass, jsonEndpoint } from './service'

export default defineEndpoints({
  '/api/v1/app/purchase/order-binding': jsonEndpoint(({ db, bearerToken, body }) => {
    const { userId, traceId } = checkPass(db, 'handOff', bearerToken)
    if (body.traceId !== traceId) throwError(403, '凭证与本次购买不符')
    const order =
      getGoodsOrders(db, userId).find(
        ({ orderNo, details }) => orderNo === body.orderNo && details.trace === traceId,
      ) ?? throwError(404, '订单不存在')
    orderBindings(db).push({ traceId, orderId: order.id, orderNo: order.orderNo, handoffToken: bearerToken })
    return { traceId, orderNo: order.orderNo }
  }),
})
