import type { Flag } from './common'

/**
 * Tickets to practical classes: how they are sold, used, and managed by staff. A class (`strategyId`) takes place several
 * times. Each of these times is an activity (`activityId`). A presale ticket is for a class whose next activity isn't fixed.
 */

type Yuan = number | string
type Time = number | string

/** What the user can do about a class. Those from `DEPOSIT` to `EXCHANGE` are also the `payType` of a sign-up. */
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

/** `activityType` of activities and orders. */
export const ACTIVITY_TYPE = { PRESALE: 0, OFFLINE: 1, ONLINE: 2 } as const
/** `type` of an invitation. The first two are also the `presellType` of a sign-up. */
export const INVITATION_TYPE = { DEPOSIT: 1, PRESALE: 2, ACTIVITY: 3 } as const
/** `ticketType`: deposits and vouchers are kept among the tickets, too. */
export const TICKET_TYPE = { DEPOSIT: 1, PLACE: 2, RETRAIN: 3, VOUCHER: 4 } as const
/** Codes with which the server rejects a request. */
export const TICKET_ERROR = { NOT_RATED: 300007, STUDENT_DELETED: 340035, SIGN_UP_CLOSED: 370001 } as const

export interface ClassIntro {
  /** One of `INTRO_STATUS`. */
  type?: number
  /** Picture and name of the user's assistant. */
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
  /** The credits that the user needs to sign up. */
  creditHour?: number
  presellTitle?: string
  activityTitle?: string
  /** Only if the user can bring a child. */
  companionConf?: CompanionConf
  serverTime?: number
}

/** `type` of the response to an order: why the server has rejected it. */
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
  ticketType?: number
  activityId?: number
  /** `false` if there is nothing to pay. */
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
  /** 1 if the server has accepted the exchange. */
  state?: number
  id?: number
  orderType?: number
}

/** From 1 to 5 stars for each criterion, and a text. */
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
  /** The server knows the user's legal name. */
  identify?: Flag
  ticketList?: TicketListItem[]
}

/** `ticketStatus` for the holder of a ticket. */
export const TICKET_STATUS = { USED: 1, SIGNED_IN: 2, REFUNDED: 3, POSTPONED: 4 } as const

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

/** `status` of a student's order. */
export const STUDENT_ORDER_STATUS = { DEPOSIT: 1, OPEN: 2, DONE: 3, REFUNDED: 4 } as const
/** `ticketStatus` for staff. The numbers differ from those for the holder. */
export const STUDENT_TICKET_STATUS = { UNUSED: 0, SIGNED_UP: 1, SIGNED_IN: 2, POSTPONED: 3 } as const

export interface StudentOrderRow {
  orderId: number
  strategyName?: string
  status?: number
  headImg?: string
  name?: string
  /** How many tickets the student hasn't used. */
  freeCount?: number
  phone?: string
  createTime?: Time
  /** 1, or 0 if the student's account has been deleted. */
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
  /** One of `ACTIVITY_TYPE`. */
  activityType?: number
}

export interface InviteActivityContent {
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

/** `signInState` of a student at the venue. `NO_TICKET` is for other users. */
export const SIGN_IN_STATE = { OPEN: 1, DONE: 2, NO_TICKET: 3 } as const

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
