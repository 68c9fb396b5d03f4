import { endpoint } from './endpoint'

export const strategySearchTerm = endpoint('/practice/distribution/strategySearchTerm')
export const hasRole = endpoint<boolean>('/practice/distribution/hasRole')
export const renderSalesCountView = endpoint('/practice/distribution/renderSalesCountView')
export const renderCompanyCountView = endpoint('/practice/distribution/renderCompanyCountView')
export const renderSalesPageView = endpoint('/practice/distribution/renderSalesPageView')
export const salesSearchTerm = endpoint('/practice/distribution/salesSearchTerm')
export const confirm = endpoint('/practice/distribution/confirm')
export const renderCompanyRecommend = endpoint('/practice/distribution/renderCompanyRecommend')
export const companyRecommendDeductionsDetail = endpoint('/practice/distribution/companyRecommendDeductionsDetail')
export const companyCommissionDeductionsDetail = endpoint('/practice/distribution/companyCommissionDeductionsDetail')

export const readyConfirm = endpoint('/practice/distribution/4.2.300/readyConfirm')
export const renderCompanyListPage = endpoint('/practice/distribution/renderCompanyList')

export const companyDeductionsDetail = endpoint('/training/distribution/companyDeductionsDetail')

export const trainingRegistrationConfirm = endpoint('/training/distribution/confirm')
export const trainingReadyConfirm = endpoint('/training/distribution/readyConfirm')
export const trainingRenderCompanyCountView = endpoint('/training/distribution/renderCompanyCountView')
export const trainingRenderCompanyList = endpoint('/training/distribution/renderCompanyList')
export const trainingRenderSalesCountView = endpoint('/training/distribution/renderSalesCountView')
export const trainingRenderSalesPageView = endpoint('/training/distribution/renderSalesPageView')
export const trainingSalesSearchTerm = endpoint('/training/distribution/salesSearchTerm')
export const trainingTicketSearchTerm = endpoint('/training/distribution/ticketSearchTerm')
