/**
 * Orders in the app's shop from users who came from a live room. The app reports these orders to the live service,
 * which then knows which room has sold the goods.
 */

import { defineTable } from '../core/database'

interface OrderBinding {
  /** Identifies the user's visit to the live room. */
  traceId: string
  orderId: number
  orderNo: string
  /** The token with which the app has reported the order. */
  handoffToken?: string
}

export const getOrderBindings = defineTable<OrderBinding[]>(() => [])
