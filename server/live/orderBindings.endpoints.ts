import { family, refuse } from '../core/family'
import { goodsOrdersOf } from '../world/shop/orders'
import { orderBindings } from './orderBindings'
import { checkPass, jsonCall } from './service'

export default family({
  '/api/v1/app/purchase/order-binding': jsonCall(({ world, bearer, sent }) => {
    const { userId, traceId } = checkPass(world, 'handOff', bearer)
    if (sent.traceId !== traceId) refuse(403, '凭证与本次购买不符')
    const order =
      goodsOrdersOf(world, userId).find(({ no, more }) => no === sent.orderNo && more.trace === traceId) ??
      refuse(404, '订单不存在')
    orderBindings(world).push({ traceId, orderId: order.id, orderNo: order.no, handoffToken: bearer })
    return { traceId, orderNo: order.no }
  }),
})
