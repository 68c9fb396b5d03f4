import type { Fields } from '@/apis/http'
import {
  aliPayOrder,
  aliPayPracticeOrder,
  aliPayTrainOrder,
  callWeixin,
  examRegistrationAliPay,
  examRegistrationPrePay,
  shopOrderPay,
} from '@/apis/payment'
import { callWeixinPractice } from '@/apis/practice'
import type { Method, Order, Purpose } from './types'

/** Prepares a payment, by the server's number for the business. */
export const prepay = { 1: callWeixin, 2: callWeixinPractice, 3: shopOrderPay, 4: examRegistrationPrePay }
export type BusinessType = keyof typeof prepay

/** How the money for a purchase is asked for. */
interface Trade {
  business: BusinessType
  /** What kind of order it is; the bank knows some kinds by another number. */
  type?: number
  cardType?: number
  /** By this number the server finds the payment. Missing where each order has its own. */
  queryType?: number
  /** The record that names the order; most use `payOrderNo` and `payOrderId`. */
  record?: string
  /** The order text for Alipay. Without it that method is paid through WeChat. */
  alipay?: (order: Order) => Promise<string>
  /** There is no cashier for it: that method is paid through WeChat itself. */
  noCashier?: boolean
  /** The page steps aside once the cashier is open. */
  leaves?: boolean
}

/** How the server's endpoints name an order. */
export const idsOf = (business: BusinessType, { orderId, orderNo }: Order): Fields =>
  business === 1 || business === 2 ? { orderId, orderCode: orderNo } : { orderNO: orderNo }

const content: Trade = {
  business: 1,
  type: 1,
  queryType: 1,
  record: 'payCourseOrderId',
  alipay: (order) => aliPayOrder({ ...order.request, ...idsOf(1, order) }),
}
const tip: Trade = { business: 1, type: 5, queryType: 4, leaves: true }
const training = (order: Order) => aliPayTrainOrder({ orderCode: order.orderNo })

export const trades: Record<Purpose, Trade> = {
  course: content,
  newColumn: content,
  team: content,
  postTip: tip,
  lessonTip: tip,
  ticket: { business: 1, type: 2, alipay: training, leaves: true },
  lodging: { business: 1, type: 2, queryType: 19, alipay: training, noCashier: true },
  offlineClass: {
    business: 2,
    cardType: 3,
    alipay: (order) => aliPayPracticeOrder({ ...order.request, ...idsOf(2, order), payType: '' }),
  },
  exam: {
    business: 4,
    cardType: 10,
    queryType: 10,
    alipay: ({ orderNo }) => examRegistrationAliPay({ orderCode: orderNo }),
    leaves: true,
  },
  goods: { business: 3, cardType: 9, queryType: 9 },
}

export const byAlipay = ({ purpose, method }: { purpose: Purpose; method: Method }) =>
  method === 2 && Boolean(trades[purpose].alipay)
