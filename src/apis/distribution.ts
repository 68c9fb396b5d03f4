import { POST, type Fields } from '@/apis/http'

export const strategySearchTerm = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/strategySearchTerm', body)
export const hasRole = <T = unknown>(body?: Fields) => POST<T>('/practice/distribution/hasRole', body)
export const renderSalesCountView = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/renderSalesCountView', body)
export const renderCompanyCountView = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/renderCompanyCountView', body)
export const renderSalesPageView = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/renderSalesPageView', body)
export const salesSearchTerm = <T = unknown>(body?: Fields) => POST<T>('/practice/distribution/salesSearchTerm', body)
export const confirm = <T = unknown>(body?: Fields) => POST<T>('/practice/distribution/confirm', body)
export const renderCompanyRecommend = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/renderCompanyRecommend', body)
export const companyRecommendDeductionsDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/companyRecommendDeductionsDetail', body)
export const companyCommissionDeductionsDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/companyCommissionDeductionsDetail', body)

export const readyConfirm = <T = unknown>(body?: Fields) => POST<T>('/practice/distribution/4.2.300/readyConfirm', body)
export const renderCompanyListPage = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/distribution/renderCompanyList', body)

export const companyDeductionsDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/companyDeductionsDetail', body)

export const trainingRegistrationConfirm = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/confirm', body)
export const trainingReadyConfirm = <T = unknown>(body?: Fields) => POST<T>('/training/distribution/readyConfirm', body)
export const trainingRenderCompanyCountView = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/renderCompanyCountView', body)
export const trainingRenderCompanyList = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/renderCompanyList', body)
export const trainingRenderSalesCountView = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/renderSalesCountView', body)
export const trainingRenderSalesPageView = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/renderSalesPageView', body)
export const trainingSalesSearchTerm = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/salesSearchTerm', body)
export const trainingTicketSearchTerm = <T = unknown>(body?: Fields) =>
  POST<T>('/training/distribution/ticketSearchTerm', body)
