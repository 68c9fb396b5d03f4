import { bringMoney, methodOf } from './notices'
import { findsPayment } from './query'
import { METHOD } from '../../src/services/payCodes'
import { isOverdue, myOrder, orders, payOrder, promoterOf, toPay, yuan, type Order } from '../world/payment/orders'
import { cards, sendBankCode, takeBankCode } from './bank'
import { family, refuse, type Call } from '../core/family'
import type { World } from '../core/world'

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
  const order = myOrder(call, orderNO || orderCode || orderId)
  if (order.state === 'paid') refuse(1, '订单已支付，请勿重复支付')
  if (order.state === 'closed' || isOverdue(call.world, order)) refuse(1, '订单已关闭，请重新下单')
  order.promoteId ??= promoterOf(call)
  return order
}

/** The caller's own card, as the bank knows it. */
function cardOf({ world, me, fields }: Call) {
  const { userId } = me()
  return (
    cards(world).find((one) => one.userId === userId && one.agreeId === fields.agreeId) ??
    refuse(1, '银行卡未绑定，请重新选择')
  )
}

/** A bound card gets an SMS code, WeChat the fields that open it. */
function prepare(call: Call) {
  const order = unpaid(call)
  if (Number(call.fields.payType) === CARD)
    return {
      thpinfo: sendBankCode(call, `${order.no} ${cardOf(call).agreeId}`, `您正在支付${yuan(toPay(order))}元，验证码`),
    }
  return {
    prepayId: `wx${Number(call.fields.payType) || WECHAT}-${order.no}`,
    appId: 'wx-stand-in',
    partnerId: '1600000001',
    packageValue: 'Sign=WXPay',
    nonceStr: String(call.world.id()),
    timeStamp: String(Math.floor(call.world.now() / 1000)),
    sign: 'stand-in',
  }
}

const alipay = (call: Call) => {
  const order = unpaid(call)
  const content = JSON.stringify({ out_trade_no: order.no, total_amount: yuan(toPay(order)), subject: order.title })
  return new URLSearchParams({
    app_id: '2021000000000001',
    method: 'alipay.trade.app.pay',
    biz_content: content,
    sign: 'stand-in',
  }).toString()
}

/** The order that a channel was handed, in whichever form it got it. */
function billOf(world: World, handed = ''): Order {
  return orders(world).find(({ no }) => handed.includes(no)) ?? refuse(1, '订单不存在')
}

export default family({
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
    takeBankCode(call, `${order.no} ${cardOf(call).agreeId}`, thpinfo, smsCode)
    payOrder(call.world, order, CARD)
  },

  orderPayQuery: (call) =>
    findsPayment(call.world, myOrder(call, call.fields.orderNO), call.fields) ? 'SUCCESS' : 'NOTPAY',

  // Between the channels and the server; the app takes no part in it.
  '/channel/bill': {
    unsigned: ({ world, fields }) => {
      const order = billOf(world, fields.order)
      if (order.state !== 'unpaid') refuse(1, '订单已支付或已关闭')
      return { title: order.title, orderNo: order.no, amount: yuan(toPay(order)) }
    },
  },
  '/channel/notice': {
    unsigned: (call) => {
      const { order } = call.fields
      bringMoney(call, billOf(call.world, order), methodOf(order))
    },
  },
})
