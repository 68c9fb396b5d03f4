import { isRejection } from '@/apis/http'
import { getPromoteIdForOrder } from '@/services/promotion'
import { RESULT_PAGE, usePurchase } from '@/services/purchase'
import { findLiveRoomOfOrder } from './liveRoom'
import { createCashOffer, toOrderProduct } from './payment'

export interface PayableOrder {
  orderId: number
  orderNo: string
  /** The part of the price that is paid in cash, in yuan. */
  cash?: number
  /** When the order closes, in ms. */
  expiresAt?: number
  /** The name of the first product in the order, for messages about the payment. */
  productName?: string
}

/**
 * Lets the user pay for an order that they have placed earlier. `payOrder` opens the pay sheet, and `purchase` is the
 * state of that sheet. `onRejected` runs if the server rejects the payment, because the order isn't in the state that
 * the page shows.
 */
export function useOrderPayment(onRejected: () => unknown) {
  /** `payOrder` sets this before it starts the purchase, so the callbacks of the purchase can rely on it. */
  let orderToPay: PayableOrder

  const purchase = usePurchase('goods', {
    getProduct: () => toOrderProduct(orderToPay.orderNo, orderToPay.productName),
    getPageAfterPayment: () => RESULT_PAGE,
    /** The order exists already, so this only returns what the payment needs. */
    getOrderToPay() {
      const { orderNo, orderId } = orderToPay
      const liveRoom = findLiveRoomOfOrder(orderNo)
      return {
        orderNo,
        orderId,
        // An order from a live room keeps naming that room, however late the user pays.
        payFields: { promoteId: getPromoteIdForOrder(), ...liveRoom?.payFields },
        returnsToLiveRoom: liveRoom?.canReturn,
      }
    },
    onPaymentNotStarted(_order, error) {
      if (isRejection(error)) return onRejected()
    },
  })

  async function payOrder(order: PayableOrder) {
    if (purchase.isLocked) return // Another payment is still running.
    orderToPay = order
    await purchase.start(createCashOffer(order.cash, order.expiresAt))
  }

  return { purchase, payOrder }
}
