/** The list of the columns, courses and memberships that the user has bought. */

import { PURCHASE_TYPE, type CourseBuyLogEntry } from '../../src/apis/records/wallet'
import { defineEndpoints } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { columns, findColumn, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { getOrders, getAmountDue, type Order } from '../database/payment/orders'
import { findTeamColumn } from '../database/team/columns'
import { MEMBERSHIP_COVER } from '../database/wallet/seeds'

/** What a row of the list opens, and its label. */
type LinkedContent = Pick<CourseBuyLogEntry, 'type' | 'id' | 'writerId' | 'label' | 'img'>

function createColumnLink(id: number): LinkedContent {
  const { writerId } = findColumn(id)!
  if (writerId === PLATFORM_WRITER_ID) return { type: PURCHASE_TYPE.COLUMN, id, label: '专栏' }
  return { type: PURCHASE_TYPE.TEACHER_COLUMN, id, writerId, label: '名师专栏' }
}

/** Creates the link from the id of the product, for each kind of order. Orders of other kinds aren't in the list. */
const linkCreators: Record<string, (productId: number) => LinkedContent> = {
  course: (id) => ({ type: PURCHASE_TYPE.COURSE, id }),
  column: createColumnLink,
  // The membership includes all columns of the platform. The row opens the first one.
  vip: () => ({ type: PURCHASE_TYPE.VIP_COLUMN, id: columns[0].id, label: '终身会员', img: MEMBERSHIP_COVER }),
  // A team column is opened by its first course.
  team: (id) => ({ type: PURCHASE_TYPE.TEAM_COURSE, id: findTeamColumn(id)!.courses[0].id, label: '团队服务' }),
}

const isListed = ({ kind }: Order) => findByKey(linkCreators, kind) !== undefined

function toPurchaseRow(order: Order) {
  const link = linkCreators[order.kind](order.productId)
  return {
    orderNo: order.orderNo,
    img: link.img ?? order.picture,
    title: order.title,
    integral: String(order.beans / 100), // The server calls beans "integral".
    price: String(getAmountDue(order) / 100),
    payTime: sendAsMilliseconds(order.paidAt),
    type: link.type,
    id: link.id,
    writerId: link.writerId,
    label: link.label,
  }
}

export default defineEndpoints({
  courseBuyLog: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const paidOrders = getOrders(db).filter((order) => order.userId === userId && order.state === 'paid')
    return {
      resultList: paidOrders
        .filter(isListed)
        .sort((a, b) => b.paidAt! - a.paidAt!)
        .map(toPurchaseRow),
    }
  },
})
