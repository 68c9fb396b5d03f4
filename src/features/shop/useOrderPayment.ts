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
  /** The name of the first goods. Messages about the payment contain it. */
  name?: string
}

/**
 * Returns a function that lets the user pay for an order that they have placed earlier. `onRejected` runs if the server
 * rejects the payment, because the order isn't in the state that the page shows.
 */
export function useOrderPayment(onRejected: () => unknown) {
  /** The order for which the pay sheet is open. */
  let orderToPay: PayableOrder

  const purchase = usePurchase('goods', {
    getProduct: () => toOrderProduct(orderToPay.orderNo, orderToPay.name),
    getTarget: () => RESULT_PAGE,
    createOrder() {
      const { orderNo, orderId } = orderToPay
      const liveRoom = findLiveRoomOfOrder(orderNo)
      return {
        orderNo,
        orderId,
        payFields: { promoteId: getPromoteIdForOrder(), ...liveRoom?.payFields },
        cardFields: { orderId },
        isFromLiveRoom: liveRoom?.canReturn ?? false,
      }
    },
    onPaymentNotStarted(_, error) {
      if (isRejection(error)) return onRejected()
    },
  })

  async function payOrder(order: PayableOrder) {
    if (purchase.isLocked) return
    orderToPay = order
    await purchase.start(createCashOffer(order.cash, order.expiresAt))
  }

  return { purchase, payOrder }
}
