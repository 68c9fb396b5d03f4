import { endpoint } from './endpoint'
import type {
  ConfirmationStatus,
  DeductionDetail,
  PerformanceCountView,
  PerformanceRecord,
  PerformanceStrategy,
  RecommendCommissionItem,
  SalesTerm,
  TicketTerm,
} from './records/referral'

/** Endpoints for the commissions of users who recommend classes and trainings. */

export const strategySearchTerm = endpoint<PerformanceStrategy[]>('/practice/distribution/strategySearchTerm')
export const hasRole = endpoint<boolean>('/practice/distribution/hasRole')
export const renderSalesCountView = endpoint<PerformanceCountView>('/practice/distribution/renderSalesCountView')
export const renderCompanyCountView = endpoint<PerformanceCountView>('/practice/distribution/renderCompanyCountView')
export const renderSalesPageView = endpoint<PerformanceRecord[]>('/practice/distribution/renderSalesPageView')
export const salesSearchTerm = endpoint<SalesTerm[]>('/practice/distribution/salesSearchTerm')
export const confirm = endpoint('/practice/distribution/confirm')
export const renderCompanyRecommend = endpoint<{ recommendCommissions?: RecommendCommissionItem[] }>(
  '/practice/distribution/renderCompanyRecommend',
)
export const companyRecommendDeductionsDetail = endpoint<DeductionDetail>(
  '/practice/distribution/companyRecommendDeductionsDetail',
)
export const companyCommissionDeductionsDetail = endpoint<DeductionDetail>(
  '/practice/distribution/companyCommissionDeductionsDetail',
)

export const readyConfirm = endpoint<ConfirmationStatus>('/practice/distribution/4.2.300/readyConfirm')
export const renderCompanyListPage = endpoint<PerformanceRecord[]>('/practice/distribution/renderCompanyList')

export const companyDeductionsDetail = endpoint<DeductionDetail>('/training/distribution/companyDeductionsDetail')

export const trainingRegistrationConfirm = endpoint('/training/distribution/confirm')
export const trainingReadyConfirm = endpoint<ConfirmationStatus>('/training/distribution/readyConfirm')
export const trainingRenderCompanyCountView = endpoint<PerformanceCountView>(
  '/training/distribution/renderCompanyCountView',
)
export const trainingRenderCompanyList = endpoint<PerformanceRecord[]>('/training/distribution/renderCompanyList')
export const trainingRenderSalesCountView = endpoint<PerformanceCountView>(
  '/training/distribution/renderSalesCountView',
)
export const trainingRenderSalesPageView = endpoint<PerformanceRecord[]>('/training/distribution/renderSalesPageView')
export const trainingSalesSearchTerm = endpoint<SalesTerm[]>('/training/distribution/salesSearchTerm')
export const trainingTicketSearchTerm = endpoint<TicketTerm[]>('/training/distribution/ticketSearchTerm')
