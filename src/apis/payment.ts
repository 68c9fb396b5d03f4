import { endpoint } from './endpoint'

export const shopOrderPay = endpoint('/shopOrderPay')
export const orderPayQuery = endpoint('/orderPayQuery')
export const callWeixin = endpoint('/callWeixin')

export const aliPayOrder = endpoint('/aliPayOrder')
export const aliPayPracticeOrder = endpoint('/aliPayPracticeOrder')
export const payConfirm = endpoint('/payConfirm')
export const aliPayTrainOrder = endpoint('/aliPayTrainOrder')

export const getPayType = endpoint('/queryPayList')
export const examRegistrationPrePay = endpoint('/certExamOrderPay')
export const examRegistrationAliPay = endpoint('/aliPayCertExamOrder')
