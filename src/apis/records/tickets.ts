import type { Flag } from './common'

/** Practical classes as they are sold: intros, sign-ups, tickets and vouchers, and what staff do with them. */

type Yuan = number | string
type Time = number | string

/** What a member may do about a class. From `DEPOSIT` to `EXCHANGE` it is also the sign-up's `payType`. */
export const INTRO_STATUS = {
  PRESALE_CLOSED: 1001,
  ATTENDED: 1002,
  DEPOSIT_PAID: 1003,
  PRESALE_PAID: 1004,
  PRESALE_NO_ASSISTANT: 1005,
  NO_DEPOSIT_NEEDED: 1006,
  CLOSED: 1007,
  NOT_ELIGIBLE: 1008,
  RETRAIN_SOLD_OUT: 1009,
  TOO_FEW_CREDITS: 1010,
  DEPOSIT: 1011,
  PRESALE: 1012,
  PRESALE_BALANCE: 1013,
  FULL_PRICE: 1014,
  BALANCE: 1015,
  RETRAIN: 1016,
  EXCHANGE: 1017,
  NO_ASSISTANT: 1018,
  SIGNED_UP: 1019,
} as const

/** `activityType` of form data and orders. */
export const CLASS_KIND = { PRESALE: 0, OFFLINE: 1, ONLINE: 2 } as const
/** What an invitation is for; the first two are also the `presellType`. */
export const INVITE_KIND = { DEPOSIT: 1, PRESALE: 2, RUN: 3 } as const
export const TICKET_TYPE = { DEPOSIT: 1, PLACE: 2, RETRAIN: 3, VOUCHER: 4 } as const
export const TICKET_CODE = { NOT_RATED: 300007, STUDENT_GONE: 340035, SIGN_UP_CLOSED: 370001 } as const

export interface ClassIntro {
  /** One of `INTRO_STATUS`. */
  type?: number
  /** The serving assistant's. */
  headImg?: string
  name?: string
  presellImg?: string
  activityTitle?: string
  activityImg?: string
  videoUrl?: string
  videoImgUrl?: string
  bannerImg?: string
  bannerUrl?: string
}

export interface CompanionConf {
  startAge?: number | ''
  endAge?: number | ''
  description?: string
}

export interface ClassOrderLog {
  canSettingCompanion?: Flag
  companionName?: string
  companionIdCard?: string
  companionGradeId?: number
  companionConf?: CompanionConf
  serverTime?: number
}

export interface Grade {
  id: number
  name: string
}

export interface OfflineSignUpInfo {
  telephone?: string
  name?: string
  idNumber?: string
  price?: Yuan
  originalPrice?: Yuan
  discountAmount?: Yuan
  discountDesc?: string
  payType?: number
  typeId?: number
  /** The credits that it takes. */
  creditHour?: number
  presellTitle?: string
  activityTitle?: string
  /** There when a child may come along. */
  companionConf?: CompanionConf
  serverTime?: number
}

export const ORDER_REFUSAL = { PRICE: 1, CLOSED: 2, OWN_IDENTITY: 3, IDENTITY_USED: 4, CHILD_IDENTITY: 5 } as const

export interface OfflineOrderResult {
  /** One of `ORDER_REFUSAL`, if it was turned down. */
  type?: number
  orderCode?: string
  orderId?: number
  ticketType?: number
  activityId?: number
  /** `false`: there is nothing to pay. */
  isPay?: boolean
}

export interface OfflineTicketApplyInfo {
  mainImg?: string
  ticketPrice?: Yuan
  telphone?: string
  name?: string
  idNumber?: string
  userScore?: number
  ticketScore?: number
  ticketNumber?: number
}

export interface OfflineTicketOrderResult {
  type?: number
  orderNo?: string
  id?: number
}

export interface FreeSignUp {
  /** 1: accepted. */
  state?: number
  id?: number
  orderType?: number
}

/** Stars from 1 to 5, by what they are for. */
export type Rating = Partial<Record<'assistant' | 'meeting' | 'studentShare' | 'teacher', number>> & {
  opinion?: string
}

export interface ClassRating {
  permission?: Flag
  ticketScorePojo?: Rating
}

export interface TicketListItem {
  ticketId: number
  orderId?: number
  ticketType?: number
  title?: string
  site?: string
  usefulTime?: Time
  ticketNo?: string
  upgraded?: Flag
}

export interface TicketList {
  /** The server knows the member's legal name. */
  identify?: Flag
  ticketList?: TicketListItem[]
}

/** A ticket's state as its holder sees it. */
export const STAMP = { USED: 1, SIGNED_IN: 2, REFUNDED: 3, POSTPONED: 4 } as const

export interface OfflineTicket {
  title?: string
  ticketStatus?: number
  ticketType?: number
  phone?: string
  name?: string
  idCard?: string
  recommendName?: string
  companion?: { name?: string; idCard?: string }
}

export const STUDENT_ORDER = { DEPOSIT: 1, OPEN: 2, DONE: 3, REFUNDED: 4 } as const
/** A ticket's state as staff see it: other numbers than `STAMP`. */
export const STUDENT_TICKET = { FREE: 0, SIGNED_UP: 1, SIGNED_IN: 2, POSTPONED: 3 } as const

export interface StudentOrderRow {
  orderId: number
  strategyName?: string
  status?: number
  headImg?: string
  name?: string
  freeCount?: number
  phone?: string
  createTime?: Time
  /** 1 while the account exists. */
  memberStatus?: number
}

export interface StudentOrders {
  totalCount?: number
  studentList?: StudentOrderRow[]
}

export interface Strategies {
  strategyList?: Array<{ strategyId: number; strategyName: string }>
}

export interface StudentTicket {
  ticketId: number
  title?: string
  ticketStatus?: number
  usefulTime?: Time
}

export interface StudentOrderDetail extends Omit<StudentOrderRow, 'orderId'> {
  nickname?: string
  idCard?: string
  ticketList?: StudentTicket[]
}

export interface OpenActivities {
  activityList?: Array<{ activityId: number; activityName: string; typeId: number }>
}

export interface InviteActivityType {
  typeId: number
  typeName: string
  strategyId: number
  /** `CLASS_KIND.OFFLINE`, or a run that opens on the class landing page. */
  activityType?: number
}

export interface InviteActivityContent {
  activityId?: number
  activityName: string
  /** One of `INVITE_KIND`. */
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

export const SIGN_IN = { OPEN: 1, DONE: 2, STRANGER: 3 } as const

export interface OfflineSignInInfo {
  title?: string
  signInState?: number
  headimgurl?: string
  name?: string
  telphone?: string
  idNumber?: string
  professorName?: string
  checkType?: number
}
