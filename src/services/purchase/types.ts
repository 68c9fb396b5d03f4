import type { Fields } from '@/apis/http'
import type { PriceInfo } from '@/apis/records/payment'
import type { TrainingPayment } from '@/services/training'
import type { Amount } from '@/utils/prices'

/** What is bought. It decides how the money is asked for (`trades.ts`) and where the outcome leads (`endings.ts`). */
export type Purpose =
  'course' | 'newColumn' | 'team' | 'postTip' | 'lessonTip' | 'ticket' | 'lodging' | 'offlineClass' | 'exam' | 'goods'

/** 1 WeChat, 2 Alipay, 6 the cashier mini program, 7 a bound bank card. */
export type Method = 1 | 2 | 6 | 7

/** The page to open once it is paid, or the training payment to wait for. */
export type PayTarget = string | TrainingPayment

/** What the member settled on in the pay sheet. */
export interface Choice {
  /** Missing where there is nothing to pay. */
  method?: Method
  /** What is left to pay, in yuan. */
  amount: string
  /** The beans that the order takes, as the server wants them: "0" for none. */
  integral: string
}

/** The order that a page has made, or found. */
export interface Order {
  orderNo: string
  orderId?: number | string
  /** Where the server had the last word on the price. 0 asks no channel for money. */
  amount?: Amount
  /** Where only the order tells it. */
  target?: PayTarget
  /** What the pay request says besides order and method: the promoter, fields of a live room. */
  request?: Fields
  /** What payment by bank card says differently. */
  card?: Fields
  /** By these the server finds the payment; the pay sheet's own count where they're missing. */
  queryType?: number
  businessId?: number | string
  /** It was placed for a live room, and leads back there. */
  live?: boolean
}

/**
 * The pay sheet's variants: `general` with beans and methods, `column` with the member's price,
 * `team` always by WeChat, with price and validity, `plain` with the methods alone.
 */
export interface Offer {
  form?: 'general' | 'column' | 'team' | 'plain'
  info: PriceInfo
  /** For which business the server is asked what methods it takes. */
  queryType?: number
  businessId?: number | string
}
