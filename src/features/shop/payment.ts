import { QUERY_TYPE, type Offer, type Product } from '@/services/purchase'
import type { Amount } from '@/utils/prices'

/** The payment is for the order, not for its goods: the same goods can be bought repeatedly. */
export const toOrderProduct = (orderNo = '', name?: string): Product => ({ kind: 'goodsOrder', id: orderNo, name })

/** The pay sheet asks only for the cash part, because the order has already taken the beans. `expiresAt` is in ms. */
export const createCashOffer = (cash: Amount, expiresAt?: number): Offer => ({
  queryType: QUERY_TYPE.GOODS,
  priceInfo: { price: cash },
  expiresAt,
})
