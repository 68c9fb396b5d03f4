import { assistant, columnOf, columns, membership, pieceOf } from '../lessons/content'
import { members, type Member } from '../core/members'
import { cents, closeOrder, orders, payOrder, placeOrder, whenPaid, yuan } from '../payment/orders'
import { buyStatus, gain, owns } from './ownership'
import { upgradeFor } from './upgrade'
import { family, refuse, type Call } from '../core/family'
import type { World } from '../core/world'

/** Courses, columns and membership: what they cost a member, and the orders for them. */

/** How much of a price beans may cover. */
const BEANS_COVER = 0.5

interface Ware {
  kind: 'course' | 'column' | 'vip'
  subject: number
  title: string
  picture?: string
  price: number
  deal?: { price: number; name: string }
}

/** Whoever learns here already gets a teacher's column for less. */
const isOldLearner = (world: World, { userId, vip }: Member) =>
  vip || columns.some(({ id }) => owns(world, userId, 'columns', id))

function courseWare({ world, me }: Call, id: string): Ware {
  const course = pieceOf('course', id)
  if (!course?.onShelf) refuse(1, '课程已下架')
  if (course.free || !course.price) refuse(1, '该课程不单独出售')
  if (buyStatus(world, me(), course) !== 'MEMBER') refuse(1, '您已购买过该课程，无需重复购买')
  return { kind: 'course', subject: course.id, title: course.title, picture: course.cover, price: course.price }
}

function columnWare({ world, me }: Call, id: string): Ware {
  const column = columnOf(id) ?? refuse(1, '专栏不存在')
  const member = me()
  if (owns(world, member.userId, 'columns', column.id) || (member.vip && column.writerId === 1))
    refuse(1, '您已购买过该专栏，无需重复购买')
  return {
    kind: 'column',
    subject: column.id,
    title: column.name,
    picture: column.cover,
    price: column.price,
    deal: isOldLearner(world, member) ? column.deal : undefined,
  }
}

function vipWare({ world, me }: Call): Ware {
  if (me().vip) refuse(1, '您已经是会员了')
  return { kind: 'vip', subject: 0, title: membership.name, price: upgradeFor(world, me().userId).price }
}

const priceOf = ({ price, deal }: Ware) => deal?.price ?? price
/** Orders that were never paid. The next one takes their place, and their beans. */
const leftOver = ({ world, me }: Call) =>
  orders(world).filter(
    ({ userId, state, kind }) =>
      userId === me().userId && state === 'unpaid' && ['course', 'column', 'vip'].includes(kind),
  )
/** The beans that a member may use, in cents. */
function usable(call: Call, ware: Ware): number {
  const balance = leftOver(call).reduce((sum, { beans }) => sum + beans, call.me().beans)
  return Math.min(balance, Math.floor(priceOf(ware) * BEANS_COVER))
}

const payInfo = (call: Call, ware: Ware) => ({
  price: yuan(ware.price),
  countIntegral: yuan(usable(call, ware)),
  columnDiscountsPrice: ware.deal ? yuan(ware.deal.price) : 0,
  levelName: ware.deal?.name ?? '',
  aliPay: true,
})

/** An order is refused when the app reckoned with an older price or with beans that aren't there. */
function order(call: Call, ware: Ware) {
  const { integral, columnDiscountsPrice } = call.fields
  const beans = cents(integral)
  if (cents(columnDiscountsPrice) !== (ware.deal?.price ?? 0)) refuse(1, '专栏优惠已变化，请重新购买')
  if (!(beans >= 0 && beans <= usable(call, ware))) refuse(1, '健康豆抵扣金额有误，请重新购买')
  leftOver(call).forEach((one) => closeOrder(call, one))
  const { id, no } = placeOrder(call, { ...ware, price: priceOf(ware), beans })
  return { orderId: id, orderNo: no }
}

const wares: Record<string, (call: Call) => Ware> = {
  SINGLE: (call) => courseWare(call, call.fields.articleId),
  COLUMN: (call) => columnWare(call, call.fields.columnId),
  VIP: vipWare,
}
/** Coin purchases name the same things by a number. */
const coinWares: Record<string, (call: Call) => Ware> = {
  0: (call) => columnWare(call, call.fields.teacId),
  1: vipWare,
}

const TOO_FEW_COINS = 2

whenPaid('course', ({ world, order: { userId, subject } }) => gain(world, userId, 'courses', subject))
whenPaid('column', ({ world, order: { userId, subject } }) => gain(world, userId, 'columns', subject))
whenPaid('vip', ({ world, order: { userId } }) => {
  members(world).all.find((one) => one.userId === userId)!.vip = true
})

export default family({
  getUserIntegralPayInfo: (call) =>
    payInfo(call, call.fields.buyType === '1' ? vipWare(call) : courseWare(call, call.fields.articleId)),
  getColumnPayInfo: (call) => payInfo(call, columnWare(call, call.fields.columnId)),
  generateOrderNO: (call) => order(call, (wares[call.fields.buyType] ?? refuse(1, '暂不支持购买该内容'))(call)),

  buyRightnow: (call) => {
    const { world, me, fields } = call
    const ware = fields.articleId
      ? courseWare(call, fields.articleId)
      : (coinWares[fields.buyType] ?? refuse(1, '暂不支持购买该内容'))(call)
    const price = priceOf(ware)
    const member = me()
    if (member.coins < price) refuse(TOO_FEW_COINS, 'Lumiq币余额不足')
    member.coins -= price
    payOrder(world, placeOrder(call, { ...ware, price }))
  },

  pushQRCode: ({ me }) => {
    me()
    return {
      success: true,
      headimgurl: assistant.avatar,
      name: assistant.name,
      telphone: assistant.telephone,
      qrCode: '/static/icon/qr-code.png',
      qrStatus: 2,
      lockStatus: 0,
    }
  },
})
