import { columns, findColumn, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { memberAssistant } from '../database/lessons/experts'
import { findLesson } from '../database/lessons/lessons'
import { createPosterOrder } from '../database/catalogue/posters'
import { findUser, type User } from '../core/users'
import {
  buyWithCoins,
  parseCents,
  closeOrder,
  assertEnoughCoins,
  orders,
  placeOrder,
  onOrderPaid,
  formatYuan,
} from '../database/payment/orders'
import { findTeamAccess } from '../database/team/access'
import { findTeamColumn, toTeamOrder } from '../database/team/columns'
import { buyStatus, gain, owns } from '../database/membership/ownership'
import { upgradeFor } from '../database/membership/upgrade'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import type { Database } from '../core/database'
import { MINUTE } from '../core/time'

/** Sells courses, columns and the membership. All prices are in cents. */

/** Which part of a price the user can pay with beans. */
const MAX_BEANS_SHARE = 0.5
/** After this time an unpaid order is closed, and the user gets the beans back. */
export const TIME_TO_PAY = 30 * MINUTE

interface Product {
  kind: 'course' | 'column' | 'vip' | 'team'
  subject: number
  title: string
  picture?: string
  price: number
  discount?: { price: number; name: string }
}
const PRODUCT_KINDS: string[] = ['course', 'column', 'vip', 'team'] satisfies Array<Product['kind']>

/** The number of team columns in price requests and coin purchases. */
const TEAM_COLUMN = '2'

/** These functions return a product if the user can buy it. */
function getCourse({ db, requireUser }: Call, id: string): Product {
  const course = findLesson('course', id)
  if (!course?.isPublished) rejectRequest('课程已下架')
  if (course.isFree || !course.price) rejectRequest('该课程不单独出售')
  if (buyStatus(db, requireUser(), course) !== 'MEMBER') rejectRequest('您已购买过该课程，无需重复购买')
  return { kind: 'course', subject: course.id, title: course.title, picture: course.cover, price: course.price }
}

function getColumn({ db, requireUser }: Call, id: string): Product {
  const column = findColumn(id) ?? rejectRequest('专栏不存在')
  const user = requireUser()
  const isIncludedInMembership = user.isVip && column.writerId === PLATFORM_WRITER_ID
  if (isIncludedInMembership || owns(db, user.userId, 'columns', column.id)) {
    rejectRequest('您已购买过该专栏，无需重复购买')
  }
  return {
    kind: 'column',
    subject: column.id,
    title: column.name,
    picture: column.cover,
    price: column.price,
    discount: hasDiscount(db, user) ? column.discount : undefined,
  }
}

/** Users who have bought a column before, and members, get further columns at a discount. */
const hasDiscount = (db: Database, { userId, isVip }: User) =>
  isVip || columns.some(({ id }) => owns(db, userId, 'columns', id))

function getMembership({ db, requireUser }: Call): Product {
  if (requireUser().isVip) rejectRequest('您已经是会员了')
  return { kind: 'vip', subject: 0, title: membership.name, price: upgradeFor(db, requireUser().userId).price }
}

function getTeamColumn({ db, requireUser }: Call, id: string): Product {
  const column = findTeamColumn(id) ?? rejectRequest('专栏不存在')
  if (!column.isOnSale) rejectRequest('专栏已下架')
  if (findTeamAccess(db, requireUser().userId, column.id)) rejectRequest('您已购买过该专栏，无需重复购买')
  return toTeamOrder(column)
}

type ProductGetters = Map<string, (call: Call) => Product>

/** By the `buyType` of an order. */
const productsByBuyType: ProductGetters = new Map([
  ['SINGLE', (call) => getCourse(call, call.fields.articleId)],
  ['COLUMN', (call) => getColumn(call, call.fields.columnId)],
  ['VIP', getMembership],
  ['TEAM', (call) => getTeamColumn(call, call.fields.columnId)],
])
/** By the `buyType` of a coin purchase. A single course has none there. */
const productsByCoinBuyType: ProductGetters = new Map([
  ['0', (call) => getColumn(call, call.fields.teacId)],
  ['1', getMembership],
  [TEAM_COLUMN, (call) => getTeamColumn(call, call.fields.teacId)],
])
function getProduct(call: Call, getters: ProductGetters): Product {
  const getter = getters.get(call.fields.buyType) ?? rejectRequest('暂不支持购买该内容')
  return getter(call)
}

const getFinalPrice = ({ price, discount }: Product) => discount?.price ?? price

/** The user's unpaid orders. A new order replaces them, and can use their beans. */
const getUnpaidOrders = ({ db, requireUser }: Call) =>
  orders(db).filter(
    ({ userId, state, kind }) => userId === requireUser().userId && state === 'unpaid' && PRODUCT_KINDS.includes(kind),
  )
const closeUnpaidOrders = (call: Call) => getUnpaidOrders(call).forEach((order) => closeOrder(call, order))

/** The beans that the user can spend on a product, in cents. */
function getUsableBeans(call: Call, product: Product): number {
  const balance = getUnpaidOrders(call).reduce((sum, { beans }) => sum + beans, call.requireUser().beans)
  return Math.min(balance, Math.floor(getFinalPrice(product) * MAX_BEANS_SHARE))
}

const toPayInfo = (call: Call, product: Product) => ({
  price: formatYuan(product.price),
  countIntegral: formatYuan(getUsableBeans(call, product)),
  columnDiscountsPrice: product.discount ? formatYuan(product.discount.price) : 0,
  levelName: product.discount?.name ?? '',
  validityDay: undefined as number | undefined,
  aliPay: true,
})

/** Returns the product with the final price, and with the beans that the user wants to spend. */
function withFinalPrice(call: Call, product: Product) {
  const beans = parseCents(call.fields.integral)
  const isValid = beans >= 0 && beans <= getUsableBeans(call, product)
  if (!isValid) rejectRequest('健康豆抵扣金额有误，请重新购买')
  return { ...product, price: getFinalPrice(product), beans }
}

onOrderPaid('course', ({ db, order: { userId, subject } }) => gain(db, userId, 'courses', subject))
onOrderPaid('column', ({ db, order: { userId, subject } }) => gain(db, userId, 'columns', subject))
onOrderPaid('vip', ({ db, order: { userId } }) => {
  findUser(db, userId)!.isVip = true
})

export default defineEndpoints({
  getUserIntegralPayInfo: (call) => {
    const { buyType, articleId } = call.fields
    return toPayInfo(call, buyType === '1' ? getMembership(call) : getCourse(call, articleId))
  },
  getColumnPayInfo: (call) => {
    const { type, columnId } = call.fields
    if (type !== TEAM_COLUMN) return toPayInfo(call, getColumn(call, columnId))
    return { ...toPayInfo(call, getTeamColumn(call, columnId)), validityDay: findTeamColumn(columnId)?.validityDays }
  },

  generateOrderNO: (call) => {
    if (call.fields.teamPosterType) return createPosterOrder(call)
    const product = getProduct(call, productsByBuyType)
    const hasPriceChanged = parseCents(call.fields.columnDiscountsPrice) !== (product.discount?.price ?? 0)
    if (hasPriceChanged) rejectRequest('专栏优惠已变化，请重新购买')
    const order = withFinalPrice(call, product)
    closeUnpaidOrders(call)
    const { id, orderNo } = placeOrder(call, { ...order, expiresAt: call.db.now() + TIME_TO_PAY })
    return { orderId: id, orderNo, type: undefined }
  },

  buyRightnow: (call) => {
    const { articleId } = call.fields
    const product = articleId ? getCourse(call, articleId) : getProduct(call, productsByCoinBuyType)
    const purchase = withFinalPrice(call, product)
    assertEnoughCoins(call, purchase)
    closeUnpaidOrders(call)
    buyWithCoins(call, purchase)
  },

  pushQRCode: ({ requireUser }) => {
    requireUser()
    return {
      success: true,
      headimgurl: memberAssistant.avatar,
      name: memberAssistant.name,
      telphone: memberAssistant.telephone,
      qrCode: '/static/icon/qr-code.png',
      qrStatus: 2,
      lockStatus: 0,
    }
  },
})
