import type { Amount } from '@/utils/prices'

/**
 * What users get for inviting others: fans, rewards, and commissions for selling classes. A user's referrer (推荐人) is
 * the person who has invited them, and the user is one of the referrer's fans (粉丝). Field names are the server's.
 */

// Fans

/**
 * A fan of the user who is logged in. For fans of another user, the server sends only the name, the avatar and the
 * times.
 */
export interface Fan {
  id: number
  userId: number
  headimgurl?: string
  nickname?: string
  /** Such as "学员". */
  levelName?: string
  /** Contrary to its name, this is true if the fan can't choose another referrer any more. */
  ischange?: boolean
  /** 1 if the fan has self-checks that the referrer can see. */
  checkself?: number
  telephone?: string
  /** 1 if the fan allows the referrer to see the phone number. */
  otherCanSeetelephone?: number
  /** When the user became a fan, in seconds. */
  registerTimeSecond?: number
  /** The same time, in one of the forms that `parseTime` reads. */
  recommendDatetime?: number | string
  /** How much the fan has spent. */
  totalCost?: Amount
  /** How many fans the fan has. */
  funsCounts?: number
}

export interface FansPage {
  fansList?: Fan[]
  fanscount?: number
  /** The platform allows the user to see phone numbers. Each fan has to allow it, too. */
  hasTelPermission?: boolean
}

/** What a list of fans is sorted by. */
export const FAN_SORT = { TIME: '0', SPENDING: '1', FANS: '2', PHONE: '3' } as const

// Invitations to columns and to the membership

/** A column, or the membership, with the reward for inviting somebody who buys it. */
export interface RecommendColumn {
  /** 0 for the membership. */
  columnId: number
  teacherId?: number
  columnName?: string
  vision?: string
  coverImg?: string
  rewardPrice?: Amount
}

export interface RecommendLearningPage {
  userId?: number
  /** Whether the user is rewarded in beans or in money: one of `REWARD_TYPE`. */
  rewardType?: number
  totalReward?: Amount
  /** The part of the rewards that the user can still spend or withdraw. */
  usefulReward?: Amount
  columnList?: RecommendColumn[]
}

/** What a poster invites to. */
export const RECOMMEND_POSTER_TYPE = { MEMBERSHIP: 1, COLUMN: 2 } as const

export interface RecommendPoster {
  backgroundImg?: string
  /** The inviter's avatar. */
  headImg?: string
  /** The inviter's name. */
  name?: string
}

/** The columns of one type, for which a user can create posters. */
export interface PosterColumnGroup {
  name?: string
  /** One of `POSTER_TYPE`. */
  type?: number
  columnList?: Array<{ sourceId?: number; sourceName?: string }>
}

export interface TeamPoster {
  sourcePicture?: string
  qrCode?: string
  /** The inviter's name. */
  recommend?: string
}

/** What the page for choosing a referrer passes to `chooseValue` of the page below it. */
export interface ReferrerChoice {
  userId: number
  userName?: string
}

export interface ReferrerCandidate extends ReferrerChoice {
  userTel?: string
  userHead?: string
}

// Things that users share

/** How a campaign is shared, and what the page behind the shared link shows. */
export interface SelectionActivityShare {
  shareName?: string
  shareContent?: string
  /** The small picture in the shared message. */
  shareImg?: string
  /** The large picture on the page behind the link. */
  toShareImg?: string
  /** The picture on the button of that page. */
  toShareBut?: string
  /** 2 if the campaign's web page is on the main site, and not on the site for campaigns. */
  type?: number
}

/** A student's story about a practical class. */
export interface PracticeShareItem {
  shareTitle?: string
  practiceStage?: string
  transactionTime?: number
  studentId?: number
  /** The id of the activity. */
  activiteId?: number
}

// Commissions of an assistant, who sells tickets to practical classes. A class takes place several times: see
// `tickets.ts`. Each of these times is an activity.

/** The assistant has earned the commission for a student once the student has signed in at the class. */
export const COMMISSION_STATE = { ANY: 0, PENDING: 1, EARNED: 2 } as const

interface ProfitTotals {
  /** Commissions for students who have signed in. */
  finishTotalMoney?: Amount
  /** Commissions for students who haven't signed in yet. */
  noSignInTotalMoney?: Amount
}

/** The endpoints for an activity need these fields in addition to its id. */
export interface ActivityKeys {
  activityType?: number
  strategyId?: number
  typeId?: number
}

export interface ProfitStudentItem extends ActivityKeys {
  userImageUrl?: string
  name?: string
  telephone?: string
  /** One of `COMMISSION_STATE`, but never `ANY`. */
  state?: number
  /** The commission. */
  money?: Amount
  /** What the student has paid. */
  price?: Amount
  /** The student has exchanged a voucher for the ticket. */
  ticketExchange?: boolean | number
  payTime?: number | string
  activityTitle?: string
  activityId?: number
}

