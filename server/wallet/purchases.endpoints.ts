import { BOUGHT, CREDITED_BEFORE, type CourseBuyLogEntry } from '../../src/apis/records/wallet'
import { defineEndpoints, rejectRequest, rejectWithCode } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { defineTable } from '../core/database'
import { inMilliseconds } from '../core/time'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { getAllOrders, getCashCents, formatYuan } from '../database/payment/orders'
import { findTeamColumn } from '../database/team/columns'
import { MEMBERSHIP_COVER } from '../database/wallet/seeds'

/** The coin balance, and the list of the content that the user has bought. */

const COINS_PER_YUAN = 0.8
/** The coins for each product that Apple sells, in cents. */
const PRODUCTS = Object.fromEntries(
  [6, 68, 208, 698, 998, 1998].map((price) => [
    `com.velmora.velmoraapp${price}`,
    Math.round(price * 100 * COINS_PER_YUAN),
  ]),
)
const credited = defineTable(() => new Set<string>())

const NO_PLACE = { type: undefined, id: undefined, writerId: undefined, label: undefined }
/** What a row of the list opens, by the kind of the order. */
const PLACES: Record<string, (subject: number) => CourseBuyLogEntry> = {
  course: (id) => ({ type: BOUGHT.COURSE, id }),
  vip: () => ({ type: BOUGHT.VIP_COLUMN, id: columns[0].id, label: '终身会员', img: MEMBERSHIP_COVER }),
  team: (id) => ({ type: BOUGHT.TEAM_COURSE, id: findTeamColumn(id)?.courses[0].id, label: '团队服务' }),
  column(id) {
    const { writerId } = findColumn(id)!
    return writerId === PLATFORM_WRITER_ID
      ? { type: BOUGHT.COLUMN, id, label: '专栏' }
      : { type: BOUGHT.TEACHER_COLUMN, id, writerId, label: '名师专栏' }
  },
}

export default defineEndpoints({
  myBalance: ({ requireUser }) => formatYuan(requireUser().coins),

  finance: ({ db, fields: { productId, transactionId, verifyUrlString }, requireUser }) => {
    const user = requireUser()
    const coins = findByKey(PRODUCTS, productId) ?? rejectRequest('充值商品不存在')
    // The receipts of the mock payment that the app shows in a browser look like this.
    if (verifyUrlString !== `receipt-${transactionId}-${productId}`) rejectRequest('支付凭证校验失败')
    if (credited(db).has(transactionId)) rejectWithCode(CREDITED_BEFORE, '该笔充值已经到账')
    credited(db).add(transactionId)
    user.coins += coins
  },

  courseBuyLog: ({ db, requireUser }) => ({
    resultList: getAllOrders(db)
      .filter(
        ({ userId, state, kind }) => userId === requireUser().userId && state === 'paid' && findByKey(PLACES, kind),
      )
      .sort((a, b) => b.paidAt! - a.paidAt!)
      .map((order) => ({
        orderNo: order.orderNo,
        img: order.picture,
        title: order.title,
        integral: String(order.beans / 100),
        price: String(getCashCents(order) / 100),
        payTime: inMilliseconds(order.paidAt),
        ...NO_PLACE,
        ...PLACES[order.kind](order.subject),
      })),
  }),
})
