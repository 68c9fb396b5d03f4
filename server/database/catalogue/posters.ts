/**
 * The mock server's posters. Salespeople share them to sell the membership, a column or a team column. Buyers pay with
 * money only: they can't use vouchers or beans.
 */

import { POSTER_TYPE, POSTER_ERROR } from '../../../src/apis/records/posters'
import { throwRejection, type Call } from '../../core/endpoints'
import { findUser } from '../../core/users'
import { defineTable } from '../../core/database'
import { membership, requireColumn } from '../lessons/columns'
import { getMembershipPrice } from '../membership/upgrade'
import { parseCents, placeOrder, type NewOrder } from '../payment/orders'
import { findTeamAccess } from '../team/access'
import { findTeamColumn, toTeamProduct } from '../team/columns'
import { canStudyColumn } from './columnStatus'

interface PosterOffer {
  product: NewOrder
  /** Path of the poster's picture on this server. */
  posterPath: string
  /** Whether the user has already bought the product. */
  isOwned: boolean
  isOnSale: boolean
}

/**
 * The price of this column rises as soon as a user has seen its poster, because `posters.endpoints.ts` then deletes the
 * reduced price. This shows how the app handles a price that changes before the user pays.
 */
const COLUMN_WITH_RISING_PRICE_ID = 23
const REDUCED_PRICE_CENTS = 7900

/** Reduced prices in cents, by the id of the column. */
export const getReducedPrices = defineTable(() => new Map([[COLUMN_WITH_RISING_PRICE_ID, REDUCED_PRICE_CENTS]]))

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
  const column = findTeamColumn(columnId) ?? throwRejection('专栏不存在')
  return {
    product: toTeamProduct(column),
    posterPath: `/team-posters/${column.id}.svg`,
    isOwned: findTeamAccess(db, user?.userId, column.id) !== undefined,
    isOnSale: column.isPublished,
  }
}

function getColumnOffer({ db, user }: Call, columnId: string): PosterOffer {
  const { id, name, cover, price: normalPrice } = requireColumn(columnId)
  const price = getReducedPrices(db).get(id) ?? normalPrice
  return {
    product: { kind: 'column', productId: id, title: name, picture: cover, price },
    posterPath: `/introductions/${id}.svg`,
    isOwned: canStudyColumn(db, user, id),
    isOnSale: true,
  }
}

// In the response to an order, `type` is one of `POSTER_ERROR`, or 0 if the order was created.
const ORDER_CREATED = 0
const createErrorResponse = (error: number) => ({ orderId: undefined, orderNo: '', type: error })

/**
 * Creates an order for what a poster sells. If that isn't possible, the endpoint doesn't reject the request: it returns
 * the reason as `type`.
 */
export function createPosterOrder(call: Call) {
  const { db, requireUser, fields } = call
  const { teamPosterType, columnId, price, teamRecommendId } = fields
  const { userId } = requireUser()

  const { product, isOwned, isOnSale } = getPosterOffer(call, teamPosterType, columnId)
  if (!isOnSale) return createErrorResponse(POSTER_ERROR.NOT_ON_SALE)
  // Either way, the poster on the user's screen is out of date. After this error, the app loads it again.
  const hasPriceChanged = parseCents(price) !== product.price
  if (isOwned || hasPriceChanged) return createErrorResponse(POSTER_ERROR.CHANGED)

  // The app only sends this field if somebody has recommended the product.
  const recommenderId = teamRecommendId ? Number(teamRecommendId) : undefined
  if (recommenderId !== undefined) {
    const isValid = findUser(db, recommenderId) !== undefined && recommenderId !== userId
    if (!isValid) return createErrorResponse(POSTER_ERROR.BAD_RECOMMENDER)
  }

  const { id, orderNo } = placeOrder(call, { ...product, details: { recommenderId } })
  return { orderId: id, orderNo, type: ORDER_CREATED }
}
