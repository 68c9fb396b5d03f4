import { bringMoney, methodOf } from './notices'
import { findsPayment } from './query'
import { METHOD } from '../../src/services/payCodes'
import {
  isExpired,
  getOwnOrder,
  orders,
  payOrder,
  getPromoterId,
  getCashCents,
  formatYuan,
  type Order,
} from '../database/payment/orders'
import { cards, sendBankCode, takeBankCode } from './bank'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import type { Database } from '../core/database'

/** Asking for money, and hearing from the channels that it came. */

const { WECHAT, ALIPAY, CASHIER, CARD } = METHOD
const QUERY_TYPE = { TIP: '4', GOODS: '9', EXAM: '10' }

/** What a business may be paid with, where it differs; tips and exams go through the cashier mini program. */
const METHODS = new Map([
  [QUERY_TYPE.TIP, [CASHIER, CARD]],
  [QUERY_TYPE.GOODS, [WECHAT, CARD]],
  [QUERY_TYPE.EXAM, [CASHIER, ALIPAY, CARD]],
])

/** The order that a call asks money for. Some businesses name their promoter only now. */
function unpaid(call: Call): Order {
  const { orderNO, orderCode, orderId } = call.fields
  const order = getOwnOrder(call, orderNO || orderCode || orderId)
  if (order.state === 'paid') rejectRequest('订单已支付，请勿重复支付')
  if (order.state === 'closed' || isExpired(call.db, order)) rejectRequest('订单已关闭，请重新下单')
  order.promoteId ??= getPromoterId(call)
  return order
}

/** The caller's own card, as the bank knows it. */
function cardOf({ db, requireUser, fields }: Call) {
  const { userId } = requireUser()
  return (
    cards(db).find((one) => one.userId === userId && one.agreeId === fields.agreeId) ??
    rejectRequest('银行卡未绑定，请重新选择')
  )
}

/** A bound card gets an SMS code, WeChat the fields that open it. */
function prepare(call: Call) {
  const order = unpaid(call)
  if (Number(call.fields.payType) === CARD)
    return {
      thpinfo: sendBankCode(
        call,
        `${order.orderNo} ${cardOf(call).agreeId}`,
        `您正在支付${formatYuan(getCashCents(order))}元，验证码`,
      ),
    }
  return {
    prepayId: `wx${Number(call.fields.payType) || WECHAT}-${order.orderNo}`,
    appId: 'wx-stand-in',
    partnerId: '1600000001',
    packageValue: 'Sign=WXPay',
    nonceStr: String(call.db.createId()),
    timeStamp: String(Math.floor(call.db.now() / 1000)),
    sign: 'stand-in',
  }
}

const alipay = (call: Call) => {
  const order = unpaid(call)
  const content = JSON.stringify({
    out_trade_no: order.orderNo,
    total_amount: formatYuan(getCashCents(order)),
    subject: order.title,
  })
  return new URLSearchParams({
    app_id: '2021000000000001',
    method: 'alipay.trade.app.pay',
    biz_content: content,
    sign: 'stand-in',
  }).toString()
}

/** The order that a channel was handed, in whichever form it got it. */
function billOf(db: Database, handed = ''): Order {
  return orders(db).find(({ orderNo }) => handed.includes(orderNo)) ?? rejectRequest('订单不存在')
}

export default defineEndpoints({
  getPayType: ({ fields }) => METHODS.get(fields.queryType) ?? [WECHAT, ALIPAY, CARD],

  callWeixin: prepare,
  callWeixinPractice: prepare,
  shopOrderPay: prepare,
  examRegistrationPrePay: prepare,

  aliPayOrder: alipay,
  aliPayPracticeOrder: alipay,
  aliPayTrainOrder: alipay,
  examRegistrationAliPay: alipay,

  payConfirm: (call) => {
    const { thpinfo, smsCode } = call.fields
    const order = unpaid(call)
    takeBankCode(call, `${order.orderNo} ${cardOf(call).agreeId}`, thpinfo, smsCode)
    payOrder(call.db, order, CARD)
  },

  orderPayQuery: (call) =>
    findsPayment(call.db, getOwnOrder(call, call.fields.orderNO), call.fields) ? 'SUCCESS' : 'NOTPAY',

  // Between the channels and the server; the app takes no part in it.
  '/channel/bill': {
    unsigned: ({ db, fields }) => {
      const order = billOf(db, fields.order)
      if (order.state !== 'unpaid') rejectRequest('订单已支付或已关闭')
      return { title: order.title, orderNo: order.orderNo, amount: formatYuan(getCashCents(order)) }
    },
  },
  '/channel/notice': {
    unsigned: (call) => {
      const { order } = call.fields
      bringMoney(call, billOf(call.db, order), methodOf(order))
    },
  },
})
