import { QUERY_TYPE, type Offer, type Product } from '@/services/purchase'
import type { Amount } from '@/utils/prices'

/** The same goods can be bought again and again, so what is paid for is the order. */
export const productOf = (orderNo = '', name?: string): Product => ({ kind: 'goodsOrder', id: orderNo, name })

/** The beans are settled in the order; the sheet asks only for the cash. */
export const cashOffer = (cash: Amount, closes?: number): Offer => ({
  queryType: QUERY_TYPE.GOODS,
  info: { price: cash },
  closes,
})
