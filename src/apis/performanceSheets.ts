/**
 * Endpoints for performance sheets: what assistants have sold in a period, and their commissions. In the names, "sales"
 * stands for the sheet of one assistant, and "company" for that of the manager, who sees all assistants. The names are
 * the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type {
  ConfirmationStatus,
  DeductionDetail,
  PerformanceCountView,
  PerformanceRecord,
  PerformanceStrategy,
  RecommendedCompanySales,
  AssistantOption,
  TrainingOption,
} from './records/performanceSheets'

// Sheets for practical classes

/** Whether the user is a manager, who sees the sales of the whole company. */
export const hasRole = endpoint<boolean>('/practice/distribution/hasRole')
/** The classes with their activities. There is a sheet for each activity. */
export const strategySearchTerm = endpoint<PerformanceStrategy[]>('/practice/distribution/strategySearchTerm')
/** The assistants by whom a manager can filter the sheet. */
export const salesSearchTerm = endpoint<AssistantOption[]>('/practice/distribution/salesSearchTerm')
/** The totals of one assistant. */
export const renderSalesCountView = endpoint<PerformanceCountView>('/practice/distribution/renderSalesCountView')
/** The totals of all assistants. */
export const renderCompanyCountView = endpoint<PerformanceCountView>('/practice/distribution/renderCompanyCountView')
/** Those who have bought from one assistant. */
export const renderSalesPageView = endpoint<PerformanceRecord[]>('/practice/distribution/renderSalesPageView')
/** Those who have bought from any assistant. */
export const renderCompanyListPage = endpoint<PerformanceRecord[]>('/practice/distribution/renderCompanyList')
/** What is deducted from the commissions for practical classes. */
export const companyCommissionDeductionsDetail = endpoint<DeductionDetail>(
  '/practice/distribution/companyCommissionDeductionsDetail',
)
/** The commissions for companies that the user's company has recommended. */
export const renderCompanyRecommend = endpoint<{ recommendCommissions?: RecommendedCompanySales[] }>(
  '/practice/distribution/renderCompanyRecommend',
)
/** What is deducted from the commissions for recommended companies. */
export const companyRecommendDeductionsDetail = endpoint<DeductionDetail>(
  '/practice/distribution/companyRecommendDeductionsDetail',
)
/** Whether the period has been confirmed. */
export const readyConfirm = endpoint<ConfirmationStatus>('/practice/distribution/4.2.300/readyConfirm')
/** Confirms the figures of the period. */
export const confirm = endpoint('/practice/distribution/confirm')

// Sheets for trainings, with the same responses

/** The trainings that have a sheet. */
export const trainingTicketSearchTerm = endpoint<TrainingOption[]>('/training/distribution/ticketSearchTerm')
export const trainingSalesSearchTerm = endpoint<AssistantOption[]>('/training/distribution/salesSearchTerm')
export const trainingRenderSalesCountView = endpoint<PerformanceCountView>(
  '/training/distribution/renderSalesCountView',
)
export const trainingRenderCompanyCountView = endpoint<PerformanceCountView>(
  '/training/distribution/renderCompanyCountView',
)
export const trainingRenderSalesPageView = endpoint<PerformanceRecord[]>('/training/distribution/renderSalesPageView')
export const trainingRenderCompanyList = endpoint<PerformanceRecord[]>('/training/distribution/renderCompanyList')
/** What is deducted from the commissions for trainings only, in spite of the name. */
export const companyDeductionsDetail = endpoint<DeductionDetail>('/training/distribution/companyDeductionsDetail')
export const trainingReadyConfirm = endpoint<ConfirmationStatus>('/training/distribution/readyConfirm')
/** Confirms the figures of the period, like `confirm`. */
export const trainingRegistrationConfirm = endpoint('/training/distribution/confirm')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { hasRole as loadIsManager, strategySearchTerm as getSheetClasses }
