/**
 * Performance sheets (业绩统计) are sales figures. They list what was sold in a period (期次): one activity of a practical
 * class, or one training. Assistants see their own sales. Companies see the sales of all their assistants and the
 * commissions, and confirm each period. Field names are the server's.
 */

import type { CodeOf } from '@/utils/codes'
import type { Amount } from '@/utils/prices'

/**
 * What a buyer of a class has done: exchanged a voucher for a ticket, signed up to attend the class again, or signed up
 * for the first time.
 */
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

/** The `state` of a sale of a training. */
export const TRAINING_SALE_STATE = { NOT_SIGNED_IN: 0, SIGNED_IN: 1, REFUNDED: 2 } as const

/** The `status` of a deduction because of a refund. */
export const REFUND_DEDUCTION_STATUS = 1

/** A practical class, which the server calls a "strategy", with its activities. */
export interface PerformanceStrategy {
  strategyId: number
  strategyName?: string
  /** Activities of different types can have the same id, so `id` and `activiteType` together identify an activity. */
  activites?: Array<{ id: number; title?: string; activiteType?: number }>
}

/** A training, as an option in the filter of the sheet. */
export interface TrainingOption {
  ticketId: number
  title?: string
}

/** An assistant, as an option in the filter of the sheet. */
export interface AssistantOption {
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
  /** Whether the amount was reduced, for example by refunds. */
  hasAbatement?: boolean
  /** The id of the account. */
  publicId?: number
}

/**
 * The figures of a performance sheet. Only companies get commissions. `Actual` amounts are what is left after
 * deductions. A `…Company` list divides an amount among the company's accounts.
 */
export interface PerformanceCountView {
  /** The sum of all sales. */
  countPerformance?: Amount
  /** The number of buyers. */
  personQuantity?: number
  /** The commission for the company's own sales. */
  countCommission?: Amount
  countCommissionCompany?: CompanyAmountRow[]
  /** The commission for the sales of companies that this company has recommended. */
  countRecommendCommission?: Amount
  countRecommendCommissionCompany?: CompanyAmountRow[]
  countActualCommission?: Amount
  countActualCommissionCompany?: CompanyAmountRow[]
  countActualRecommendCommission?: Amount
  countActualRecommendCommissionCompany?: CompanyAmountRow[]
}

/** What sales and deductions have in common. Times are in ms. */
interface SaleFields {
  buyerName?: string
  mobile?: string
  commission?: Amount
  payAmount?: Amount
  payTime?: number
  refundTime?: number
  /** The assistant who has sold the ticket. */
  saleUserName?: string
}

/** One sale. */
export interface PerformanceRecord extends SaleFields {
  refundPrice?: Amount

  // Only for classes

  type?: CodeOf<typeof SALE_TYPE>
  /** 1 if the company has confirmed the period. */
  isConfirm?: number
  /** 1 if the sale was refunded. */
  orderState?: number

  // Only for trainings

  state?: CodeOf<typeof TRAINING_SALE_STATE>
}

export interface ConfirmationStatus {
  status?: CodeOf<typeof PERIOD_STATUS>
  /** How many seconds the company has left to confirm the period. */
  remainingTime?: number
}

/**
 * One deduction from a commission. If it is from the company's own sales, `buyerName` is set. If it is from the sales
 * of a company that it has recommended, `companyName` is set.
 */
export interface DeductionRecord extends SaleFields {
  title?: string
  /** Whether a refund is the reason: see `REFUND_DEDUCTION_STATUS`. */
  status?: number
  refundAmount?: Amount
  totalPrice?: Amount
  companyName?: string
}

export interface DeductionDetail {
  deductionsAmount?: Amount
  deductionsList?: DeductionRecord[]
}

/** The sales of a recommended company in all periods, and the commission for them. */
export interface RecommendedCompanyTotal {
  saleCompanyName?: string
  saleAmount?: Amount
  profitAmount?: Amount
}

/** The sales of a recommended company in one period, and the commission for them. */
export interface RecommendedCompanySales {
  companyName?: string
  countPerformance?: Amount
  recommendCommission?: Amount
}

// The platform's names for these types.
export type {
  AssistantOption as SalesTerm,
  TrainingOption as TicketTerm,
  RecommendedCompanyTotal as RecommendCompanyItem,
  RecommendedCompanySales as RecommendCommissionItem,
}
