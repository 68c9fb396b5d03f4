import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { MINUTE } from '../core/time'
import { findUser } from '../core/users'
import { createPosterOrder } from '../database/catalogue/posters'
import { assistant } from '../database/lessons/experts'
import { addColumn, addCourse } from '../database/membership/ownership'
import {
  assertEnoughCoins,
  buyWithCoins,
  closeOrder,
  formatYuan,
  onOrderPaid,
  getOrders,
  parseCents,
  placeOrder,
} from '../database/payment/orders'
import { findTeamColumn } from '../database/team/columns'
import { getColumn, getCourse, getMembership, getTeamColumn, PRODUCT_KINDS, type Product } from './products'

/** Sells courses, columns and the membership. All prices are in cents. */

/** After this time an unpaid order is closed, and the user gets the beans back. */
export const TIME_TO_PAY_MS = 30 * MINUTE
/** The part of a price that the user can pay with beans. */
const MAX_BEANS_SHARE = 0.5

/** The `buyType` of a price request, if it isn't for a single course. */
const MEMBERSHIP_PRICE = '1'
/** The `type` of a price request for a column of a team. All other columns have none. */
const TEAM_COLUMN_PRICE = '2'

type ProductGetters = Map<string, (call: Call) => Product>

/** By the `buyType` of an order. */
const productsByBuyType: ProductGetters = new Map([
  ['SINGLE', (call) => getCourse(call, call.fields.articleId)],
  ['COLUMN', (call) => getColumn(call, call.fields.columnId)],
  ['VIP', getMembership],
  ['TEAM', (call) => getTeamColumn(call, call.fields.columnId)],
])
/** By the `buyType` of a purchase from the coin balance. A single course has none there. */
const productsByCoinBuyType: ProductGetters = new Map([
  ['0', (call) => getColumn(call, call.fields.teacId)],
  ['1', getMembership],
  ['2', (call) => getTeamColumn(call, call.fields.teacId)],
])

function getProduct(call: Call, getters: ProductGetters): Product {
  const getter = getters.get(call.fields.buyType) ?? rejectRequest('暂不支持购买该内容')
  return getter(call)
}

const getFinalPrice = ({ price, discount }: Product) => discount?.price ?? price

/** A user's unpaid orders. A new order replaces them, so their beans can be spent on it. */
const getUnpaidOrders = ({ db, requireUser }: Call) =>
  getOrders(db).filter(
    ({ userId, state, kind }) => userId === requireUser().userId && state === 'unpaid' && PRODUCT_KINDS.includes(kind),
  )
const closeUnpaidOrders = (call: Call) => getUnpaidOrders(call).forEach((order) => closeOrder(call, order))

/** The beans that the user can spend on a product, in cents. */
function getUsableBeans(call: Call, product: Product): number {
  const beansInOrders = sumBy(getUnpaidOrders(call), ({ beans }) => beans)
  const balance = call.requireUser().beans + beansInOrders
  return Math.min(balance, Math.floor(getFinalPrice(product) * MAX_BEANS_SHARE))
}

const toPriceInfo = (call: Call, product: Product) => ({
  price: formatYuan(product.price),
  countIntegral: formatYuan(getUsableBeans(call, product)),
  columnDiscountsPrice: product.discount ? formatYuan(product.discount.price) : 0,
  levelName: product.discount?.name ?? '',
  validityDay: undefined as number | undefined,
  aliPay: true,
})

/** Returns what an order for the product contains: the final price, and the beans that the user wants to spend. */
function toNewOrder(call: Call, product: Product) {
  const beans = parseCents(call.fields.integral)
  const isValid = beans >= 0 && beans <= getUsableBeans(call, product)
  if (!isValid) rejectRequest('健康豆抵扣金额有误，请重新购买')
  return { ...product, price: getFinalPrice(product), beans }
}

onOrderPaid('course', ({ db, order: { userId, productId: courseId } }) => addCourse(db, userId, courseId))
onOrderPaid('column', ({ db, order: { userId, productId: columnId } }) => addColumn(db, userId, columnId))
onOrderPaid('vip', ({ db, order: { userId } }) => {
  findUser(db, userId)!.isVip = true
})

export default defineEndpoints({
  getUserIntegralPayInfo: (call) => {
    const { buyType, articleId } = call.fields
    return toPriceInfo(call, buyType === MEMBERSHIP_PRICE ? getMembership(call) : getCourse(call, articleId))
  },
  getColumnPayInfo: (call) => {
    const { type, columnId } = call.fields
    if (type !== TEAM_COLUMN_PRICE) return toPriceInfo(call, getColumn(call, columnId))
    const validityDay = findTeamColumn(columnId)?.validityDays
    return { ...toPriceInfo(call, getTeamColumn(call, columnId)), validityDay }
  },

  generateOrderNO: (call) => {
    // A poster sells its product for a fixed price, without beans and discounts.
    if (call.fields.teamPosterType) return createPosterOrder(call)
    const product = getProduct(call, productsByBuyType)
    const hasPriceChanged = parseCents(call.fields.columnDiscountsPrice) !== (product.discount?.price ?? 0)
    if (hasPriceChanged) rejectRequest('专栏优惠已变化，请重新购买')
    const newOrder = toNewOrder(call, product)
    closeUnpaidOrders(call)
    const { id, orderNo } = placeOrder(call, { ...newOrder, expiresAt: call.db.now() + TIME_TO_PAY_MS })
    return { orderId: id, orderNo, type: undefined }
  },

  buyRightnow: (call) => {
    const { articleId } = call.fields
    const product = articleId ? getCourse(call, articleId) : getProduct(call, productsByCoinBuyType)
    const newOrder = toNewOrder(call, product)
    assertEnoughCoins(call, newOrder)
    closeUnpaidOrders(call)
    buyWithCoins(call, newOrder)
  },

  /** The assistant whom the user can contact after a purchase. */
  pushQRCode: ({ requireUser }) => {
    requireUser()
    return {
      success: true,
      headimgurl: assistant.avatar,
      name: assistant.name,
      telphone: assistant.telephone,
      qrCode: '/static/icon/qr-code.png',
      qrStatus: 2, // The QR code is approved.
      lockStatus: 0,
    }
  },
})
