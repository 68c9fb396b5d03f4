/**
 * The endpoints for mock payments with WeChat, Alipay, bank cards and the cashier, which is a mini program in WeChat.
 * No real money is involved.
 */

import { PAY_METHOD, QUERY_TYPE, type PayMethod } from '../../src/services/payCodes'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import {
  formatYuan,
  getAmountDue,
  getOwnOrder,
  getPromoterId,
  isExpired,
  payOrder,
  type Order,
} from '../database/payment/orders'
import { getCardsOfUser, sendBankSms, verifyBankSms } from './bank'
import { createPrepayId, findOrderByPaymentData, parsePaymentMethod, schedulePaymentNotice } from './paymentNotices'
import { isPaymentFound } from './paymentQuery'

const DEFAULT_METHODS: PayMethod[] = [PAY_METHOD.WECHAT, PAY_METHOD.ALIPAY, PAY_METHOD.CARD]

/** The methods for products that differ from the default. The app calls the type of a product `queryType`. */
const METHODS_BY_PRODUCT_TYPE = new Map<number, PayMethod[]>([
  [QUERY_TYPE.TIP, [PAY_METHOD.CASHIER, PAY_METHOD.CARD]],
  [QUERY_TYPE.GOODS, [PAY_METHOD.WECHAT, PAY_METHOD.CARD]],
  [QUERY_TYPE.EXAM, [PAY_METHOD.CASHIER, PAY_METHOD.ALIPAY, PAY_METHOD.CARD]],
])

/** Returns the order that the user wants to pay. Rejects the call if the order can't be paid any more. */
function getPayableOrder(call: Call): Order {
  const { orderNO, orderCode, orderId } = call.fields
  // The endpoints that start a payment name the order in different ways.
  const order = getOwnOrder(call, orderNO || orderCode || orderId)
  if (order.state === 'paid') throwRejection('订单已支付，请勿重复支付')
  if (order.state === 'closed' || isExpired(call.db, order)) throwRejection('订单已关闭，请重新下单')
  return order
}

/**
 * Adds the promoter to an order that has none yet. For some products, the app sends the promoter only when the user
 * starts to pay.
 */
function storePromoterIfMissing(call: Call, order: Order) {
  order.promoteId ??= getPromoterId(call)
}

/**
 * Returns a text for what the user confirms with an SMS code: the payment of this order with this card. The code can't
 * be used for anything else. Rejects the call if the card doesn't belong to the user.
 */
function getSmsPurpose(call: Call, { orderNo }: Order): string {
  const card = getCardsOfUser(call).find(({ agreeId }) => agreeId === call.fields.agreeId)
  if (!card) throwRejection('银行卡未绑定，请重新选择')
  return `${orderNo} ${card.agreeId}`
}

function sendPaymentSms(call: Call, order: Order) {
  const text = `您正在支付${formatYuan(getAmountDue(order))}元，验证码`
  const smsReference = sendBankSms(call, getSmsPurpose(call, order), text)
  return { thpinfo: smsReference } // The app sends `thpinfo` back together with the SMS code.
}

/** Returns what the app needs to open WeChat or its cashier. */
const createWechatRequest = ({ db }: Call, order: Order, method: PayMethod) => ({
  prepayId: createPrepayId(order, method),
  appId: 'wx-mock',
  partnerId: '1600000001',
  packageValue: 'Sign=WXPay',
  nonceStr: String(db.createId()),
  timeStamp: String(Math.floor(db.now() / 1000)),
  sign: 'mock',
})

/** Starts a payment with WeChat, the cashier or a bank card. The app calls the same endpoints for all three. */
function startPayment(call: Call) {
  const order = getPayableOrder(call)
  storePromoterIfMissing(call, order)
  const method = Number(call.fields.payType) as PayMethod
  return method === PAY_METHOD.CARD ? sendPaymentSms(call, order) : createWechatRequest(call, order, method)
}

/** Returns the signed order with which the app opens Alipay. */
function createAlipayOrder(call: Call): string {
  const order = getPayableOrder(call)
  storePromoterIfMissing(call, order)
  const content = {
    out_trade_no: order.orderNo,
    total_amount: formatYuan(getAmountDue(order)),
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

export default defineEndpoints({
  /** The methods with which the user can pay. */
  getPayType: ({ fields }) => METHODS_BY_PRODUCT_TYPE.get(Number(fields.queryType)) ?? DEFAULT_METHODS,

  // The app has one endpoint for each kind of product. All of them do the same here.
  callWeixin: startPayment,
  callWeixinPractice: startPayment,
  shopOrderPay: startPayment,
  examRegistrationPrePay: startPayment,

  aliPayOrder: createAlipayOrder,
  aliPayPracticeOrder: createAlipayOrder,
  aliPayTrainOrder: createAlipayOrder,
  examRegistrationAliPay: createAlipayOrder,

  /** Pays with a bank card, after the user has entered the code from the SMS. */
  payConfirm: (call) => {
    const { thpinfo: smsReference, smsCode } = call.fields
    // Unlike WeChat, the bank takes the money only now. So the order must not have expired since the SMS was sent.
    const order = getPayableOrder(call)
    verifyBankSms(call, getSmsPurpose(call, order), smsReference, smsCode)
    payOrder(call.db, order, PAY_METHOD.CARD)
  },

  /** Whether an order is paid. */
  orderPayQuery: (call) => {
    const order = getOwnOrder(call, call.fields.orderNO)
    return isPaymentFound(call.db, order, call.fields) ? 'SUCCESS' : 'NOTPAY'
  },

  /**
   * What the user is going to pay. The mocks of WeChat and Alipay send this request, so it has no signature. `order`
   * contains what the app has passed to them.
   */
  '/channel/bill': {
    unsigned: ({ db, fields }) => {
      const order = findOrderByPaymentData(db, fields.order)
      // The order may have expired since the user opened the payment app. Unless it is closed, it can still be paid.
      if (order.state !== 'unpaid') throwRejection('订单已支付或已关闭')
      return { title: order.title, orderNo: order.orderNo, amount: formatYuan(getAmountDue(order)) }
    },
  },
  /** The user has paid. The same mocks send this request, with the same field `order`. */
  '/channel/notice': {
    unsigned: (call) => {
      const paymentData = call.fields.order
      schedulePaymentNotice(call, findOrderByPaymentData(call.db, paymentData), parsePaymentMethod(paymentData))
    },
  },
})