export interface ProfitListPage extends ProfitTotals {
  profitPojoList?: ProfitStudentItem[]
}

export interface ActivityProfit extends ProfitTotals {
  title?: string
  newSignUpTotal?: number | string
  /** How many students have attended the class before. */
  oldSignUpTotal?: number | string
}

export interface ActivityProfitItem extends ActivityProfit, ActivityKeys {
  id?: number
}

export interface PracticeTypeItem {
  typeId: number
  typeName?: string
}

// Performance sheets (业绩统计) list what was sold in a period (期次), which is one activity of a class or one training.
// Assistants see their own sales. Companies see those of all their assistants with the commissions, and confirm each
// period.

export const SALE_TYPE = { EXCHANGE: 1, RETRAIN: 2, NEW: 3 } as const

/** Whether a company can confirm a period. */
export const PERIOD_STATUS = {
  TOO_EARLY: 1,
  OPEN: 2,
  CONFIRMED: 3,
  /** The commission is negative after deductions, so there is nothing to confirm. */
  NEGATIVE: 4,
} as const

/** What a company says about the figures of a period. */
export const CONFIRMATION_TYPE = { CORRECT: 1, INCORRECT: 3 } as const

export const TICKET_STATE = { NOT_SIGNED_IN: 0, SIGNED_IN: 1, REFUNDED: 2 } as const

/** A class with its activities. */
export interface PerformanceStrategy {
  strategyId: number
  strategyName?: string
  /** Activities of different types can have the same id. */
  activites?: Array<{ id: number; title?: string; activiteType?: number }>
}

/** A training. */
export interface TicketTerm {
  ticketId: number
  title?: string
}

/** An assistant. */
export interface SalesTerm {
  salesUserId: number
  salesUserName?: string
}

/**
 * The part of an amount that belongs to one bank account of a company. The name of the account is in `companyName` for
 * classes, and in `companyPublicName` for trainings.
 */
export interface CompanyAmountRow {
  companyName?: string
  companyPublicName?: string
  amount?: Amount
  /** The amount was reduced, for example by refunds. */
  hasAbatement?: boolean
  /** The id of the account. */
  publicId?: number
}

/**
 * The figures of a performance sheet. Companies also get their commissions, for their own sales and for those of
 * companies that they have recommended. `Actual` amounts are what is left after deductions. A `…Company` list divides
 * an amount among accounts.
 */
export interface PerformanceCountView {
  /** The sum of all sales. */
  countPerformance?: Amount
  /** The number of buyers. */
  personQuantity?: number
  countCommission?: Amount
  countCommissionCompany?: CompanyAmountRow[]
  countRecommendCommission?: Amount
  countRecommendCommissionCompany?: CompanyAmountRow[]
  countActualCommission?: Amount
  countActualCommissionCompany?: CompanyAmountRow[]
  countActualRecommendCommission?: Amount
  countActualRecommendCommissionCompany?: CompanyAmountRow[]
}

/** Times are in ms. */
interface Purchase {
  buyerName?: string
  mobile?: string
  commission?: Amount
  payAmount?: Amount
  payTime?: number
  refundTime?: number
  /** The assistant who has sold the ticket. */
  saleUserName?: string
}

export interface PerformanceRecord extends Purchase {
  /** For classes: one of `SALE_TYPE`. */
  type?: number
  /** For classes: 1 if the company has confirmed the period. */
  isConfirm?: number
  /** For classes: 1 if the sale was refunded. */
  orderState?: number
  refundPrice?: Amount
  /** For trainings: one of `TICKET_STATE`. */
  state?: number
}

export interface ConfirmationStatus {
  /** One of `PERIOD_STATUS`. */
  status?: number
  /** How many seconds the company has left to confirm the period. */
  remainingTime?: number
}

/**
 * What has reduced a commission. For the company's own sales it contains the buyer, for recommended companies the
 * company.
 */
export interface DeductionRecord extends Purchase {
  title?: string
  /** 1 if the sale was refunded. */
  status?: number
  refundAmount?: Amount
  totalPrice?: Amount
  companyName?: string
}

export interface DeductionDetail {
  deductionsAmount?: Amount
  deductionsList?: DeductionRecord[]
}

/** A company that the user has recommended, with its sales and the user's share. */
export interface RecommendCompanyItem {
  saleCompanyName?: string
  saleAmount?: Amount
  profitAmount?: Amount
}

/** A company that the user has recommended, with its sales in one period and the user's share. */
export interface RecommendCommissionItem {
  companyName?: string
  countPerformance?: Amount
  recommendCommission?: Amount
}
