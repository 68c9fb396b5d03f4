/**
 * Values that one page of the shop stores on the phone for another. Live rooms hand over purchases as well. These come
 * from outside the app, so `live/parseContext.ts` checks them.
 */

import type { CHECKOUT_SOURCE } from '@/apis/records/shop'
import { defineStoredValue } from '@/platform/storedValue'
import type { LiveTrade } from '../live/contexts'

/** The page of a product stores these for the page that enlarges them. */
const goodsPictures = defineStoredValue<string[]>('picture')
export const setImgsDetail = (pictures: string[]) => goodsPictures.set(pictures)
export const imgsDetail = () => goodsPictures.get() ?? []

type CheckoutSource = (typeof CHECKOUT_SOURCE)[keyof typeof CHECKOUT_SOURCE]

/** What the user is about to order. */
export interface Checkout {
  type: CheckoutSource
  /** Ids with commas between: of specifications if the goods page stored them, of cart rows if the cart did. */
  skuIds: string
  /** Empty if the cart stored the record, because the server knows the quantities in the cart. */
  goodsNums: number | string
  /** 1 if the user came to the product from a live room. */
  liveTrade?: 1
  /** 1 if the user can return to that room. */
  liveReentry?: 1
  /** The purchase for which that room has sent the user to the shop. */
  liveTradeContext?: LiveTrade
  /** Set if the user has no address at all. */
  addressPojo?: { name: ''; phone: ''; address: ''; addressId: number }
}

/** The page of a product or the cart stores this for the page on which the user confirms the order. */
export const checkout = defineStoredValue<Checkout>('GoodsOrderInfos')

/** The home page of the shop stores these texts for the search page, which suggests them. */
export const popularSearches = defineStoredValue<string[]>('vagueSearchList')
