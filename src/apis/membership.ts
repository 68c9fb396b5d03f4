/** Endpoints for buying the membership, a column or a course. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type { ColumnPurchaseInfo, OfferIntroduction } from './records/membership'
import type { OrderResponse, PriceInfo } from './records/payment'

// Offers

/** The offer of the membership, or of a column. */
export const introduction = endpoint<OfferIntroduction>('/vlmr/memberIndex/3.8.600/introduction')
/** What the page that sells a column shows. */
export const getTeacherDetail = endpoint<ColumnPurchaseInfo>('/vlmr/web/study/v1.0/getTeacherDetail')
/** The price of a column. */
export const getColumnPayInfo = endpoint<PriceInfo>('/vlmr/growup/v1.0/getColumnPayInfo')
/** The price of the membership, or of a single course. */
export const getUserIntegralPayInfo = endpoint<PriceInfo>('/vlmr/growup/v1.0/getUserIntegralPayInfo')

// Purchases

/** Creates an order, which the user then pays with money. */
export const generateOrderNO = endpoint<OrderResponse | null>('/vlmr/web/study/v1.0/generateOrderNO')
/** Buys with coins. */
export const buyRightnow = endpoint('/member/v1.0/buyRightnow')
/** Makes the user a member. This is free for users who own all columns that the membership includes. */
export const buyFreeVip = endpoint('/vlmr/web/study/buyFreeVip')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { introduction as loadOffer }
