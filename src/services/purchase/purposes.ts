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
import { getIdWithoutPart, type ProductPayment } from './payments'
import type { Order, Product, Purpose } from './types'

/** How each kind of purchase is paid for. `reactions.ts` says what happens afterwards. */
interface PurposeSettings {
  // Requests to the server
  /** Decides which endpoint prepares the payment, and which fields identify the order there. */
  businessType: BusinessType
  /** `type` of the request that starts the payment. Missing if the server needs none, or if `payFields` contain it. */
  orderType?: OrderType
  /** The `type` for payments with a bank card. By default the same as `orderType`. */
  cardOrderType?: OrderType
  /**
   * The server's code for the type of product. Missing if it differs from order to order, so that the page passes it.
   */
  queryType?: QueryType
  /**
   * Loads the signed order that Alipay needs. Missing if Alipay can't take payments for these orders.
   */
  loadAlipayOrder?: (order: Order) => Promise<string>
  /** Whether the cashier takes payments for these orders. By default `true`. */
  acceptsCashier?: boolean

  // Pages and messages
  /**
   * Whether this is a course, a column or the membership. The shop's result page (`RESULT_PAGE`) doesn't show these
   * orders, and their numbers are stored under a key of their own.
   */
  isContent?: boolean
  /** What the loading overlay says while the server prepares the payment. */
  loadingText?: string
  /** If true, the page closes as soon as the cashier is open. */
  closesForCashier?: boolean

  // Coins
  /** Whether it always costs coins on iOS. Other content costs coins there only while `isContentPricedInCoins()`. */
  alwaysCostsCoinsOnIos?: boolean
  /**
   * How the user confirms a payment with coins:
   * - `dialog`: a dialog shows the number of coins.
   * - `sheet`, the default: the pay sheet opens, where beans can reduce the number of coins.
   * - `none`: the page itself shows the number of coins, so the tap on its button takes them immediately.
   */
  coinConfirmation?: 'dialog' | 'sheet' | 'none'

  // Repeated purchases
  /** Whether the user can buy it again immediately, for example another tip. */
  isRepeatable?: boolean
  /** Whether the purchase unlocks lessons of which the user could only listen to samples before. */
  unlocksLessons?: boolean
  /**
   * When the user places an order, the server closes their unpaid order of the same group. An order that the user has
   * just paid counts as unpaid, too, until the server has recorded the payment.
   */
  getOrderGroup?: (product: Product) => string
  /**
   * Finds out from the record of the product whether the user has paid. For payments that may be missing in the
   * server's list of payments.
   */
  isPaidInProductRecord?: (payment: ProductPayment) => Promise<boolean>
}

const loadProductRecords = () => import('./productRecords')
const getAlipayFields = (businessType: BusinessType, order: Order) => ({
  ...getOrderFields(businessType, order),
  ...order.payFields,
})

const contentSettings: PurposeSettings = {
  businessType: BUSINESS_TYPE.GENERAL,
  orderType: ORDER_TYPE.CONTENT,
  queryType: QUERY_TYPE.CONTENT,
  loadAlipayOrder: (order) => aliPayOrder(getAlipayFields(BUSINESS_TYPE.GENERAL, order)),
  isContent: true,
  coinConfirmation: 'dialog',
  unlocksLessons: true,
  getOrderGroup: () => 'content',
}
const tipSettings: PurposeSettings = {
  businessType: BUSINESS_TYPE.GENERAL,
  orderType: ORDER_TYPE.TIP,
  queryType: QUERY_TYPE.TIP,
  alwaysCostsCoinsOnIos: true,
  coinConfirmation: 'none',
  isRepeatable: true,
}
const trainingSettings: PurposeSettings = {
  businessType: BUSINESS_TYPE.GENERAL,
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
    acceptsCashier: false,
    loadingText: '正在拉起支付',
  },
  offlineClass: {
    businessType: BUSINESS_TYPE.CLASS,
    cardOrderType: ORDER_TYPE.CLASS,
    // This endpoint expects an empty `payType`.
    loadAlipayOrder: (order) => aliPayPracticeOrder({ ...getAlipayFields(BUSINESS_TYPE.CLASS, order), payType: '' }),
    getOrderGroup: (product) => `class ${getIdWithoutPart(product)}`,
  },
  retrainTicket: {
    businessType: BUSINESS_TYPE.GENERAL,
    orderType: ORDER_TYPE.ACTIVITY,
    queryType: QUERY_TYPE.CLASS_AGAIN,
    isPaidInProductRecord: async (payment) => (await loadProductRecords()).isRetrainTicketPaid(payment),
  },
  exam: {
    businessType: BUSINESS_TYPE.EXAM,
    cardOrderType: ORDER_TYPE.EXAM,
    queryType: QUERY_TYPE.EXAM,
    loadAlipayOrder: ({ orderNo }) => examRegistrationAliPay({ orderCode: orderNo }),
    closesForCashier: true,
    isPaidInProductRecord: async (payment) => (await loadProductRecords()).isExamPaid(payment),
  },
  goods: { businessType: BUSINESS_TYPE.SHOP, cardOrderType: ORDER_TYPE.GOODS, queryType: QUERY_TYPE.GOODS },
}

/** Who takes the money. `bank`: the bank of the user's card. */
export type Channel = 'wechat' | 'alipay' | 'cashier' | 'bank'

/**
 * Returns the channel that really opens. That is WeChat if the user has chosen Alipay or the cashier, and the server
 * doesn't offer it for this purchase.
 */
export function getChannel({ purpose, method }: { purpose: Purpose; method: PayMethod }): Channel {
  const { acceptsCashier = true, loadAlipayOrder } = purposeSettings[purpose]
  if (method === PAY_METHOD.CARD) return 'bank'
  if (method === PAY_METHOD.CASHIER && acceptsCashier) return 'cashier'
  if (method === PAY_METHOD.ALIPAY && loadAlipayOrder) return 'alipay'
  return 'wechat'
}
