import { PAY_METHOD, QUERY_TYPE, type PayMethod } from '../../src/services/payCodes'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import {
  formatYuan,
  getCashCents,
  getOwnOrder,
  getPromoterId,
  isExpired,
  getOrders,
  payOrder,
  type Order,
} from '../database/payment/orders'
import { getOwnCards, sendBankSms, verifyBankSms } from './bank'
import { createPrepayId, parseMethod, scheduleNotice } from './paymentNotices'
import { isPaymentFound } from './paymentQuery'

/** Takes the money for orders, with WeChat, Alipay or a bank card. The cashier is a mini program in WeChat. */

const DEFAULT_METHODS: PayMethod[] = [PAY_METHOD.WECHAT, PAY_METHOD.ALIPAY, PAY_METHOD.CARD]
/** Products that can't be paid with the default methods. */
const METHODS_BY_QUERY_TYPE = new Map<number, PayMethod[]>([
  [QUERY_TYPE.TIP, [PAY_METHOD.CASHIER, PAY_METHOD.CARD]],
  [QUERY_TYPE.GOODS, [PAY_METHOD.WECHAT, PAY_METHOD.CARD]],
  [QUERY_TYPE.EXAM, [PAY_METHOD.CASHIER, PAY_METHOD.ALIPAY, PAY_METHOD.CARD]],
])

/** Returns the order that the user wants to pay. Rejects the call if the order can't be paid any more. */
function getPayableOrder(call: Call): Order {
  const { orderNO, orderCode, orderId } = call.fields
  // The endpoints that start a payment name the order in different ways.
  const order = getOwnOrder(call, orderNO || orderCode || orderId)
  if (order.state === 'paid') rejectRequest('订单已支付，请勿重复支付')
  if (order.state === 'closed' || isExpired(call.db, order)) rejectRequest('订单已关闭，请重新下单')
  // For some products, the app sends the promoter with the payment instead of the order.
  order.promoteId ??= getPromoterId(call)
  return order
}

/** Returns what the user confirms with the SMS code of the bank: the payment of this order with this card. */
function getCardPurpose(call: Call, { orderNo }: Order): string {
  const card = getOwnCards(call).find(({ agreeId }) => agreeId === call.fields.agreeId)
  if (!card) rejectRequest('银行卡未绑定，请重新选择')
  return `${orderNo} ${card.agreeId}`
}

/** Returns what the app needs to open WeChat. For a bank card, the bank sends an SMS code instead. */
function preparePayment(call: Call) {
  const order = getPayableOrder(call)
  const method = (Number(call.fields.payType) || PAY_METHOD.WECHAT) as PayMethod
  if (method === PAY_METHOD.CARD) {
    const text = `您正在支付${formatYuan(getCashCents(order))}元，验证码`
    const smsReference = sendBankSms(call, getCardPurpose(call, order), text)
    return { thpinfo: smsReference }
  }
  return {
    prepayId: createPrepayId(order, method),
    appId: 'wx-mock',
    partnerId: '1600000001',
    packageValue: 'Sign=WXPay',
    nonceStr: String(call.db.createId()),
    timeStamp: String(Math.floor(call.db.now() / 1000)),
    sign: 'mock',
  }
}

/** Returns the signed order with which the app opens Alipay. */
function createAlipayOrder(call: Call): string {
  const order = getPayableOrder(call)
  const content = {
    out_trade_no: order.orderNo,
    total_amount: formatYuan(getCashCents(order)),
    subject: order.title,
  }
  const fields = new URLSearchParams({
    app_id: '2021000000000001',
    method: 'alipay.trade.app.pay',
    biz_content: JSON.stringify(content),
    sign: 'mock',
  })
  return fields.toString()
}

/**
 * Finds the order in the data that the app has handed over to WeChat or Alipay. The data always contain the order's
 * number.
 */
function findOrderByPaymentData(db: Database, paymentData = ''): Order {
  return getOrders(db).find(({ orderNo }) => paymentData.includes(orderNo)) ?? rejectRequest('订单不存在')
}

export default defineEndpoints({
  getPayType: ({ fields }) => METHODS_BY_QUERY_TYPE.get(Number(fields.queryType)) ?? DEFAULT_METHODS,

  callWeixin: preparePayment,
  callWeixinPractice: preparePayment,
  shopOrderPay: preparePayment,
  examRegistrationPrePay: preparePayment,

  aliPayOrder: createAlipayOrder,
  aliPayPracticeOrder: createAlipayOrder,
  aliPayTrainOrder: createAlipayOrder,
  examRegistrationAliPay: createAlipayOrder,

  payConfirm: (call) => {
    const { thpinfo: smsReference, smsCode } = call.fields
    const order = getPayableOrder(call)
    verifyBankSms(call, getCardPurpose(call, order), smsReference, smsCode)
    payOrder(call.db, order, PAY_METHOD.CARD)
  },

  orderPayQuery: (call) => {
    const order = getOwnOrder(call, call.fields.orderNO)
    return isPaymentFound(call.db, order, call.fields) ? 'SUCCESS' : 'NOTPAY'
  },

  // The mocks of WeChat and Alipay call these two, not the app.
  '/channel/bill': {
    unsigned: ({ db, fields }) => {
      const order = findOrderByPaymentData(db, fields.order)
      if (order.state !== 'unpaid') rejectRequest('订单已支付或已关闭')
      return { title: order.title, orderNo: order.orderNo, amount: formatYuan(getCashCents(order)) }
    },
  },
  '/channel/notice': {
    unsigned: (call) => {
      const paymentData = call.fields.order
      scheduleNotice(call, findOrderByPaymentData(call.db, paymentData), parseMethod(paymentData))
    },
  },
})
