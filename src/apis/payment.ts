/** Endpoints for payments with WeChat, Alipay or a bank card. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type { AssistantContact, BankCard, Prepayment } from './records/payment'

/** The methods with which the user can pay. */
export const getPayType = endpoint<Array<number | string> | null>('/queryPayList')
/** Whether an order has been paid. */
export const orderPayQuery = endpoint<string>('/orderPayQuery')
/** The assistant whom the user can contact after a purchase. */
export const pushQRCode = endpoint<AssistantContact | null>('/vlmr/web/study/v1.0/pushQRCode')

// WeChat. There is one endpoint for each kind of order.

export const callWeixin = endpoint<Prepayment>('/callWeixin')
export const callWeixinPractice = endpoint<Prepayment>('/vlmr/study/practice/3.8.400/callWeixinPractice')
export const shopOrderPay = endpoint<Prepayment>('/shopOrderPay')
export const examRegistrationPrePay = endpoint<Prepayment>('/certExamOrderPay')

// Alipay. There is one endpoint for each kind of order.

export const aliPayOrder = endpoint<string>('/aliPayOrder')
export const aliPayPracticeOrder = endpoint<string>('/aliPayPracticeOrder')
export const aliPayTrainOrder = endpoint<string>('/aliPayTrainOrder')
export const examRegistrationAliPay = endpoint<string>('/aliPayCertExamOrder')

// Bank cards

export const memberQueryCardList = endpoint<BankCard[] | null>('/vlmr/web/4.3.300/member/queryCardList')
/** The bank sends the user a code, with which they confirm that the card is theirs. */
export const memberSaveCardSendSms = endpoint<string>('/vlmr/web/4.3.300/member/saveCardSendSms')
/** Adds a card. */
export const memberSaveCardConfirm = endpoint('/vlmr/web/4.3.300/member/saveCardConfirm')
/** Removes a card. */
export const unBindCard = endpoint('/vlmr/web/4.3.300/member/unBindCard')
/** Pays with the code that the bank has sent. */
export const payConfirm = endpoint('/payConfirm')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { pushQRCode as fetchAssistantCard }
