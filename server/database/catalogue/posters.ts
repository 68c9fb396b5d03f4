import { POSTER_TYPE, POSTER_ERROR } from '../../../src/apis/records/catalogue'
import { rejectRequest, type Call } from '../../core/endpoints'
import { findUser } from '../../core/users'
import { defineTable } from '../../core/database'
import { findColumn, membership } from '../lessons/columns'
import { buyStatus } from '../membership/ownership'
import { upgradeFor } from '../membership/upgrade'
import { parseCents, placeOrder, type NewOrder } from '../payment/orders'
import { findAccess, findTeamColumn, toTeamOrder } from '../team/columns'

/** What posters sell: the membership, a column or a team column, at its list price and without beans. */

interface Offer {
  ware: NewOrder
  /** Its path on this server. */
  poster: string
  owned: boolean
  onSale: boolean
}

/** Early prices by column. One ends when somebody has seen it, so that whoever buys finds the offer changed. */
export const earlyPrices = defineTable(() => new Map([[23, 7900]]))

export function posterOffer({ db, user }: Call, type: string, id: string): Offer {
  if (Number(type) === POSTER_TYPE.VIP) {
    const { price } = upgradeFor(db, user?.userId)
    const ware = { kind: 'vip', subject: 0, title: membership.name, price }
    return { ware, poster: '/introductions/member.svg', owned: Boolean(user?.isVip), onSale: true }
  }
  if (Number(type) === POSTER_TYPE.TEAM) {
    const column = findTeamColumn(id) ?? rejectRequest('专栏不存在')
    return {
      ware: toTeamOrder(column),
      poster: `/team-posters/${column.id}.svg`,
      owned: Boolean(findAccess(db, user?.userId, column.id)),
      onSale: column.onShelf,
    }
  }
  const { id: subject, name: title, cover: picture, price } = findColumn(id) ?? rejectRequest('专栏不存在')
  return {
    ware: { kind: 'column', subject, title, picture, price: earlyPrices(db).get(subject) ?? price },
    poster: `/introductions/${subject}.svg`,
    owned: buyStatus(db, user, { id: 0, columnId: subject }) !== 'MEMBER',
    onSale: true,
  }
}

/** A poster's order is turned down by the answer's `type`, not by a code. */
export function posterOrder(call: Call) {
  const { db, requireUser, fields } = call
  const { teamPosterType, columnId, price, teamRecommendId } = fields
  const { userId } = requireUser()
  const refused = (type: number) => ({ orderId: undefined, orderNo: '', type })

  const { ware, owned, onSale } = posterOffer(call, teamPosterType, columnId)
  if (!onSale) return refused(POSTER_ERROR.NOT_ON_SALE)
  if (owned || parseCents(price) !== ware.price) return refused(POSTER_ERROR.CHANGED)
  const recommender = findUser(db, Number(teamRecommendId))
  if (teamRecommendId && (!recommender || recommender.userId === userId)) return refused(POSTER_ERROR.BAD_RECOMMENDER)

  const { id, orderNo } = placeOrder(call, { ...ware, details: { recommenderId: recommender?.userId } })
  return { orderId: id, orderNo, type: 0 }
}
