/**
 * Tickets to practical classes: how they are sold, used, and managed by staff.
 *
 * A class runs several times. The server calls each run an "activity". Before the date of the next activity is fixed,
 * the class is in presale: users can pay a deposit, or buy a voucher and exchange it later for a ticket to an activity.
 * Users who have attended the class can retrain, which means to attend it again for less money. An assistant is a
 * member of staff who sells tickets and looks after the buyers.
 *
 * Field names are the server's. There, a class is a "strategy", an assistant a "professor", and a presale a "presell".
 * `activite` is a misspelled activity, and `typeId` is the id of the type of class.
 */

import type { Amount } from '@/utils/prices'
import type { Flag } from './common'

/** In one of the forms that `parseTime` reads. */
export type Time = number | string

// Signing up

/** What the user can do on the introduction of a class, or why they can't sign up. */
export const INTRO_STATUS = {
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

  /** Like `PRESALE_NO_ASSISTANT`, for an activity. */
  NO_ASSISTANT: 1018,
  SIGNED_UP: 1019,
} as const

/** `activityType` of activities and orders. */
export const ACTIVITY_TYPE = { PRESALE: 0, OFFLINE: 1, ONLINE: 2 } as const
/**
 * `type` of an invitation: what the invited person can buy. `DEPOSIT` and `PRESALE` are also the `presellType` of a
 * sign-up.
 */
export const INVITATION_TYPE = { DEPOSIT: 1, PRESALE: 2, ACTIVITY: 3 } as const
/**
 * `ticketType`. The server stores deposits and vouchers as tickets, too. `REGULAR` is an ordinary ticket to an
 * activity.
 */
export const TICKET_TYPE = { DEPOSIT: 1, REGULAR: 2, RETRAIN: 3, VOUCHER: 4 } as const
/** Codes with which the server rejects a request. `NOT_RATED`: the user hasn't rated an assistant yet. */
export const TICKET_ERROR = { NOT_RATED: 300007, STUDENT_DELETED: 340035, SIGN_UP_CLOSED: 370001 } as const

/** The introduction of a class in presale, or of an activity. */
export interface ClassIntro {
  /** One of `INTRO_STATUS`. */
  type?: number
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
export interface ClassOrderLog {
  /** The user can add a child, or change the child's details. */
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
  /** One of `INTRO_STATUS`. It can differ from the one with which the user has opened the form. */
  payType?: number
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
  /** One of `ORDER_ERROR` if the order was rejected. */
  type?: number
  orderCode?: string
  orderId?: number
  /** One of `TICKET_TYPE`. */
  ticketType?: number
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
  /** One of `ORDER_ERROR` if the order was rejected. */
  type?: number
  orderNo?: string
  id?: number
}

/** The response to the exchange of a voucher on the older sign-up form. */
export interface VoucherExchangeResult {
  /** 1 if the server has accepted the exchange. */
  state?: number
  /** The id of the order. */
  id?: number
  /** One of `TICKET_TYPE`. */
  orderType?: number
}

// Rating a class

/** One to five stars for each criterion, and a text. */
export interface Rating {
  assistant?: number
  meeting?: number
  studentShare?: number
  teacher?: number
  opinion?: string
}

export interface ClassRating {
  /** The user has attended a class, and can rate it. */
  permission?: Flag
  /** The rating that the user has given. */
  ticketScorePojo?: Rating
}

// The user's tickets

/** A row in the list of the user's tickets. The list also contains tickets to trainings. */
export interface TicketListItem {
  ticketId: number
  orderId?: number
  /** One of `TICKET_TYPE`. Missing for trainings. */
  ticketType?: number
  title?: string
  site?: string
  /** When the event begins, or when a voucher expires. */
  usefulTime?: Time
  ticketNo?: string
  /** The user has exchanged the ticket for a more expensive one, so it isn't valid any more. Only for trainings. */
  upgraded?: Flag
}

export interface TicketList {
  /** The server knows the user's legal name. */
  identify?: Flag
  ticketList?: TicketListItem[]
}

/**
 * `ticketStatus` for the holder of a ticket. With any other value, the ticket can still be used. `USED`: the user has
 * exchanged the voucher, or paid the rest after the deposit.
 */
export const TICKET_STATUS = { USED: 1, SIGNED_IN: 2, REFUNDED: 3, POSTPONED: 4 } as const

export interface OfflineTicket {
  title?: string
  /** One of `TICKET_STATUS`. */
  ticketStatus?: number
  /** One of `TICKET_TYPE`. */
  ticketType?: number
  phone?: string
  name?: string
  idCard?: string
  /** The name of the user's assistant. */
  recommendName?: string
  companion?: { name?: string; idCard?: string }
}

// Invitations

/** A class to which the user can invite others. */
export interface InviteActivityType {
  typeId: number
  typeName: string
  strategyId: number
  /** One of `ACTIVITY_TYPE`. */
  activityType?: number
}

/** What the user can invite others to: an activity of the class, or its presale. */
export interface InviteActivityContent {
  /** Missing for a presale. */
  activityId?: number
  activityName: string
  /** One of `INVITATION_TYPE`. */
  type: number
}

export interface InviteTypes {
  typeList?: InviteActivityType[]
}

export interface InviteContents {
  contentList?: InviteActivityContent[]
}

export interface InvitePoster {
  backgroundImg?: string
  headImg?: string
  name?: string
  qrCode?: string
}

// Signing in at the venue

/** The `signInState` of a user at the venue. */
export const SIGN_IN_STATE = { NOT_SIGNED_IN: 1, SIGNED_IN: 2, NO_TICKET: 3 } as const

/** What a student confirms at the venue. */
export interface OfflineSignInInfo {
  /** The name of the activity. */
  title?: string
  /** One of `SIGN_IN_STATE`. */
  signInState?: number
  headimgurl?: string
  name?: string
  telphone?: string
  idNumber?: string
  professorName?: string
  /** The app sends it back as the `type` of the sign-in. */
  checkType?: number
}
