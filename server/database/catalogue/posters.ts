import { POSTER_TYPE, POSTER_ERROR } from '../../../src/apis/records/posters'
import { rejectRequest, type Call } from '../../core/endpoints'
import { findUser } from '../../core/users'
import { defineTable } from '../../core/database'
import { findColumn, membership } from '../lessons/columns'
import { getUpgradeOffer } from '../membership/upgrade'
import { parseCents, placeOrder, type NewOrder } from '../payment/orders'
import { findTeamAccess } from '../team/access'
import { findTeamColumn, toTeamOrder } from '../team/columns'
import { getColumnStatus } from './columnStatus'

/**
 * Salespeople share posters that sell the membership, a column or a team column. The buyer pays the whole price with
 * money, without discounts and health beans.
 */

interface PosterOffer {
  product: NewOrder
  /** Path of the poster's picture on this server. */
  posterPath: string
  /** The user has already bought the product. */
  isOwned: boolean
  isOnSale: boolean
}

/**
 * Lower prices, by the id of the column. `posters.endpoints.ts` deletes a price as soon as the app has loaded the
 * poster. So the price has changed by the time the user buys the column, which the app has to handle.
 */
export const getEarlyPrices = defineTable(() => new Map([[23, 7900]]))

export function getPosterOffer(call: Call, posterType: string, columnId: string): PosterOffer {
  if (Number(posterType) === POSTER_TYPE.MEMBERSHIP) return getMembershipOffer(call)
  if (Number(posterType) === POSTER_TYPE.TEAM_COLUMN) return getTeamColumnOffer(call, columnId)
  return getColumnOffer(call, columnId)
}

function getMembershipOffer({ db, user }: Call): PosterOffer {
  const { price } = getUpgradeOffer(db, user?.userId)
  return {
    // There is only one membership, so it has no id.
    product: { kind: 'vip', productId: 0, title: membership.name, price },
    posterPath: '/introductions/member.svg',
    isOwned: Boolean(user?.isVip),
    isOnSale: true,
  }
}

function getTeamColumnOffer({ db, user }: Call, columnId: string): PosterOffer {
  const column = findTeamColumn(columnId) ?? rejectRequest('专栏不存在')
  return {
    product: toTeamOrder(column),
    posterPath: `/team-posters/${column.id}.svg`,
    isOwned: findTeamAccess(db, user?.userId, column.id) !== undefined,
    isOnSale: column.isOnSale,
  }
}

function getColumnOffer({ db, user }: Call, columnId: string): PosterOffer {
  const { id, name, cover, price } = findColumn(columnId) ?? rejectRequest('专栏不存在')
  return {
    product: { kind: 'column', productId: id, title: name, picture: cover, price: getEarlyPrices(db).get(id) ?? price },
    posterPath: `/introductions/${id}.svg`,
    isOwned: getColumnStatus(db, user, id) !== 'MEMBER',
    isOnSale: true,
  }
}

const ORDER_CREATED = 0

/**
 * Creates an order for what a poster sells. If that isn't possible, the response is still a successful one. Its `type`
 * contains the reason.
 */
export function createPosterOrder(call: Call) {
  const { db, requireUser, fields } = call
  const { teamPosterType, columnId, price, teamRecommendId } = fields
  const { userId } = requireUser()
  const toErrorResponse = (type: number) => ({ orderId: undefined, orderNo: '', type })

  const { product, isOwned, isOnSale } = getPosterOffer(call, teamPosterType, columnId)
  if (!isOnSale) return toErrorResponse(POSTER_ERROR.NOT_ON_SALE)
  const hasPriceChanged = parseCents(price) !== product.price
  if (isOwned || hasPriceChanged) return toErrorResponse(POSTER_ERROR.CHANGED)
  const recommender = findUser(db, Number(teamRecommendId))
  const isRecommenderValid = recommender !== undefined && recommender.userId !== userId
  if (teamRecommendId && !isRecommenderValid) return toErrorResponse(POSTER_ERROR.BAD_RECOMMENDER)

  const { id, orderNo } = placeOrder(call, { ...product, details: { recommenderId: recommender?.userId } })
  return { orderId: id, orderNo, type: ORDER_CREATED }
}
