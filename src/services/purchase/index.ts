export * from '@/services/payCodes'
export { isPaid, toPayQuery, type PayQuery } from '@/services/payQuery'
export { RESULT_PAGE } from './afterPayment'
export { discountOf, hasBeans, isPriceAccepted, priceOf, splitPrice } from './amounts'
export { useCardResult } from './channels'
export { askToTopUp, COIN_NAME, sellsForCoins } from './coins'
export { onBought, onReturnUnlessPaying } from './pages'
export { takePaidFlag } from '@/services/paidFlags'
export { ensureUnpaid, markOrderClosed } from './paymentResults'
export {
  confirmPaymentOf,
  CONFIRMING_DO_NOT_PAY_AGAIN,
  CONFIRMING_RESULT,
  DO_NOT_PAY_AGAIN,
  findUnconfirmedPayment,
  isAwaitingConfirmation,
  isOrderAwaitingConfirmation,
  isOrderConfirmed,
  isOrderPending,
  onPaid,
  type PayOutcome,
} from './paymentStates'
export { prepay } from './purposes'
export { showPriceChange } from './showPriceChange'
export type { Offer, Order, PaymentChoice, Product, Purchase, PurchaseOptions, Purpose } from './types'
export { ORDER_CLOSED, usePurchase } from './usePurchase'
