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

/** How each kind of purchase is paid for. `reactions.ts` says what happens afterwards. */
interface PurposeSettings {
  business: BusinessType
  /** `type` of the request that starts the payment. */
  orderType?: OrderType
  /** The `type` for payments with a bank card, if it differs from `orderType`. */
  cardOrderType?: OrderType
  /** The kind of product, by which the server finds the payment. Missing if each order names its own. */
  queryType?: QueryType
  /** Courses and columns. They have no result page, and their orders are stored under a key of their own. */
  isContent?: boolean
  /** Loads the signed order that Alipay needs. Without it, the method "Alipay" is paid through WeChat. */
  loadAlipayOrder?: (order: Order) => Promise<string>
  /** The cashier doesn't accept these orders. If the user chooses it, the app opens WeChat's own payment instead. */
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
   * When the user places an order, the server closes their unpaid order of the same group. An order that the user has
   * just paid counts as unpaid, too, until the server knows of the money.
   */
  getOrderGroup?: (product: Product) => string
  /** The server's list of payments may not contain the payment. `proofs.ts` then looks for the product itself. */
  hasProof?: boolean
  /** The buyer can listen to lessons of which there were only samples before. */
  unlocksLessons?: boolean
}

/** The parts of a ticket or a class have ids such as "81-3". They belong to the same group. */
const getIdWithoutPart = ({ id }: Product) => String(id).split('-')[0]

const contentSettings: PurposeSettings = {
  business: BUSINESS.GENERAL,
  orderType: ORDER_TYPE.CONTENT,
  queryType: QUERY_TYPE.CONTENT,
  isContent: true,
  loadAlipayOrder: (order) => aliPayOrder({ ...order.payFields, ...getOrderFields(BUSINESS.GENERAL, order) }),
  unlocksLessons: true,
  getOrderGroup: () => 'content',
  confirmsCoins: true,
}
const tipSettings: PurposeSettings = {
  business: BUSINESS.GENERAL,
  orderType: ORDER_TYPE.TIP,
  queryType: QUERY_TYPE.TIP,
  alwaysCostsCoins: true,
}
const trainingSettings: PurposeSettings = {
  business: BUSINESS.GENERAL,
  orderType: ORDER_TYPE.TRAINING,
  loadAlipayOrder: ({ orderNo }) => aliPayTrainOrder({ orderCode: orderNo }),
}

export const purposes: Record<Purpose, PurposeSettings> = {
  course: contentSettings,
  newColumn: contentSettings,
  team: { ...contentSettings, alwaysCostsCoins: true, hasSheetForCoins: true, confirmsCoins: false },
  postTip: tipSettings,
  lessonTip: tipSettings,
  ticket: {
    ...trainingSettings,
    closesForCashier: true,
    hasProof: true,
    getOrderGroup: (product) => `ticket ${getIdWithoutPart(product)}`,
  },
  lodging: {
    ...trainingSettings,
    queryType: QUERY_TYPE.LODGING,
    hasNoCashier: true,
    loadingText: '正在拉起支付',
  },
  offlineClass: {
    business: BUSINESS.CLASS,
    cardOrderType: ORDER_TYPE.CLASS,
    // This endpoint expects an empty `payType`.
    loadAlipayOrder: (order) =>
      aliPayPracticeOrder({ ...order.payFields, ...getOrderFields(BUSINESS.CLASS, order), payType: '' }),
    getOrderGroup: (product) => `class ${getIdWithoutPart(product)}`,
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

/** The endpoints that start a payment through WeChat or with a bank card. */
export const prepayEndpoints = {
  [BUSINESS.GENERAL]: callWeixin,
  [BUSINESS.CLASS]: callWeixinPractice,
  [BUSINESS.SHOP]: shopOrderPay,
  [BUSINESS.EXAM]: examRegistrationPrePay,
}

/** The fields by which the endpoints of a business identify an order. */
export function getOrderFields(business: BusinessType, { orderId, orderNo }: Order): Fields {
  const needsId = business === BUSINESS.GENERAL || business === BUSINESS.CLASS
  return needsId ? { orderId, orderCode: orderNo } : { orderNO: orderNo }
}

/** Whether the server's response has everything that identifies an order. The id 0 is valid: some orders have no id. */
export const isOrderComplete = (purpose: Purpose, order: Order) =>
  Object.values(getOrderFields(purposes[purpose].business, order)).every((value) => Boolean(value) || value === 0)

type Purchased = { purpose: Purpose; product: Product }
const getGroup = ({ purpose, product }: Purchased) => purposes[purpose].getOrderGroup?.(product)

/** Whether the server closes the earlier order when the user places the next one. */
export const isReplacedBy = (earlier: Purchased, next: Purchased) =>
  getGroup(earlier) !== undefined && getGroup(earlier) === getGroup(next)

/**
 * Whether the payment really goes through Alipay: some purchases have no Alipay order,
 * and use WeChat for that method too.
 */
export const isPaidWithAlipay = ({ purpose, method }: { purpose: Purpose; method: Method }) =>
  method === METHOD.ALIPAY && purposes[purpose].loadAlipayOrder !== undefined
