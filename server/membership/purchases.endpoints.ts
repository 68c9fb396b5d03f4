/**
 * The endpoints that sell courses, columns and the membership. Users pay with money or with coins, and can pay a part
 * of the price with health beans, which requests and responses call `integral`. Amounts are in cents here, and in yuan
 * in requests and responses.
 */

import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { MINUTE } from '../core/time'
import { createPosterOrder } from '../database/catalogue/posters'
import { assistant } from '../database/lessons/assistant'
import { assertEnoughCoins, buyWithCoins } from '../database/payment/coinOrders'
import { closeOrder, formatYuan, getOrders, parseCents, placeOrder } from '../database/payment/orders'
import { findTeamColumn } from '../database/team/columns'
import {
  getBuyableColumn,
  getBuyableCourse,
  getBuyableMembership,
  getBuyableTeamColumn,
  isContentKind,
  type ContentProduct,
} from './products'

/** After this time an unpaid order is closed, and the user gets the beans back. */
export const TIME_TO_PAY_MS = 30 * MINUTE

/** The part of a price that the user can pay with beans. */
const MAX_BEANS_SHARE = 0.5

/** The `buyType` of a request for the price of the membership. Requests for the price of a course have none. */
const MEMBERSHIP_PRICE_TYPE = '1'

/** The `type` of a request for the price of a team column. Requests for other columns have none. */
const TEAM_COLUMN_PRICE_TYPE = '2'

type ProductGetters = Map<string, (call: Call) => ContentProduct>

/** How to find the product of an order, by the `buyType` of the order. */
const productGetters: ProductGetters = new Map([
  ['SINGLE', (call) => getBuyableCourse(call, call.fields.articleId)],
  ['COLUMN', (call) => getBuyableColumn(call, call.fields.columnId)],
  ['VIP', getBuyableMembership],
  ['TEAM', (call) => getBuyableTeamColumn(call, call.fields.columnId)],
])

/**
 * How to find the product of a purchase from the coin balance, by the `buyType` of the purchase. The purchase of a
 * single course has no `buyType`: `buyRightnow` recognizes it by its `articleId`. The requests call the id of the
 * column `teacId`.
 */
const coinProductGetters: ProductGetters = new Map([
  ['0', (call) => getBuyableColumn(call, call.fields.teacId)],
  ['1', getBuyableMembership],
  ['2', (call) => getBuyableTeamColumn(call, call.fields.teacId)],
])

function getProduct(call: Call, getters: ProductGetters): ContentProduct {
  const getter = getters.get(call.fields.buyType) ?? throwRejection('暂不支持购买该内容')
  return getter(call)
}

const getFinalPrice = ({ price, discount }: ContentProduct) => discount?.price ?? price

/**
 * Returns the user's unpaid orders for content. A new order replaces them, so their beans can be spent on it. Orders
 * for other things, such as goods, stay open.
 */
function getUnpaidContentOrders({ db, requireUser }: Call) {
  const user = requireUser()
  return getOrders(db).filter(
    ({ userId, state, kind }) => userId === user.userId && state === 'unpaid' && isContentKind(kind),
  )
}

/**
 * Closes the user's unpaid orders for content. Call this after all checks, so that a rejected request leaves them open.
 */
function closeUnpaidContentOrders(call: Call) {
  for (const order of getUnpaidContentOrders(call)) closeOrder(call, order)
}

/** Returns how many beans the user can spend on a product, in cents. */
function getUsableBeans(call: Call, product: ContentProduct): number {
  const beansInOrders = sumBy(getUnpaidContentOrders(call), ({ beans }) => beans)
  const balance = call.requireUser().beans + beansInOrders
  return Math.min(balance, Math.floor(getFinalPrice(product) * MAX_BEANS_SHARE))
}

/**
 * Returns the price of a product, and how the user can reduce it. `validityDay` is the number of days for which the
 * user can study the product. It is missing if there is no limit.
 */
const toPriceInfo = (call: Call, product: ContentProduct, validityDay?: number) => ({
  price: formatYuan(product.price),
  countIntegral: formatYuan(getUsableBeans(call, product)),
  columnDiscountsPrice: product.discount ? formatYuan(product.discount.price) : 0, // 0 means that there is no discount.
  levelName: product.discount?.name ?? '',
  validityDay,
  aliPay: true, // The user can pay with Alipay.
})

/**
 * Returns what an order for the product contains: the final price, and the beans that the user wants to spend. Rejects
 * the request if the user can't spend that many beans.
 */
function prepareOrder(call: Call, product: ContentProduct) {
  const beans = parseCents(call.fields.integral)
  const canSpendBeans = beans >= 0 && beans <= getUsableBeans(call, product)
  if (!canSpendBeans) throwRejection('健康豆抵扣金额有误，请重新购买')
  return { ...product, price: getFinalPrice(product), beans }
}

export default defineEndpoints({
  /** The price of the membership or of a single course. */
  getUserIntegralPayInfo: (call) => {
    const { buyType, articleId } = call.fields
    if (buyType === MEMBERSHIP_PRICE_TYPE) return toPriceInfo(call, getBuyableMembership(call))
    return toPriceInfo(call, getBuyableCourse(call, articleId))
  },
  /** The price of a column. */
  getColumnPayInfo: (call) => {
    const { type, columnId } = call.fields
    if (type === TEAM_COLUMN_PRICE_TYPE) {
      return toPriceInfo(call, getBuyableTeamColumn(call, columnId), findTeamColumn(columnId)?.validityDays)
    }
    return toPriceInfo(call, getBuyableColumn(call, columnId))
  },

  /** Creates an order, which the user then pays with money. */
  generateOrderNO: (call) => {
    // A poster sells its product for a fixed price, without beans and discounts.
    if (call.fields.teamPosterType) return createPosterOrder(call)
    const product = getProduct(call, productGetters)
    // The request contains the discount price that the user has seen.
    const hasPriceChanged = parseCents(call.fields.columnDiscountsPrice) !== (product.discount?.price ?? 0)
    if (hasPriceChanged) throwRejection('专栏优惠已变化，请重新购买')
    const newOrder = prepareOrder(call, product)
    closeUnpaidContentOrders(call)
    const { id, orderNo } = placeOrder(call, { ...newOrder, expiresAt: call.db.now() + TIME_TO_PAY_MS })
    // Only the response to an order from a poster has a `type`. `defineEndpoints` requires every field.
    return { orderId: id, orderNo, type: undefined }
  },

  /** Buys a product with coins. */
  buyRightnow: (call) => {
    const { articleId } = call.fields // Only for a single course.
    const product = articleId ? getBuyableCourse(call, articleId) : getProduct(call, coinProductGetters)
    // Earlier versions of the app send 0 as `columnDiscountsPrice` here, so the discount isn't checked.
    const newOrder = prepareOrder(call, product)
    assertEnoughCoins(call, newOrder)
    closeUnpaidContentOrders(call)
    buyWithCoins(call, newOrder)
  },

  /** Returns the assistant whom the app shows after a purchase, so that the buyer can ask questions. */
  pushQRCode: ({ requireUser }) => {
    requireUser()
    return {
      success: true,
      headimgurl: assistant.avatar,
      name: assistant.name,
      telphone: assistant.telephone,
      qrCode: '/static/icon/qr-code.png',
      qrStatus: 2, // The QR code is approved.
      lockStatus: 0, // With 1, the app would draw a lock on the assistant's picture.
    }
  },
})
