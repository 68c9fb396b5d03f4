import {
  companyCommissionDeductionsDetail,
  companyDeductionsDetail,
  companyRecommendDeductionsDetail,
} from '@/apis/performanceSheets'

/**
 * A company gets commissions for its own sales, and for those of companies that it has recommended. Deductions reduce
 * either kind, for example after a refund. The page with the deductions for classes has the kind in its query, as
 * `isCommissionDeduction`.
 */
export const COMMISSION_KIND = { OWN_SALES: 1, RECOMMENDED_COMPANIES: 2 } as const

const CLASS_QUERY_KEYS = ['activiteId', 'activiteType', 'publicId', 'queryConfirmRefund', 'salesUserId', 'strategyId']

/** The endpoint for each kind of deduction, and which values of the page's query are sent to it. */
export const DEDUCTION_SOURCES = {
  training: { load: companyDeductionsDetail, queryKeys: ['salesUserId', 'ticketId', 'publicId'] },
  classCommission: { load: companyCommissionDeductionsDetail, queryKeys: CLASS_QUERY_KEYS },
  classRecommendation: { load: companyRecommendDeductionsDetail, queryKeys: CLASS_QUERY_KEYS },
}
