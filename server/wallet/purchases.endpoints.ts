import { BOUGHT, CREDITED_BEFORE, type CourseBuyLogEntry } from '../../src/apis/records/wallet'
import { family, lookUp, refuse } from '../core/family'
import { slice } from '../core/world'
import { inMs } from '../core/time'
import { columnOf, columns } from '../world/lessons/content'
import { everyOrder, toPay, yuan } from '../world/payment/orders'
import { teamColumnOf } from '../world/team/columns'
import { MEMBERSHIP_COVER } from '../world/wallet/seeds'

/** Coins, and the log of the content that a member has paid for. */

const COINS_TO_THE_YUAN = 0.8
/** What each of Apple's products credits, in cents. */
const PRODUCTS = Object.fromEntries(
  [6, 68, 208, 698, 998, 1998].map((price) => [
    `com.velmora.velmoraapp${price}`,
    Math.round(price * 100 * COINS_TO_THE_YUAN),
  ]),
)
const credited = slice(() => new Set<string>())

const PLATFORM = 1
const NO_PLACE = { type: undefined, id: undefined, writerId: undefined, label: undefined }
/** Where the log leads, by the kind of an order. */
const PLACES: Record<string, (subject: number) => CourseBuyLogEntry> = {
  course: (id) => ({ type: BOUGHT.COURSE, id }),
  vip: () => ({ type: BOUGHT.VIP_COLUMN, id: columns[0].id, label: '终身会员', img: MEMBERSHIP_COVER }),
  team: (id) => ({ type: BOUGHT.TEAM_COURSE, id: teamColumnOf(id)?.courses[0].id, label: '团队服务' }),
  column(id) {
    const { writerId } = columnOf(id)!
    return writerId === PLATFORM
      ? { type: BOUGHT.COLUMN, id, label: '专栏' }
      : { type: BOUGHT.TEACHER_COLUMN, id, writerId, label: '名师专栏' }
  },
}

export default family({
  myBalance: ({ me }) => yuan(me().coins),

  finance: ({ world, fields: { productId, transactionId, verifyUrlString }, me }) => {
    const member = me()
    const coins = lookUp(PRODUCTS, productId) ?? refuse(1, '充值商品不存在')
    // The form in which the browser's stand-in for Apple writes its receipts.
    if (verifyUrlString !== `receipt-${transactionId}-${productId}`) refuse(1, '支付凭证校验失败')
    if (credited(world).has(transactionId)) refuse(CREDITED_BEFORE, '该笔充值已经到账')
    credited(world).add(transactionId)
    member.coins += coins
  },

  courseBuyLog: ({ world, me }) => ({
    resultList: everyOrder(world)
      .filter(({ userId, state, kind }) => userId === me().userId && state === 'paid' && lookUp(PLACES, kind))
      .sort((a, b) => b.paid! - a.paid!)
      .map((order) => ({
        orderNo: order.no,
        img: order.picture,
        title: order.title,
        integral: String(order.beans / 100),
        price: String(toPay(order) / 100),
        payTime: inMs(order.paid),
        ...NO_PLACE,
        ...PLACES[order.kind](order.subject),
      })),
  }),
})
