import { POSTER, POSTER_REFUSAL } from '../../../src/apis/records/catalogue'
import { refuse, type Call } from '../../core/family'
import { memberById } from '../../core/members'
import { slice } from '../../core/world'
import { columnOf, membership } from '../lessons/content'
import { buyStatus } from '../membership/ownership'
import { upgradeFor } from '../membership/upgrade'
import { cents, placeOrder, type Ware } from '../payment/orders'
import { accessTo, teamColumnOf, wareOfTeam } from '../team/columns'

/** What posters sell: the membership, a column or a team column, at its list price and without beans. */

interface Offer {
  ware: Ware
  /** Its path on this server. */
  poster: string
  owned: boolean
  onSale: boolean
}

/** Early prices by column. One ends when somebody has seen it, so that whoever buys finds the offer changed. */
export const earlyPrices = slice(() => new Map([[23, 7900]]))

export function posterOffer({ world, member }: Call, type: string, id: string): Offer {
  if (Number(type) === POSTER.VIP) {
    const { price } = upgradeFor(world, member?.userId)
    const ware = { kind: 'vip', subject: 0, title: membership.name, price }
    return { ware, poster: '/introductions/member.svg', owned: Boolean(member?.vip), onSale: true }
  }
  if (Number(type) === POSTER.TEAM) {
    const column = teamColumnOf(id) ?? refuse(1, '专栏不存在')
    return {
      ware: wareOfTeam(column),
      poster: `/team-posters/${column.id}.svg`,
      owned: Boolean(accessTo(world, member?.userId, column.id)),
      onSale: column.onShelf,
    }
  }
  const { id: subject, name: title, cover: picture, price } = columnOf(id) ?? refuse(1, '专栏不存在')
  return {
    ware: { kind: 'column', subject, title, picture, price: earlyPrices(world).get(subject) ?? price },
    poster: `/introductions/${subject}.svg`,
    owned: buyStatus(world, member, { id: 0, columnId: subject }) !== 'MEMBER',
    onSale: true,
  }
}

/** A poster's order is turned down by the answer's `type`, not by a code. */
export function posterOrder(call: Call) {
  const { world, me, fields } = call
  const { teamPosterType, columnId, price, teamRecommendId } = fields
  const { userId } = me()
  const refused = (type: number) => ({ orderId: undefined, orderNo: '', type })

  const { ware, owned, onSale } = posterOffer(call, teamPosterType, columnId)
  if (!onSale) return refused(POSTER_REFUSAL.NOT_ON_SALE)
  if (owned || cents(price) !== ware.price) return refused(POSTER_REFUSAL.CHANGED)
  const recommender = memberById(world, Number(teamRecommendId))
  if (teamRecommendId && (!recommender || recommender.userId === userId)) return refused(POSTER_REFUSAL.BAD_RECOMMENDER)

  const { id, no } = placeOrder(call, { ...ware, more: { recommenderId: recommender?.userId } })
  return { orderId: id, orderNo: no, type: 0 }
}
