import {
  companyCommissionDeductionsDetail,
  companyDeductionsDetail,
  companyRecommendDeductionsDetail,
} from '@/apis/distribution'

/** What was reduced: the values of `isCommissionDeduction` in the query of the page for deductions of a class. */
export const DEDUCTED_FROM = { COMMISSION: 1, RECOMMENDATION: 2 } as const

const CLASS_KEYS = ['activiteId', 'activiteType', 'publicId', 'queryConfirmRefund', 'salesUserId', 'strategyId']

/** The endpoint for each kind of deduction, and the keys of the page's query that are sent to it. */
export const DEDUCTIONS = {
  training: { load: companyDeductionsDetail, keys: ['salesUserId', 'ticketId', 'publicId'] },
  commission: { load: companyCommissionDeductionsDetail, keys: CLASS_KEYS },
  recommendation: { load: companyRecommendDeductionsDetail, keys: CLASS_KEYS },
}
