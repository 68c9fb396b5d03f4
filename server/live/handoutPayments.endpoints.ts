/**
 * A mock of the payment for a handout in a live room. The live web app starts the payment, and passes its session to
 * the app. The app opens WeChat only after the live service has confirmed that session.
 */

import { randomUUID } from 'node:crypto'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, throwRejectionWithCode } from '../core/endpoints'
import { MINUTE } from '../core/time'
import { getOrders } from '../database/payment/orders'
import { findHandoutOrder, placeHandoutOrder } from './handoutOrders'
import { requireAccessibleRoom } from './rooms'
import { jsonEndpoint } from './service'
import { requireViewer } from './tokens'

interface PaymentSession {
  paymentNo: string
  accessToken: string
  expiresAt: number
}
const SESSION_LIFETIME_MS = 5 * MINUTE

/** The payment sessions by the number of their order. Only the latest session of an order is valid. */
const getPaymentSessions = defineTable(() => new Map<string, PaymentSession>())

export default defineEndpoints({
  /** Starts the payment of a room's handout. The live web app sends this request. */
  '/live-api/web/pay': jsonEndpoint((call) => {
    const { db, body } = call
    const { userId } = requireViewer(call).user
    const room = requireAccessibleRoom(db, userId, body.liveId)
    // The user may have canceled an earlier payment. Then its order is used again.
    const order = findHandoutOrder(db, userId, room) ?? placeHandoutOrder(call, room)
    if (order.state === 'paid') throwRejection('讲义已经解锁')

    const { orderNo } = order
    const paymentNo = `P${db.createId()}`
    const accessToken = randomUUID()
    getPaymentSessions(db).set(orderNo, { paymentNo, accessToken, expiresAt: db.now() + SESSION_LIFETIME_MS })
    return {
      session: { orderNo, paymentNo, accessToken },
      // What the app passes to WeChat. The mock server finds the order by the number in `prepayid`.
      orderInfo: {
        appid: 'wx-stand-in',
        partnerid: '1600000001',
        prepayid: `wx${orderNo}`,
        noncestr: paymentNo,
        timestamp: Math.floor(db.now() / 1000),
        sign: 'stand-in',
      },
    }
  }),

  /** Tells the app whether a payment session is still valid. */
  '/live-api/api/v1/app/commerce/orders/{id}/payment/bridge-session': jsonEndpoint(
    ({ db, pathParam: orderNo, fields, bearerToken }) => {
      const session = getPaymentSessions(db).get(orderNo)
      if (!session || session.accessToken !== bearerToken) throwRejectionWithCode(401, '支付会话无效')
      const order = getOrders(db).find((order) => order.orderNo === orderNo)
      const isCurrentSession = session.paymentNo === fields.paymentNo && session.expiresAt > db.now()
      return { valid: order?.state === 'unpaid' && isCurrentSession }
    },
  ),
})
