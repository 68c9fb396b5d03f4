/** What the server sends before, during and after a payment. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { QR_CODE_STATUS } from './account'
import type { POSTER_ERROR } from './posters'

// Before the order

/** The price of a purchase, and what reduces it. */
export interface PriceInfo {
  /** In yuan, before discounts and beans. */
  price: Amount
  /**
   * How many health beans (健康豆) the user can spend on this purchase. The server calls them "integral". One bean
   * replaces one yuan.
   */
  countIntegral?: Amount
  /** The reduced price of a column for this user, in yuan. 0 or missing if the user gets no discount. */
  columnDiscountsPrice?: Amount
  /** The name of the discount, which the pay sheet shows beside the amount. */
  levelName?: string
  /** Only for team columns: for how many days the buyer has access. */
  validityDay?: number
}

/** The response to a new order for a course, a column or the membership. */
export interface OrderResponse {
  orderNo: string
  orderId?: number | string
  /**
   * Why the server hasn't created the order. If this is set, `orderNo` isn't valid. Only for orders that began with a
   * poster (see `posters.ts`).
   */
  type?: CodeOf<typeof POSTER_ERROR>
}

// The payment

/** The response to a request for a payment. Its fields depend on the payment method that the app has requested. */
export type Prepayment = WechatPrepayment | CardPrepayment

/** The signed details of a payment with WeChat, which the app passes on to WeChat. */
export interface WechatPrepayment {
  /** WeChat's id of this payment. */
  prepayId: string
  appId: string
  /** The account that receives the money. */
  partnerId: string
  /** A fixed text that WeChat expects, such as `Sign=WXPay`. */
  packageValue: string
  /** A random string, which makes each signature different. */
  nonceStr: string
  /** In seconds since 1970. */
  timeStamp: string
  sign: string
}

/** A payment by bank card. The bank has sent an SMS code to the user, who confirms the payment with it. */
interface CardPrepayment {
  /** The bank's reference for the SMS code. The app sends the reference back together with the code. */
  thpinfo: string
}

/** A debit card that the user has bound to their account. */
export interface BankCard {
  id: number
  /** The bank's reference for the bound card. Payments name the card by this reference, not by `id`. */
  agreeId: string
  bankName: string
  /** Masked, except for the last digits. */
  cardNumber: string
}

// After the payment

/** The teaching assistant whom the user can contact after the purchase of a course or a column. */
export interface AssistantContact {
  /** False if there is no assistant to show. */
  success: boolean
  headimgurl: string
  name: string
  telphone: string
  /** The picture of the assistant's QR code in WeChat. */
  qrCode?: string
  /** The app shows the QR code only if the platform has approved it. */
  qrStatus?: CodeOf<typeof QR_CODE_STATUS>
  /** `true` or 1 if the user can no longer change to another assistant. */
  lockStatus?: boolean | number
}

// The platform's name for this type.
export type { AssistantContact as AssistantCard }
