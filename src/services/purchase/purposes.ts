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

/** How each kind of purchase is paid for. `afterPayment.ts` says what happens afterwards. */
interface PurposeSettings {
  business: BusinessType
  /** `type` of the pay request. */
  orderType?: OrderType
  /** The same for bank cards, if the bank uses another number. */
  cardOrderType?: OrderType
  /** By this number the server finds the payment. Missing if each order has its own. */
  queryType?: QueryType
  /** Courses and columns. They have no result page, and their orders are stored under a key of their own. */
  isContent?: boolean
  /** Loads the signed text that Alipay needs. Without it, the Alipay method is paid through WeChat. */
  loadAlipayOrder?: (order: Order) => Promise<string>
  /** There is no cashier, so that method is paid through WeChat itself. */
  hasNoCashier?: boolean
  /** What the loading overlay says while the server prepares the payment. */
  loadingText?: string
  /** The page closes as soon as the cashier is open. */
  closesForCashier?: boolean
  /** On iOS it costs coins, whatever version of the app is published. */
  alwaysCostsCoins?: boolean
  /** The pay sheet opens before coins are taken, since beans can reduce their number. */
  hasSheetForCoins?: boolean
  /** The page shows a price in yuan, so the user has to confirm the coins in a dialog. */
  confirmsCoins?: boolean
  /**
   * When the user places an order, the server closes their unpaid order of the same group. It does so even if that one was
   * paid a moment ago, and the server just doesn't know of the money yet.
   */
  orderGroup?: (product: Product) => string
  /** The server's list of payments may not contain the payment. `proofs.ts` then looks for the product itself. */
  hasProof?: boolean
  /** The buyer can listen to lessons of which there were only samples before. */
  unlocksLessons?: boolean
}

/** The parts of a ticket or a class have ids such as "81-3". They belong to the same group. */
const idWithoutPart = ({ id }: Product) => String(id).split('-')[0]

const content: PurposeSettings = {
  business: BUSINESS.GENERAL,
  orderType: ORDER_TYPE.CONTENT,
  queryType: QUERY_TYPE.CONTENT,
  isContent: true,
  loadAlipayOrder: (order) => aliPayOrder({ ...order.payFields, ...orderFields(BUSINESS.GENERAL, order) }),
  unlocksLessons: true,
  orderGroup: () => 'content',
  confirmsCoins: true,
}
const tip: PurposeSettings = {
  business: BUSINESS.GENERAL,
  orderType: ORDER_TYPE.TIP,
  queryType: QUERY_TYPE.TIP,
  alwaysCostsCoins: true,
}
const training: PurposeSettings = {
  business: BUSINESS.GENERAL,
  orderType: ORDER_TYPE.TRAINING,
  loadAlipayOrder: ({ orderNo }) => aliPayTrainOrder({ orderCode: orderNo }),
}

export const purposes: Record<Purpose, PurposeSettings> = {
  course: content,
  newColumn: content,
  team: { ...content, alwaysCostsCoins: true, hasSheetForCoins: true, confirmsCoins: false },
  postTip: tip,
  lessonTip: tip,
  ticket: {
    ...training,
    closesForCashier: true,
    hasProof: true,
    orderGroup: (product) => `ticket ${idWithoutPart(product)}`,
  },
  lodging: { ...training, queryType: QUERY_TYPE.LODGING, hasNoCashier: true, loadingText: '正在拉起支付' },
  offlineClass: {
    business: BUSINESS.CLASS,
    cardOrderType: ORDER_TYPE.CLASS,
    loadAlipayOrder: (order) =>
      aliPayPracticeOrder({ ...order.payFields, ...orderFields(BUSINESS.CLASS, order), payType: '' }),
    orderGroup: (product) => `class ${idWithoutPart(product)}`,
  },
  retrainTicket: {
    business: BUSINESS.GENERAL,
    orderType: ORDER_TYPE.ACTIVITY,
    queryType: QUERY_TYPE.CLASS_AGAIN,
    hasProof: true,
  },
  exam: {
    business: BUSINESS.EXAM,
    cardOrderType: ORDER_TYPE.EXAM,
    queryType: QUERY_TYPE.EXAM,
    loadAlipayOrder: ({ orderNo }) => examRegistrationAliPay({ orderCode: orderNo }),
    closesForCashier: true,
    hasProof: true,
  },
  goods: { business: BUSINESS.SHOP, cardOrderType: ORDER_TYPE.GOODS, queryType: QUERY_TYPE.GOODS },
}

/** The endpoints that prepare a payment through WeChat or a bank card. */
export const prepay = {
  [BUSINESS.GENERAL]: callWeixin,
  [BUSINESS.CLASS]: callWeixinPractice,
  [BUSINESS.SHOP]: shopOrderPay,
  [BUSINESS.EXAM]: examRegistrationPrePay,
}

/** The fields by which the endpoints of a business identify an order. */
export function orderFields(business: BusinessType, { orderId, orderNo }: Order): Fields {
  const needsId = business === BUSINESS.GENERAL || business === BUSINESS.CLASS
  return needsId ? { orderId, orderCode: orderNo } : { orderNO: orderNo }
}

/** Whether the server's response has everything that identifies an order. An id of 0 is valid: there is none then. */
export const isComplete = (purpose: Purpose, order: Order) =>
  Object.values(orderFields(purposes[purpose].business, order)).every((value) => Boolean(value) || value === 0)

interface Purchased {
  purpose: Purpose
  product: Product
}
const groupOf = ({ purpose, product }: Purchased) => purposes[purpose].orderGroup?.(product)

/** Whether the server closes the earlier order when the user places the next one. */
export const isReplacedBy = (earlier: Purchased, next: Purchased) =>
  groupOf(earlier) !== undefined && groupOf(earlier) === groupOf(next)

/** Whether the payment really goes through Alipay: some purchases have no Alipay order, and use WeChat for that method too. */
export const isPaidWithAlipay = ({ purpose, method }: { purpose: Purpose; method: Method }) =>
  method === METHOD.ALIPAY && Boolean(purposes[purpose].loadAlipayOrder)
