import { POST, type Fields } from '@/apis/http'

export const shopOrderPay = <T = unknown>(body?: Fields) => POST<T>('/shopOrderPay', body)
export const orderPayQuery = <T = unknown>(body?: Fields) => POST<T>('/orderPayQuery', body)
export const callWeixin = <T = unknown>(body?: Fields) => POST<T>('/callWeixin', body)

export const aliPayOrder = <T = unknown>(body?: Fields) => POST<T>('/aliPayOrder', body)
export const aliPayPracticeOrder = <T = unknown>(body?: Fields) => POST<T>('/aliPayPracticeOrder', body)
export const payConfirm = <T = unknown>(body?: Fields) => POST<T>('/payConfirm', body)
export const aliPayTrainOrder = <T = unknown>(body?: Fields) => POST<T>('/aliPayTrainOrder', body)

export const getPayType = <T = unknown>(body?: Fields) => POST<T>('/queryPayList', body)
export const examRegistrationPrePay = <T = unknown>(body?: Fields) => POST<T>('/certExamOrderPay', body)
export const examRegistrationAliPay = <T = unknown>(body?: Fields) => POST<T>('/aliPayCertExamOrder', body)
