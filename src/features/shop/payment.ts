import { QUERY_TYPE, type Offer, type Product } from '@/services/purchase'
import type { Amount } from '@/utils/prices'

/**
 * Returns what the user is buying, for the services that handle payments: the order itself, not the goods in it, so
 * that a second order of the same goods doesn't count as paid already. `name` appears in messages about the payment.
 */
export const toOrderProduct = (orderNo = '', name?: string): Product => ({ kind: 'goodsOrder', id: orderNo, name })

/**
 * What the pay sheet offers for an order. The price is only the part that is paid in cash, because the server has taken
 * the beans when the order was placed. `expiresAt` is in ms.
 */
export const createCashOffer = (cash: Amount, expiresAt?: number): Offer => ({
  queryType: QUERY_TYPE.GOODS,
  priceInfo: { price: cash },
  expiresAt,
})
