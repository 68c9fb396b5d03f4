export * from '@/services/payCodes'
export { isPaid, queryFor, type PayQuery } from '@/services/payQuery'
export { forgetOrder, readOrder, takeMark, writeOrder } from '@/services/payStorage'
export { discountOf, hasBeans, isAgreed, priceOf, quote } from './amounts'
export { useCardOutcome } from './channels'
export { makeSureUnpaid, noteClosed } from './clearUp'
export { COIN, proposeTopUp, sellsForCoins } from './coins'
export { RESULT_PAGE } from './endings'
export {
  awaited,
  CONFIRMING,
  IN_DOUBT,
  isConfirming,
  isOrderConfirmed,
  isOrderConfirming,
  isOrderInDoubt,
  NOT_TWICE,
  noteOwned,
  onPaid,
  type PayOutcome,
} from './life'
export { onReturnUnlessPaying, useBought } from './pages'
export { tellPrice } from './tellPrice'
export { prepay } from './trades'
export type { Choice, Offer, Order, Product, Purchase, PurchaseOptions, Purpose } from './types'
export { CLOSED, usePurchase } from './usePurchase'
