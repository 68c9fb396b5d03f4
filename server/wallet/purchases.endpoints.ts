/** The endpoint for the list of the columns, courses and memberships that the user has bought. */

import { PURCHASE_TYPE, type CourseBuyLogEntry } from '../../src/apis/records/wallet'
import { defineEndpoints } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { columns, findColumn, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { getOrders, getAmountDue, type Order } from '../database/payment/orders'
import { findTeamColumn } from '../database/team/columns'

/** What a row of the list opens, and the parts of the row that depend on it. */
type RowContent = Pick<CourseBuyLogEntry, 'type' | 'id' | 'writerId' | 'label' | 'img'>

function createColumnContent(id: number): RowContent {
  const { writerId } = findColumn(id)!
  if (writerId === PLATFORM_WRITER_ID) return { type: PURCHASE_TYPE.COLUMN, id, label: '专栏' }
  return { type: PURCHASE_TYPE.TEACHER_COLUMN, id, writerId, label: '名师专栏' }
}

/** For each kind of order, a function that takes the id of the product. Orders of other kinds aren't in the list. */
const rowContentCreators: Record<string, (productId: number) => RowContent> = {
  course: (id) => ({ type: PURCHASE_TYPE.COURSE, id }),
  column: createColumnContent,
  // The membership includes all columns of the platform. The row opens the first one.
  vip: () => ({ type: PURCHASE_TYPE.VIP_COLUMN, id: columns[0].id, label: '终身会员', img: membership.cover }),
  // A team column is opened by its first course.
  team: (id) => ({ type: PURCHASE_TYPE.TEAM_COURSE, id: findTeamColumn(id)!.courses[0].id, label: '团队服务' }),
}

const isListed = ({ kind }: Order) => findByKey(rowContentCreators, kind) !== undefined

function toPurchaseRow(order: Order) {
  const content = rowContentCreators[order.kind](order.productId)
  return {
    orderNo: order.orderNo,
    img: content.img ?? order.picture,
    title: order.title,
    integral: String(order.beans / 100), // The server calls beans "integral".
    price: String(getAmountDue(order) / 100),
    payTime: sendAsMilliseconds(order.paidAt),
    type: content.type,
    id: content.id,
    writerId: content.writerId,
    label: content.label,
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
