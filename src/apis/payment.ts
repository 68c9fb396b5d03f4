/** Endpoints that prepare a payment with WeChat, Alipay or a bank card. */

import { endpoint } from './endpoint'
import type { AssistantCard, BankCard, Prepayment } from './records/payment'

export const memberQueryCardList = endpoint<BankCard[] | null>('/vlmr/web/4.3.300/member/queryCardList')
export const memberSaveCardConfirm = endpoint('/vlmr/web/4.3.300/member/saveCardConfirm')
export const memberSaveCardSendSms = endpoint<string>('/vlmr/web/4.3.300/member/saveCardSendSms')
export const unBindCard = endpoint('/vlmr/web/4.3.300/member/unBindCard')
export const shopOrderPay = endpoint<Prepayment>('/shopOrderPay')
export const orderPayQuery = endpoint<string>('/orderPayQuery')
export const callWeixin = endpoint<Prepayment>('/callWeixin')
export const aliPayOrder = endpoint<string>('/aliPayOrder')
export const aliPayPracticeOrder = endpoint<string>('/aliPayPracticeOrder')
export const payConfirm = endpoint('/payConfirm')
export const aliPayTrainOrder = endpoint<string>('/aliPayTrainOrder')
export const getPayType = endpoint<Array<number | string> | null>('/queryPayList')
export const examRegistrationPrePay = endpoint<Prepayment>('/certExamOrderPay')
export const examRegistrationAliPay = endpoint<string>('/aliPayCertExamOrder')
export const callWeixinPractice = endpoint<Prepayment>('/vlmr/study/practice/3.8.400/callWeixinPractice')
export const pushQRCode = endpoint<AssistantCard | null>('/vlmr/web/study/v1.0/pushQRCode')
