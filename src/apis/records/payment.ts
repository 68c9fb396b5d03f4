import type { Amount } from '@/utils/prices'

/** The assistant who looks after a new buyer. */
export interface AssistantCard {
  success: boolean
  headimgurl: string
  name: string
  telphone: string
  qrCode?: string
  /** 2 once the code is approved. */
  qrStatus?: number
  lockStatus?: boolean | number
}

/** What the server says about a price. */
export interface PriceInfo {
  price: Amount
  /** The beans that may be used here, worth one yuan each. */
  countIntegral?: Amount
  /** A member's price for a column; 0 or missing where there is none. */
  columnDiscountsPrice?: Amount
  levelName?: string
  /** How many days a team column lasts. */
  validityDay?: number
}

export interface BankCard {
  id: number
  agreeId: string
  bankName: string
  cardNumber: string
}

/** An order of content, as the server has placed it. */
export interface PlacedOrder {
  orderNo: string
  orderId?: number | string
  /** For a poster's order, why there is none: see `POSTER_ERROR`. */
  type?: number
}

/** What the endpoints answer for a payment by WeChat. */
export interface WechatAnswer {
  prepayId: string
  appId: string
  partnerId: string
  packageValue: string
  nonceStr: string
  timeStamp: string
  sign: string
}

/** By bank card the answer names the bank's request. */
interface CardAnswer {
  thpinfo: string
}
export type Prepayment = WechatAnswer | CardAnswer
