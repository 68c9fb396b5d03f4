import { aliPayOrder, aliPayPracticeOrder, aliPayTrainOrder, examRegistrationAliPay } from '@/apis/payment'
import {
  BUSINESS_TYPE,
  PAY_METHOD,
  ORDER_TYPE,
  QUERY_TYPE,
  type BusinessType,
  type PayMethod,
  type OrderType,
  type QueryType,
} from '@/services/payCodes'
import { getOrderFields } from './orderRequests'
import type { Payment } from './payments'
import type { Order, Product, Purpose } from './types'

/** How each kind of purchase is paid for. `reactions.ts` says what happens afterwards. */
interface PurposeSettings {
  // Requests to the server
  business: BusinessType
  /** `type` of the request that starts the payment. Missing if the server needs none, or if `payFields` contain it. */
  orderType?: OrderType
  /** The `type` for payments with a bank card. By default the same as `orderType`. */
  cardOrderType?: OrderType
  /**
   * The server's code for the type of product. Missing if it differs from order to order, so that the page passes it.
   */
  queryType?: QueryType
  /**
   * Loads the signed order that Alipay needs. If the server has no such order for a purchase, the app opens WeChat,
   * even if the user has chosen Alipay.
   */
  loadAlipayOrder?: (order: Order) => Promise<string>
  /** The cashier doesn't accept these orders. If the user chooses it, the app opens WeChat's own payment instead. */
  hasNoCashier?: boolean

  // Pages and messages
  /** Courses and columns. They have no result page, and their orders are stored under a key of their own. */
  isContent?: boolean
  /** What the loading overlay says while the server prepares the payment. */
  loadingText?: string
  /** The page closes as soon as the cashier is open. */
  closesForCashier?: boolean

  // Coins
  /** On iOS it costs coins, whatever version of the app is in the store. */
  alwaysCostsCoinsOnIos?: boolean
  /**
   * How the user confirms a payment with coins: in a dialog, or in the pay sheet, where beans can reduce the number of
   * coins. Missing if the page itself has shown the number of coins, so that the tap on its button is enough.
   */
  coinConfirmation?: 'dialog' | 'sheet'

  // Repeated purchases
  /** The user can buy it again at once, for example another tip. */
  isRepeatable?: boolean
  /** The user can listen to lessons of which there were only samples before. */
  unlocksLessons?: boolean
  /**
   * When the user places an order, the server closes their unpaid order of the same group. An order that the user has
   * just paid counts as unpaid, too, until the server knows of the money.
   */
  getOrderGroup?: (product: Product) => string
  /**
   * For payments that may be missing in the server's list of payments: finds out from the record of the product whether
   * the user has paid.
   */
  isPaidInProductRecord?: (payment: Payment) => Promise<boolean>
}

/** The parts of a ticket or a class have ids such as "81-3". They belong to the same group. */
const getIdWithoutPart = ({ id }: Product) => String(id).split('-')[0]

const loadProductRecords = () => import('./productRecords')

const contentSettings: PurposeSettings = {
  business: BUSINESS_TYPE.GENERAL,
  orderType: ORDER_TYPE.CONTENT,
  queryType: QUERY_TYPE.CONTENT,
  loadAlipayOrder: (order) => aliPayOrder({ ...getOrderFields(BUSINESS_TYPE.GENERAL, order), ...order.payFields }),
  isContent: true,
  coinConfirmation: 'dialog',
  unlocksLessons: true,
  getOrderGroup: () => 'content',
}
const tipSettings: PurposeSettings = {
  business: BUSINESS_TYPE.GENERAL,
  orderType: ORDER_TYPE.TIP,
  queryType: QUERY_TYPE.TIP,
  alwaysCostsCoinsOnIos: true,
  isRepeatable: true,
}
const trainingSettings: PurposeSettings = {
  business: BUSINESS_TYPE.GENERAL,
  orderType: ORDER_TYPE.TRAINING,
  loadAlipayOrder: ({ orderNo }) => aliPayTrainOrder({ orderCode: orderNo }),
}

export const purposeSettings: Record<Purpose, PurposeSettings> = {
  course: contentSettings,
  newColumn: contentSettings,
  team: { ...contentSettings, alwaysCostsCoinsOnIos: true, coinConfirmation: 'sheet' },
  postTip: tipSettings,
  lessonTip: tipSettings,
  ticket: {
    ...trainingSettings,
    closesForCashier: true,
    getOrderGroup: (product) => `ticket ${getIdWithoutPart(product)}`,
    isPaidInProductRecord: async (payment) => (await loadProductRecords()).isTicketPaid(payment),
  },
  lodging: {
    ...trainingSettings,
    queryType: QUERY_TYPE.LODGING,
    hasNoCashier: true,
    loadingText: '正在拉起支付',
  },
  offlineClass: {
    business: BUSINESS_TYPE.CLASS,
    cardOrderType: ORDER_TYPE.CLASS,
    // This endpoint expects an empty `payType`.
    loadAlipayOrder: (order) =>
      aliPayPracticeOrder({ ...getOrderFields(BUSINESS_TYPE.CLASS, order), ...order.payFields, payType: '' }),
    getOrderGroup: (product) => `class ${getIdWithoutPart(product)}`,
  },
  retrainTicket: {
    business: BUSINESS_TYPE.GENERAL,
    orderType: ORDER_TYPE.ACTIVITY,
    queryType: QUERY_TYPE.CLASS_AGAIN,
    isPaidInProductRecord: async (payment) => (await loadProductRecords()).isRetrainTicketPaid(payment),
  },
  exam: {
    business: BUSINESS_TYPE.EXAM,
    cardOrderType: ORDER_TYPE.EXAM,
    queryType: QUERY_TYPE.EXAM,
    loadAlipayOrder: ({ orderNo }) => examRegistrationAliPay({ orderCode: orderNo }),
    closesForCashier: true,
    isPaidInProductRecord: async (payment) => (await loadProductRecords()).isExamPaid(payment),
  },
  goods: { business: BUSINESS_TYPE.SHOP, cardOrderType: ORDER_TYPE.GOODS, queryType: QUERY_TYPE.GOODS },
}

type OrderedProduct = { purpose: Purpose; product: Product }
const getGroup = ({ purpose, product }: OrderedProduct) => purposeSettings[purpose].getOrderGroup?.(product)

/** Whether the server closes the earlier order when the user places the next one. */
export function isOrderReplacedBy(earlier: OrderedProduct, next: OrderedProduct): boolean {
  const group = getGroup(earlier)
  return group !== undefined && group === getGroup(next)
}

/** False for a purchase without `loadAlipayOrder`, even if the user has chosen Alipay. */
export const isPaidWithAlipay = ({ purpose, method }: { purpose: Purpose; method: PayMethod }) =>
  method === PAY_METHOD.ALIPAY && purposeSettings[purpose].loadAlipayOrder !== undefined
