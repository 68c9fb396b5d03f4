import { family } from '../core/family'
import { goodsOrders } from '../shop/orders'
import { orderBindings } from './orderBindings'

export default family({
  '/api/v1/app/purchase/order-binding': {
    async raw(request, { world }) {
      const { traceId, orderNo } = (await request.json()) as { traceId?: string; orderNo?: string }
      const order = goodsOrders(world).find(({ no, more }) => no === orderNo && more.trace === traceId)
      if (!order || !traceId) return Response.json({ code: 404, msg: '订单不存在' })
      const handoffToken = request.headers.get('authorization')?.replace(/^Bearer /, '')
      orderBindings(world).push({ traceId, orderId: order.id, orderNo: order.no, handoffToken })
      return Response.json({ code: 0, data: { traceId, orderNo } })
    },
  },
})
