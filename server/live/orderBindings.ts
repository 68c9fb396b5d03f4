import { slice } from '../core/world'

/** The orders that the live service has been told of, each with the hand-over that led to it. */
interface OrderBinding {
  traceId: string
  orderId: number
  orderNo: string
  handoffToken?: string
}
export const orderBindings = slice<OrderBinding[]>(() => [])
