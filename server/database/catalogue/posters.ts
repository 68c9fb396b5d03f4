/**
 * Salespeople share posters that sell the membership, a column or a team column. Buyers pay with money only: they can't
 * use vouchers or beans.
 */

import { POSTER_TYPE, POSTER_ERROR } from '../../../src/apis/records/posters'
import { rejectRequest, type Call } from '../../core/endpoints'
import { findUser } from '../../core/users'
import { defineTable } from '../../core/database'
import { findColumn, membership } from '../lessons/columns'
import { getMembershipPrice } from '../membership/upgrade'
import { parseCents, placeOrder, type NewOrder } from '../payment/orders'
import { findTeamAccess } from '../team/access'
import { findTeamColumn, toTeamProduct } from '../team/columns'
import { canStudyColumn } from './columnStatus'

interface PosterOffer {
  product: NewOrder
  /** Path of the poster's picture on this server. */
  posterPath: string
  /** The user has already bought the product. */
  isOwned: boolean
  isOnSale: boolean
}

/**
 * Reduced prices in cents, by the id of the column. They show how the app handles a price that changes before the user
 * pays: `posters.endpoints.ts` deletes a price as soon as the app has loaded the poster.
 */
export const getExpiringPrices = defineTable(() => new Map([[23, 7900]]))

export function getPosterOffer(call: Call, posterType: string, columnId: string): PosterOffer {
  const type = Number(posterType)
  if (type === POSTER_TYPE.MEMBERSHIP) return getMembershipOffer(call)
  if (type === POSTER_TYPE.TEAM_COLUMN) return getTeamColumnOffer(call, columnId)
  // All other posters sell a column of the platform or of a teacher.
  return getColumnOffer(call, columnId)
}

function getMembershipOffer({ db, user }: Call): PosterOffer {
  const { price } = getMembershipPrice(db, user?.userId)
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
    product: toTeamProduct(column),
    posterPath: `/team-posters/${column.id}.svg`,
    isOwned: findTeamAccess(db, user?.userId, column.id) !== undefined,
    isOnSale: column.isPublished,
  }
}

function getColumnOffer({ db, user }: Call, columnId: string): PosterOffer {
  const { id, name, cover, price: normalPrice } = findColumn(columnId) ?? rejectRequest('专栏不存在')
  const price = getExpiringPrices(db).get(id) ?? normalPrice
  return {
    product: { kind: 'column', productId: id, title: name, picture: cover, price },
    posterPath: `/introductions/${id}.svg`,
    isOwned: canStudyColumn(db, user, id),
    isOnSale: true,
  }
}

/** The `type` of a response to a successful order. Otherwise `type` is one of `POSTER_ERROR`. */
const ORDER_CREATED = 0
const createErrorResponse = (type: number) => ({ orderId: undefined, orderNo: '', type })

/**
 * Creates an order for what a poster sells. If that isn't possible, the response is still a successful one. Its `type`
 * contains the reason.
 */
export function createPosterOrder(call: Call) {
  const { db, requireUser, fields } = call
  const { teamPosterType, columnId, price, teamRecommendId } = fields
  const { userId } = requireUser()

  const { product, isOwned, isOnSale } = getPosterOffer(call, teamPosterType, columnId)
  if (!isOnSale) return createErrorResponse(POSTER_ERROR.NOT_ON_SALE)
  const hasPriceChanged = parseCents(price) !== product.price
  // After this error, the app loads the poster again. Then it knows the new price, or that the user owns the product.
  if (isOwned || hasPriceChanged) return createErrorResponse(POSTER_ERROR.CHANGED)
  const recommender = findUser(db, Number(teamRecommendId))
  const isRecommenderValid = recommender !== undefined && recommender.userId !== userId
  if (teamRecommendId && !isRecommenderValid) return createErrorResponse(POSTER_ERROR.BAD_RECOMMENDER)

  const { id, orderNo } = placeOrder(call, { ...product, details: { recommenderId: recommender?.userId } })
  return { orderId: id, orderNo, type: ORDER_CREATED }
}
