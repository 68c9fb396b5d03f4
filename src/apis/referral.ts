/** Endpoints for users who recommend something: invitations, fans and commissions. */

import { endpoint } from './endpoint'
import type {
  ActivityProfit,
  ActivityProfitItem,
  ConfirmationStatus,
  DeductionDetail,
  FansPage,
  PerformanceCountView,
  PerformanceRecord,
  PerformanceStrategy,
  PosterColumnGroup,
  PracticeShareItem,
  PracticeTypeItem,
  ProfitListPage,
  RecommendCommissionItem,
  RecommendCompanyItem,
  RecommendLearningPage,
  RecommendPoster,
  ReferrerCandidate,
  SalesTerm,
  SelectionActivityShare,
  TeamPoster,
  TicketTerm,
} from './records/referral'

export const hasRole = endpoint<boolean>('/practice/distribution/hasRole')

export const getSelectionActivityShare = endpoint<SelectionActivityShare>(
  '/vlmr/web/activity/v3.7/getSelectionActivityShare',
)

export const getPracticeShareList = endpoint<{ practiceShareList?: PracticeShareItem[] }>(
  '/vlmr/study/practice/getPracticeShareList',
)

export const practiceProfitList = endpoint<ProfitListPage>('/vlmr/study/practice/3.8.400/practiceProfitList')
export const getAllPracticeType = endpoint<PracticeTypeItem[]>('/vlmr/study/practice/3.8.400/getAllPracticeType')
export const activityProfitList = endpoint<ActivityProfitItem[]>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitList',
)
export const activityProfitDetails = endpoint<ActivityProfit & ProfitListPage>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitDetails',
)

export const changeRecommond = endpoint('/changeRecommond')
export const getFansList = endpoint<FansPage>('/vlmr/growup/v1.0/getFansList')

export const recommendLearning = endpoint<RecommendLearningPage>('/vlmr/memberIndex/3.8.600/recommendLearning')
export const posterQrCode = endpoint<RecommendPoster>('/vlmr/memberIndex/3.8.600/posterQrCode')
export const getColumnRelative = endpoint<PosterColumnGroup[]>('/vlmr/web/study/getColumnRelative')
export const getPromoteList = endpoint<ReferrerCandidate[]>('/vlmr/web/study/getPromoteList')
export const teamInvitePoster = endpoint<TeamPoster>('/vlmr/web/study/teamInvitePoster')

export const strategySearchTerm = endpoint<PerformanceStrategy[]>('/practice/distribution/strategySearchTerm')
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

export const rewardRecommendCompanyPend = endpoint<{ records?: RecommendCompanyItem[] }>(
  '/vlmr/growup/v1.0/rewardRecommendCompanyPend',
)
