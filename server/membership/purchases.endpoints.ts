import { assistant, columnOf, columns, membership, pieceOf } from '../world/lessons/content'
import { posterOrder } from '../world/catalogue/posters'
import { memberById, type Member } from '../core/members'
import { buyWithCoins, cents, closeOrder, needCoins, orders, placeOrder, whenPaid, yuan } from '../world/payment/orders'
import { accessTo, teamColumnOf, wareOfTeam } from '../world/team/columns'
import { buyStatus, gain, owns } from '../world/membership/ownership'
import { upgradeFor } from '../world/membership/upgrade'
import { family, refuse, type Call } from '../core/family'
import type { World } from '../core/world'
import { MINUTE } from '../core/time'

/** Courses, columns and membership: what they cost a member, and the orders for them. */

/** How much of a price beans may cover. */
const BEANS_COVER = 0.5
/** No page cancels such an order, so it has to give its beans back by itself. */
export const TIME_TO_PAY = 30 * MINUTE

interface Ware {
  kind: 'course' | 'column' | 'vip' | 'team'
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

/** A team column's number in price requests and coin purchases. */
const TEAM = '2'
function teamWare({ world, me }: Call, id: string): Ware {
  const column = teamColumnOf(id) ?? refuse(1, '专栏不存在')
  if (!column.onShelf) refuse(1, '专栏已下架')
  if (accessTo(world, me().userId, column.id)) refuse(1, '您已购买过该专栏，无需重复购买')
  return wareOfTeam(column)
}

const priceOf = ({ price, deal }: Ware) => deal?.price ?? price
/** Orders that were never paid. The next one takes their place, and their beans. */
const leftOver = ({ world, me }: Call) =>
  orders(world).filter(
    ({ userId, state, kind }) =>
      userId === me().userId && state === 'unpaid' && ['course', 'column', 'vip', 'team'].includes(kind),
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
  validityDay: undefined as number | undefined,
  aliPay: true,
})

/** The ware at the member's own price, with the beans that the call spends on it. */
function priced(call: Call, ware: Ware) {
  const beans = cents(call.fields.integral)
  if (!(beans >= 0 && beans <= usable(call, ware))) refuse(1, '健康豆抵扣金额有误，请重新购买')
  return { ...ware, price: priceOf(ware), beans }
}
const closeLeftOver = (call: Call) => leftOver(call).forEach((one) => closeOrder(call, one))

/** What is sold, by an order's `buyType`. */
const wares = new Map<string, (call: Call) => Ware>([
  ['SINGLE', (call) => courseWare(call, call.fields.articleId)],
  ['COLUMN', (call) => columnWare(call, call.fields.columnId)],
  ['VIP', vipWare],
  ['TEAM', (call) => teamWare(call, call.fields.columnId)],
])
/** Coin purchases name the same things by a number, and a single course by its id alone. */
const coinWares: typeof wares = new Map([
  ['0', (call) => columnWare(call, call.fields.teacId)],
  ['1', vipWare],
  [TEAM, (call) => teamWare(call, call.fields.teacId)],
])
const wareOf = (call: Call, table: typeof wares) =>
  (table.get(call.fields.buyType) ?? refuse(1, '暂不支持购买该内容'))(call)

whenPaid('course', ({ world, order: { userId, subject } }) => gain(world, userId, 'courses', subject))
whenPaid('column', ({ world, order: { userId, subject } }) => gain(world, userId, 'columns', subject))
whenPaid('vip', ({ world, order: { userId } }) => {
  memberById(world, userId)!.vip = true
})

export default family({
  getUserIntegralPayInfo: (call) =>
    payInfo(call, call.fields.buyType === '1' ? vipWare(call) : courseWare(call, call.fields.articleId)),
  getColumnPayInfo: (call) => {
    const { type, columnId } = call.fields
    if (type !== TEAM) return payInfo(call, columnWare(call, columnId))
    return { ...payInfo(call, teamWare(call, columnId)), validityDay: teamColumnOf(columnId)?.validityDays }
  },

  generateOrderNO: (call) => {
    if (call.fields.teamPosterType) return posterOrder(call)
    const ware = wareOf(call, wares)
    // The app may have reckoned with an older price.
    if (cents(call.fields.columnDiscountsPrice) !== (ware.deal?.price ?? 0)) refuse(1, '专栏优惠已变化，请重新购买')
    const what = priced(call, ware)
    closeLeftOver(call)
    const { id, no } = placeOrder(call, { ...what, closes: call.world.now() + TIME_TO_PAY })
    return { orderId: id, orderNo: no, type: undefined }
  },

  buyRightnow: (call) => {
    const { articleId } = call.fields
    const what = priced(call, articleId ? courseWare(call, articleId) : wareOf(call, coinWares))
    needCoins(call, what)
    closeLeftOver(call)
    buyWithCoins(call, what)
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
