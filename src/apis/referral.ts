/**
 * Endpoints for users who recommend or sell something. The server's developers use the same names, so these can't
 * change (see `endpoint.ts`).
 *
 * In the names for performance sheets, "sales" stands for the sheet of one assistant, and "company" for that of the
 * manager, who sees all assistants.
 */

import { endpoint } from './endpoint'
import type {
  ActivityProfit,
  ActivityProfitItem,
  PracticeTypeItem,
  ProfitListPage,
} from './records/assistantCommissions'
import type {
  ConfirmationStatus,
  DeductionDetail,
  PerformanceCountView,
  PerformanceRecord,
  PerformanceStrategy,
  RecommendCommissionItem,
  SalesTerm,
  TicketTerm,
} from './records/performanceSheets'
import type {
  FansPage,
  PosterColumnGroup,
  RecommendLearningPage,
  RecommendPoster,
  ReferrerCandidate,
  TeamPoster,
} from './records/referral'

// Referrers and fans: a referrer has invited their fans to the app

/** Changes the user's referrer. The misspelling is the server's. */
export const changeRecommond = endpoint('/changeRecommond')
/** The users whom the user has invited. */
export const getFansList = endpoint<FansPage>('/vlmr/growup/v1.0/getFansList')

// Invitations

/** What the user can recommend, and the reward for each purchase. */
export const recommendLearning = endpoint<RecommendLearningPage>('/vlmr/memberIndex/3.8.600/recommendLearning')
/** The poster for one of these recommendations. */
export const posterQrCode = endpoint<RecommendPoster>('/vlmr/memberIndex/3.8.600/posterQrCode')
/** The columns for which the user can create a team poster. */
export const getColumnRelative = endpoint<PosterColumnGroup[]>('/vlmr/web/study/getColumnRelative')
/** The users who can be named as the referrer on a team poster. */
export const getPromoteList = endpoint<ReferrerCandidate[]>('/vlmr/web/study/getPromoteList')
/** The team poster. */
export const teamInvitePoster = endpoint<TeamPoster>('/vlmr/web/study/teamInvitePoster')

// Commissions of assistants, who sell tickets to practical classes

/** The students who have bought from the user, and the commissions for them. */
export const practiceProfitList = endpoint<ProfitListPage>('/vlmr/study/practice/3.8.400/practiceProfitList')
/** The classes for which the user has sold tickets. */
export const getAllPracticeType = endpoint<PracticeTypeItem[]>('/vlmr/study/practice/3.8.400/getAllPracticeType')
/** The commissions for each activity of a class. */
export const activityProfitList = endpoint<ActivityProfitItem[]>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitList',
)
/** The commissions for one activity. */
export const activityProfitDetails = endpoint<ActivityProfit & ProfitListPage>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitDetails',
)

// Performance sheets for practical classes: what was sold in a period

/** Whether the user is a manager, who sees the sales of the whole company. */
export const hasRole = endpoint<boolean>('/practice/distribution/hasRole')
/** The classes with their activities. There is a sheet for each activity. */
export const strategySearchTerm = endpoint<PerformanceStrategy[]>('/practice/distribution/strategySearchTerm')
/** The assistants by whom a manager can filter the sheet. */
export const salesSearchTerm = endpoint<SalesTerm[]>('/practice/distribution/salesSearchTerm')
/** The totals of one assistant. */
export const renderSalesCountView = endpoint<PerformanceCountView>('/practice/distribution/renderSalesCountView')
/** The totals of all assistants. */
export const renderCompanyCountView = endpoint<PerformanceCountView>('/practice/distribution/renderCompanyCountView')
/** Those who have bought from one assistant. */
export const renderSalesPageView = endpoint<PerformanceRecord[]>('/practice/distribution/renderSalesPageView')
/** Those who have bought from any assistant. */
export const renderCompanyListPage = endpoint<PerformanceRecord[]>('/practice/distribution/renderCompanyList')
/** What is deducted from the commissions. */
export const companyCommissionDeductionsDetail = endpoint<DeductionDetail>(
  '/practice/distribution/companyCommissionDeductionsDetail',
)
/** The commissions for companies that the user's company has recommended. */
export const renderCompanyRecommend = endpoint<{ recommendCommissions?: RecommendCommissionItem[] }>(
  '/practice/distribution/renderCompanyRecommend',
)
/** What is deducted from these commissions. */
export const companyRecommendDeductionsDetail = endpoint<DeductionDetail>(
  '/practice/distribution/companyRecommendDeductionsDetail',
)
/** Whether the period has been confirmed. */
export const readyConfirm = endpoint<ConfirmationStatus>('/practice/distribution/4.2.300/readyConfirm')
/** Confirms the figures of the period. */
export const confirm = endpoint('/practice/distribution/confirm')

// Performance sheets for trainings, with the same responses

/** The trainings that have a sheet. */
export const trainingTicketSearchTerm = endpoint<TicketTerm[]>('/training/distribution/ticketSearchTerm')
export const trainingSalesSearchTerm = endpoint<SalesTerm[]>('/training/distribution/salesSearchTerm')
export const trainingRenderSalesCountView = endpoint<PerformanceCountView>(
  '/training/distribution/renderSalesCountView',
)
export const trainingRenderCompanyCountView = endpoint<PerformanceCountView>(
  '/training/distribution/renderCompanyCountView',
)
export const trainingRenderSalesPageView = endpoint<PerformanceRecord[]>('/training/distribution/renderSalesPageView')
export const trainingRenderCompanyList = endpoint<PerformanceRecord[]>('/training/distribution/renderCompanyList')
/** What is deducted from the commissions for trainings. */
export const companyDeductionsDetail = endpoint<DeductionDetail>('/training/distribution/companyDeductionsDetail')
export const trainingReadyConfirm = endpoint<ConfirmationStatus>('/training/distribution/readyConfirm')
/** Confirms the figures of the period, like `confirm`. */
export const trainingRegistrationConfirm = endpoint('/training/distribution/confirm')
