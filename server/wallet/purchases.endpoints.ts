import { ALREADY_CREDITED_CODE, PURCHASE_TYPE, type CourseBuyLogEntry } from '../../src/apis/records/wallet'
import { defineTable } from '../core/database'
import { defineEndpoints, rejectRequest, rejectWithCode } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { formatYuan, getOrders, getAmountDue, type Order } from '../database/payment/orders'
import { findTeamColumn } from '../database/team/columns'
import { MEMBERSHIP_COVER } from '../database/wallet/seeds'

/** The coins with which users pay on iOS, and the list of the content that the user has bought. */

const COINS_PER_YUAN = 0.8
/** The prices in yuan of the products that Apple sells. */
const APPLE_PRICES = [6, 68, 208, 698, 998, 1998]
/** In hundredths of a coin. */
const coinsByProductId: Record<string, number> = Object.fromEntries(
  APPLE_PRICES.map((yuan) => [`com.velmora.velmoraapp${yuan}`, Math.round(yuan * 100 * COINS_PER_YUAN)]),
)
/** The ids of Apple's payments for which users have received their coins. */
const getCreditedTransactionIds = defineTable(() => new Set<string>())

/** What a row of the list opens, and its label. */
type LinkedContent = Pick<CourseBuyLogEntry, 'type' | 'id' | 'writerId' | 'label' | 'img'>

const getColumnLink = (id: number): LinkedContent => {
  const { writerId } = findColumn(id)!
  if (writerId === PLATFORM_WRITER_ID) return { type: PURCHASE_TYPE.COLUMN, id, label: '专栏' }
  return { type: PURCHASE_TYPE.TEACHER_COLUMN, id, writerId, label: '名师专栏' }
}

/** By the kind of the order. Orders of other kinds aren't in the list. */
const getLinkByKind: Record<string, (id: number) => LinkedContent> = {
  course: (id) => ({ type: PURCHASE_TYPE.COURSE, id }),
  column: getColumnLink,
  // The membership includes all columns. The row opens the first one.
  vip: () => ({ type: PURCHASE_TYPE.VIP_COLUMN, id: columns[0].id, label: '终身会员', img: MEMBERSHIP_COVER }),
  team: (id) => ({ type: PURCHASE_TYPE.TEAM_COURSE, id: findTeamColumn(id)?.courses[0].id, label: '团队服务' }),
}

function toPurchaseRow(order: Order) {
  const link = getLinkByKind[order.kind](order.productId)
  return {
    orderNo: order.orderNo,
    img: link.img ?? order.picture,
    title: order.title,
    integral: String(order.beans / 100),
    price: String(getAmountDue(order) / 100),
    payTime: inMilliseconds(order.paidAt),
    type: link.type,
    id: link.id,
    writerId: link.writerId,
    label: link.label,
  }
}

export default defineEndpoints({
  myBalance: ({ requireUser }) => formatYuan(requireUser().coins),

  /** Adds the coins that the user has bought in Apple's store. */
  finance: ({ db, fields: { productId, transactionId, verifyUrlString: receipt }, requireUser }) => {
    const user = requireUser()
    const coins = findByKey(coinsByProductId, productId) ?? rejectRequest('充值商品不存在')
    // In a browser, the app shows a mock payment, whose receipts look like this.
    if (receipt !== `receipt-${transactionId}-${productId}`) rejectRequest('支付凭证校验失败')
    if (getCreditedTransactionIds(db).has(transactionId)) rejectWithCode(ALREADY_CREDITED_CODE, '该笔充值已经到账')
    getCreditedTransactionIds(db).add(transactionId)
    user.coins += coins
  },

  courseBuyLog: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const paidOrders = getOrders(db).filter((order) => order.userId === userId && order.state === 'paid')
    return {
      resultList: paidOrders
        .filter(({ kind }) => findByKey(getLinkByKind, kind))
        .sort((a, b) => b.paidAt! - a.paidAt!)
        .map(toPurchaseRow),
    }
  },
})
