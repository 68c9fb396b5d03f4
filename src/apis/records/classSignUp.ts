/**
 * Signing up for a practical class: its introduction, the sign-up form and the order. `tickets.ts` explains the terms.
 * Field names are the server's.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'
import type { Flag } from './common'
import type { TICKET_TYPE } from './tickets'

/** What the user can do on the introduction of a class, or why they can't sign up. */
export const INTRO_STATUS = {
  // The user can sign up. These values are also the `payType` of the sign-up.

  PAY_DEPOSIT: 1011,
  BUY_VOUCHER: 1012,
  /** The user has paid a deposit, and can now pay the rest of the price of a voucher. */
  PAY_VOUCHER_BALANCE: 1013,
  BUY_TICKET: 1014,
  /** The user has paid a deposit, and can now pay the rest of the price of a ticket. */
  PAY_TICKET_BALANCE: 1015,
  RETRAIN: 1016,
  EXCHANGE_VOUCHER: 1017,

  // The user can't sign up.

  PRESALE_CLOSED: 1001,
  /** The user has attended the class, and can only retrain once the next activity is fixed. */
  ATTENDED: 1002,
  DEPOSIT_PAID: 1003,
  VOUCHER_BOUGHT: 1004,
  /** New users have to come through the link of an assistant. */
  PRESALE_NO_ASSISTANT: 1005,
  /** The user came to pay a deposit, but this class doesn't take any. */
  NO_DEPOSIT_NEEDED: 1006,
  ACTIVITY_CLOSED: 1007,
  NOT_ELIGIBLE: 1008,
  RETRAIN_SOLD_OUT: 1009,
  TOO_FEW_CREDITS: 1010,
  /** New users have to come through the link of an assistant for an activity, too. */
  NO_ASSISTANT: 1018,
  SIGNED_UP: 1019,
} as const

/** The introduction of a class in presale, or of an activity. */
export interface ClassIntro {
  type?: CodeOf<typeof INTRO_STATUS>
  /** The avatar of the user's assistant. */
  headImg?: string
  /** The name of the user's assistant. */
  name?: string
  /** For a presale. An activity has `activityImg` in its place. */
  presellImg?: string
  activityTitle?: string
  activityImg?: string
  videoUrl?: string
  videoImgUrl?: string
  bannerImg?: string
  bannerUrl?: string
}

/** The rules for the child whom a user can bring. */
export interface CompanionConf {
  /** The youngest age. If only one of the two ages is set, the class only admits children of exactly this age. */
  startAge?: number | ''
  /** The oldest age. */
  endAge?: number | ''
  description?: string
}

/** The user's order for an activity, and the child in it. */
export interface ClassOrder {
  /** Whether the user can add a child, or change the child's details. */
  canSettingCompanion?: Flag
  companionName?: string
  companionIdCard?: string
  companionGradeId?: number
  companionConf?: CompanionConf
  /** The current time in ms, from which the app calculates the child's age. */
  serverTime?: number
}

/** A grade at school. */
export interface Grade {
  id: number
  name: string
}

/** What the sign-up form of a class shows. */
export interface OfflineSignUpInfo {
  telephone?: string
  name?: string
  idNumber?: string
  price?: Amount
  originalPrice?: Amount
  discountAmount?: Amount
  discountDesc?: string
  /** What the user can do now. This can differ from the code with which the form was opened. */
  payType?: CodeOf<typeof INTRO_STATUS>
  typeId?: number
  /** The credits that the user needs to sign up. */
  creditHour?: number
  presellTitle?: string
  activityTitle?: string
  /** Only if the user can bring a child. */
  companionConf?: CompanionConf
  /** The current time in ms, from which the app calculates the child's age. */
  serverTime?: number
}

/** `type` of the response to an order: why the server has rejected the order. */
export const ORDER_ERROR = {
  PRICE_CHANGED: 1,
  CLOSED: 2,
  IDENTITY_MISMATCH: 3,
  IDENTITY_USED: 4,
  CHILD_IDENTITY_MISMATCH: 5,
} as const

export interface OfflineOrderResult {
  /** Why the server has rejected the order. Missing if it has accepted the order. */
  type?: CodeOf<typeof ORDER_ERROR>
  orderCode?: string
  orderId?: number
  ticketType?: CodeOf<typeof TICKET_TYPE>
  activityId?: number
  /** `false` if there is nothing to pay. */
  isPay?: boolean
}

/** What the older sign-up form shows. On this form, users buy a ticket to retrain, or exchange a voucher. */
export interface OfflineTicketApplyInfo {
  mainImg?: string
  ticketPrice?: Amount
  telphone?: string
  name?: string
  idNumber?: string
  /** The credits that the user has. */
  userScore?: number
  /** The credits that the user needs. */
  ticketScore?: number
  /** How many tickets are left. */
  ticketNumber?: number
}

/** The response to an order on the older sign-up form. */
export interface OfflineTicketOrderResult {
  /** Why the server has rejected the order. Missing if it has accepted the order. */
  type?: CodeOf<typeof ORDER_ERROR>
  orderNo?: string
  id?: number
}

/** The response to the exchange of a voucher on the older sign-up form. */
export interface VoucherExchangeResult {
  /** 1 if the server has accepted the exchange. */
  state?: number
  /** The id of the order. */
  id?: number
  orderType?: CodeOf<typeof TICKET_TYPE>
}
