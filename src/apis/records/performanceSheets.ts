import type { Amount } from '@/utils/prices'
// Performance sheets (业绩统计) list what was sold in a period (期次), which is one activity of a class or one training.
// Assistants see their own sales. Companies see those of all their assistants with the commissions, and confirm each
// period.

export const PERFORMANCE_SALE_TYPE = { EXCHANGE: 1, RETRAIN: 2, NEW: 3 } as const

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
  /** For classes: one of `PERFORMANCE_SALE_TYPE`. */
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
