import { orderToShow } from '@/services/handovers/payment'
import type { Payment } from './payments'
import { purposeSettings } from './purposes'

/** Stores the order for the page that shows the result of the payment. */
export function storeOrderToShow({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
  const ids = purposeSettings[purpose].isContent ? { contentOrderNo: orderNo } : { orderNo, orderId }
  orderToShow.update({ ...ids, method, queryType, businessId })
}

/** Call this before the result page opens, because another purchase may have stored its order since this one began. */
export function restoreOrderToShow(payment: Payment) {
  const hasResultPage = payment.orderNo && !purposeSettings[payment.purpose].isContent
  if (hasResultPage) storeOrderToShow(payment)
}
