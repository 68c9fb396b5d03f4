import type { Fields } from '@/apis/http'
import {
  aliPayOrder,
  aliPayPracticeOrder,
  aliPayTrainOrder,
  callWeixin,
  callWeixinPractice,
  examRegistrationAliPay,
  examRegistrationPrePay,
  shopOrderPay,
} from '@/apis/payment'
import {
  BUSINESS,
  METHOD,
  ORDER_TYPE,
  QUERY_TYPE,
  type BusinessType,
  type Method,
  type OrderType,
  type QueryType,
} from '@/services/payCodes'
import type { Order, Product, Purpose } from './types'

/** Prepares a payment, by the server's number for the business. */
export const prepay = {
  [BUSINESS.GENERAL]: callWeixin,
  [BUSINESS.CLASS]: callWeixinPractice,
  [BUSINESS.SHOP]: shopOrderPay,
  [BUSINESS.EXAM]: examRegistrationPrePay,
}

/** How the money for a purchase is asked for. */
interface Trade {
  business: BusinessType
  /** What kind of order it is; the bank knows some kinds by another number. */
  type?: OrderType
  cardType?: OrderType
  /** By this number the server finds the payment. Missing where each order has its own. */
  queryType?: QueryType
  /** It has no result page, which would find its order under a name of its own. */
  isContent?: boolean
  /** The order text for Alipay. Without it that method is paid through WeChat. */
  alipay?: (order: Order) => Promise<string>
  /** There is no cashier for it: that method is paid through WeChat itself. */
  noCashier?: boolean
  /** What the cover says while the channel is being prepared. */
  launching?: string
  /** The page steps aside once the cashier is open. */
  leaves?: boolean
  /** On iOS it takes coins whatever version is in the store. */
  alwaysCoins?: boolean
  /** Beans count towards its coin price, so the sheet comes first. */
  sheetBeforeCoins?: boolean
  /** The server closes an unpaid order for the next one of the same group, also when its money is just not known yet. */
  group?: (product: Product) => string
  /** Its page names a price in yuan, so the member is asked before coins are taken. */
  asksForCoins?: boolean
  /** The server may not find its payment; the record of what was bought tells as well (`proofs.ts`). */
  hasProof?: boolean
  /** Whoever buys it hears whole lessons where they heard samples. */
  opensLessons?: boolean
}

const goesById = (business: BusinessType) => business === BUSINESS.GENERAL || business === BUSINESS.CLASS

/** How the server's endpoints name an order. */
export const idsOf = (business: BusinessType, { orderId, orderNo }: Order): Fields =>
  goesById(business) ? { orderId, orderCode: orderNo } : { orderNO: orderNo }

/** One ticket or class, whichever of its parts is ordered. */
const subjectOf = ({ id }: Product) => String(id).split('-')[0]

const content: Trade = {
  business: BUSINESS.GENERAL,
  type: ORDER_TYPE.CONTENT,
  queryType: QUERY_TYPE.CONTENT,
  isContent: true,
  alipay: (order) => aliPayOrder({ ...order.request, ...idsOf(BUSINESS.GENERAL, order) }),
  opensLessons: true,
  group: () => 'content',
  asksForCoins: true,
}
const tip: Trade = {
  business: BUSINESS.GENERAL,
  type: ORDER_TYPE.TIP,
  queryType: QUERY_TYPE.TIP,
  alwaysCoins: true,
}
const training: Trade = {
  business: BUSINESS.GENERAL,
  type: ORDER_TYPE.TRAINING,
  alipay: ({ orderNo }) => aliPayTrainOrder({ orderCode: orderNo }),
}

export const trades: Record<Purpose, Trade> = {
  course: content,
  newColumn: content,
  team: { ...content, alwaysCoins: true, sheetBeforeCoins: true, asksForCoins: false },
  postTip: tip,
  lessonTip: tip,
  ticket: { ...training, leaves: true, hasProof: true, group: (product) => `ticket ${subjectOf(product)}` },
  lodging: { ...training, queryType: QUERY_TYPE.LODGING, noCashier: true, launching: '正在拉起支付' },
  offlineClass: {
    business: BUSINESS.CLASS,
    cardType: ORDER_TYPE.CLASS,
    alipay: (order) => aliPayPracticeOrder({ ...order.request, ...idsOf(BUSINESS.CLASS, order), payType: '' }),
    group: (product) => `class ${subjectOf(product)}`,
  },
  retrainTicket: {
    business: BUSINESS.GENERAL,
    type: ORDER_TYPE.ACTIVITY,
    queryType: QUERY_TYPE.CLASS_AGAIN,
    hasProof: true,
  },
  exam: {
    business: BUSINESS.EXAM,
    cardType: ORDER_TYPE.EXAM,
    queryType: QUERY_TYPE.EXAM,
    alipay: ({ orderNo }) => examRegistrationAliPay({ orderCode: orderNo }),
    leaves: true,
    hasProof: true,
  },
  goods: { business: BUSINESS.SHOP, cardType: ORDER_TYPE.GOODS, queryType: QUERY_TYPE.GOODS },
}

export interface Bought {
  purpose: Purpose
  product: Product
}
const groupOf = ({ purpose, product }: Bought) => trades[purpose].group?.(product)
/** Whether the server closes the one order for the next, unless it knows of its money. */
export const isReplaced = (before: Bought, next: Bought) =>
  groupOf(before) !== undefined && groupOf(before) === groupOf(next)

/** Whether the server's answer has all that its business names an order by. An id of 0 says that it has none. */
export const isComplete = (purpose: Purpose, order: Order) =>
  Object.values(idsOf(trades[purpose].business, order)).every((id) => Boolean(id) || id === 0)

export const byAlipay = ({ purpose, method }: { purpose: Purpose; method: Method }) =>
  method === METHOD.ALIPAY && Boolean(trades[purpose].alipay)
