/** What several lists of rewards have in common. */

import type { Database } from '../core/database'
import type { Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getPerson, getPhone } from '../database/circle/people'
import { formatYuan } from '../database/payment/orders'
import { isWecomCustomer, type Reward } from '../database/wallet/rewards'

/** Returns the page of a list that the app has requested. */
export const getRequestedPage = <T>({ fields }: Call, rows: T[]) => paginate(rows, fields.pageNumber, fields.pageSize)

/** Converts a reward to a row of the income page. Other endpoints send some of these fields under other names. */
export function toEntryRow(db: Database, { buyerId, type, forumName, orderNo, paidCents, cents }: Reward) {
  const buyer = getPerson(db, buyerId)
  return {
    headImg: buyer.headImgUrl,
    nickname: buyer.nickName,
    telephone: getPhone(db, buyerId),
    qwFriend: isWecomCustomer(db, buyerId), // Whether the buyer has added the platform in WeCom.
    type,
    forumName,
    orderNo,
    price: formatYuan(cents),
    dealPrice: formatYuan(paidCents),
  }
}
