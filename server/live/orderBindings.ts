import { defineTable } from '../core/database'

/**
 * An order that a user has placed in the shop after coming from a live room. The app reports such orders to the live
 * service.
 */
interface OrderBinding {
  traceId: string
  orderId: number
  orderNo: string
  /** The pass with which the app has reported the order. */
  handoffToken?: string
}
export const getOrderBindings = defineTable<OrderBinding[]>(() => [])
