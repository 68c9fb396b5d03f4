/** What pages need to sell something, and to show products and orders whose payment is still being confirmed. */
export * from '@/services/payCodes'
export { takePaidFlag } from '@/services/paidFlags'
export { fetchIsPaid, toPayQuery, type PayQuery } from '@/services/payQuery'
export { acceptsBeans, getDiscountCents, getOfferPrice, isPriceAccepted, splitPrice } from './amounts'
export { ensureUnpaid, isOrderPaid, markOrderClosed } from './cancelOrder'
export { askToTopUp, COIN_NAME, isContentPricedInCoins } from './coins'
export {
  CONFIRMING_DO_NOT_PAY_AGAIN,
  CONFIRMING_RESULT,
  DO_NOT_PAY_AGAIN,
  findPaymentAwaitingConfirmation,
  isOrderAwaitingConfirmation,
  isOrderConfirmed,
  isOrderResultUnknown,
  isProductAwaitingConfirmation,
  markPaymentConfirmed,
} from './confirmation'
export { ORDER_CLOSED } from './moneyPayment'
export { prepayEndpoints } from './orderRequests'
export { onReturnOrPaid, onTipPaid } from './pages'
export { onPaid } from './paymentChanges'
export type { PayOutcome } from './paymentStates'
export { RESULT_PAGE } from './reactions'
export { showPriceChange } from './showPriceChange'
export type { CreatedOrder, Offer, Order, PaymentChoice, Product, Purchase, PurchaseOptions, Purpose } from './types'
export { useCardResult } from './useCardResult'
export { usePurchase } from './usePurchase'
