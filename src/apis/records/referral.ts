import type { Amount } from '@/utils/prices'

/** A user whose promoter is the user who is logged in. */
export interface Fan {
  id: number
  userId: number
  headimgurl?: string
  nickname?: string
  levelName?: string
  /** The fan can't change the promoter any more. */
  ischange?: boolean
  /** 1 if the fan has self-checks that the promoter can see. */
  checkself?: number
  telephone?: string
  /** 1 if the fan allows the promoter to see the phone number. */
  otherCanSeetelephone?: number
  /** When the user became a fan, in seconds and in milliseconds. */
  registerTimeSecond?: number
  recommendDatetime?: number | string
  totalCost?: Amount
  /** How many fans the fan has. */
  funsCounts?: number
}

export interface FansPage {
  fansList?: Fan[]
  fanscount?: number
  hasTelPermission?: boolean
}

export const FAN_SORT = { TIME: '0', SPENDING: '1', FANS: '2', PHONE: '3' } as const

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
  rewardType?: number
  totalReward?: Amount
  usefulReward?: Amount
  columnList?: RecommendColumn[]
}

export const INVITATION = { VIP: 1, COLUMN: 2 } as const

export interface RecommendPoster {
  backgroundImg?: string
  headImg?: string
  name?: string
}

export interface PosterColumnGroup {
  name?: string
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

export interface SelectionActivityShare {
  shareName?: string
  shareContent?: string
  shareImg?: string
  toShareImg?: string
  toShareBut?: string
  type?: number
}

export interface PracticeShareItem {
  shareTitle?: string
  practiceStage?: string
  transactionTime?: number
  studentId?: number
  activiteId?: number
}

/* Commissions for classes. */

export const SIGN_IN = { ANY: 0, NOT_YET: 1, DONE: 2 } as const

interface ProfitTotals {
  finishTotalMoney?: Amount
  noSignInTotalMoney?: Amount
}

export interface ActivityKeys {
  activityType?: number
  strategyId?: number
  typeId?: number
}

export interface ProfitStudentItem extends ActivityKeys {
  userImageUrl?: string
  name?: string
  telephone?: string
  /** One of `SIGN_IN`. */
  state?: number
  /** The commission. */
  money?: Amount
  price?: Amount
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
  oldSignUpTotal?: number | string
}

export interface ActivityProfitItem extends ActivityProfit, ActivityKeys {
  id?: number
}

export interface PracticeTypeItem {
  typeId: number
  typeName?: string
}

/* The sales sheets of companies and assistants. */

export const SALE_KIND = { EXCHANGE: 1, REPEAT: 2, NEW: 3 } as const
export const PERIOD_STATUS = { TOO_EARLY: 1, OPEN: 2, CONFIRMED: 3, NEGATIVE: 4 } as const
export const VERDICT = { RIGHT: 1, WRONG: 3 } as const
export const TICKET_SALE = { NOT_SIGNED_IN: 0, SIGNED_IN: 1, REFUNDED: 2 } as const

export interface PerformanceStrategy {
  strategyId: number
  strategyName?: string
  /** Activities of different types can have the same id. */
  activites?: Array<{ id: number; title?: string; activiteType?: number }>
}

export interface TicketTerm {
  ticketId: number
  title?: string
}

export interface SalesTerm {
  salesUserId: number
  salesUserName?: string
}

/** An amount on one account of a company. For classes its name is in `companyName`, for trainings in `companyPublicName`. */
export interface CompanyAmountRow {
  companyName?: string
  companyPublicName?: string
  amount?: Amount
  /** The amount was reduced, for example by refunds. */
  hasAbatement?: boolean
  publicId?: number
}

export interface PerformanceCountView {
  countPerformance?: Amount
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

interface Purchase {
  buyerName?: string
  mobile?: string
  commission?: Amount
  payAmount?: Amount
  payTime?: number
  refundTime?: number
  saleUserName?: string
}

export interface PerformanceRecord extends Purchase {
  /** One of `SALE_KIND`. */
  type?: number
  isConfirm?: number
  /** 1 if the sale was refunded. */
  orderState?: number
  refundPrice?: Amount
  /** For trainings: one of `TICKET_SALE`. */
  state?: number
}

export interface ConfirmationStatus {
  status?: number
  /** In seconds. */
  remainingTime?: number
}

/** What has reduced an amount. For a commission it contains the buyer, for a recommendation the company. */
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

export interface RecommendCompanyItem {
  saleCompanyName?: string
  saleAmount?: Amount
  profitAmount?: Amount
}

export interface RecommendCommissionItem {
  companyName?: string
  countPerformance?: Amount
  recommendCommission?: Amount
}
