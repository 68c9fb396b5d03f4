import {
  companyCommissionDeductionsDetail,
  companyDeductionsDetail,
  companyRecommendDeductionsDetail,
} from '@/apis/distribution'

/** The query's `isCommissionDeduction`. */
export const DEDUCTED_FROM = { COMMISSION: 1, RECOMMENDATION: 2 } as const

const OF_CLASS = ['activiteId', 'activiteType', 'publicId', 'queryConfirmRefund', 'salesUserId', 'strategyId']

/** Whom each kind asks, and which keys of the page's query it sends on. */
export const DEDUCTIONS = {
  training: { ask: companyDeductionsDetail, keys: ['salesUserId', 'ticketId', 'publicId'] },
  commission: { ask: companyCommissionDeductionsDetail, keys: OF_CLASS },
  recommendation: { ask: companyRecommendDeductionsDetail, keys: OF_CLASS },
}
