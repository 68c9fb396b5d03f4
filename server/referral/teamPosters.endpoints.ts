/**
 * The endpoints for posters that invite others to buy a column or the membership. Users with the role `teamRecommender`
 * create them. The creator of a poster is its promoter (`promoteId`), and gets a reward for each purchase. The poster
 * can also name another user as the referrer (`recommendId`), who gets no reward.
 */

import { POSTER_TYPE } from '../../src/apis/records/posters'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getQrCodePath } from '../core/pictures/qrCode'
import { getUsers, type User } from '../core/users'
import { hasRole, requireRole } from '../database/account/roles'
import { getPosterUrl } from './posterPictures'
import { columnProducts, findProduct, MEMBERSHIP_PRODUCT, products } from './products'

const PRODUCT_GROUPS = [
  { type: POSTER_TYPE.MEMBERSHIP, name: '终身会员' },
  { type: POSTER_TYPE.PLATFORM_COLUMN, name: '精品专栏' },
  { type: POSTER_TYPE.TEACHER_COLUMN, name: '名师专栏' },
  { type: POSTER_TYPE.TEAM_COLUMN, name: '团队服务' },
]

export default defineEndpoints({
  /** The products for which the user can create a poster. */
  getColumnRelative(call) {
    requireRole(call, 'teamRecommender')
    return PRODUCT_GROUPS.map(({ type, name }) => ({
      name,
      type,
      columnList: products
        .filter(({ posterType }) => posterType === type)
        .map(({ id, title }) => ({ sourceId: id, sourceName: title })),
    }))
  },

  /** Searches by phone number for users whom the caller can name as the referrer. */
  getPromoteList(call) {
    const { userTel = '', currentPage, pageSize } = call.fields
    const caller = requireRole(call, 'teamRecommender')
    const candidates = getReferrerCandidates(call.db, caller).filter(({ telephone }) => telephone.includes(userTel))
    return paginate(candidates, currentPage, pageSize).map(({ userId, nickName, telephone, headImgUrl }) => ({
      userId,
      userName: nickName,
      userTel: telephone,
      userHead: headImgUrl,
    }))
  },

  /** The background of a poster, and its QR code. */
  teamInvitePoster(call) {
    const { db, origin, fields } = call
    const { sourceId, recommendId } = fields
    const caller = requireRole(call, 'teamRecommender')
    const product = findProduct(sourceId) ?? throwRejection('专栏不存在')
    const candidates = getReferrerCandidates(db, caller)
    const isReferrerValid = !recommendId || candidates.some(({ userId }) => userId === Number(recommendId))
    if (!isReferrerValid) return throwRejection('推荐人不存在')

    // The page behind the link requires a column, even for the membership.
    const linkedColumn = product === MEMBERSHIP_PRODUCT ? columnProducts[0] : product
    const query = new URLSearchParams({
      type: String(product.posterType),
      columnId: String(linkedColumn.id),
      teacherId: String(linkedColumn.teacherId),
      promoteId: String(caller.userId),
    })
    if (recommendId) query.set('recommendId', recommendId)
    return {
      sourcePicture: getPosterUrl(origin, 'large', product),
      qrCode: getQrCodePath(`${origin}/pages/profile/columnPurchase/ColumnPurchase?${query}`),
      // The name that is printed on the poster.
      recommend: caller.nickName,
    }
  },
})

/**
 * Returns the users whom the caller can name as the referrer on a poster. The account with which app stores review the
 * app isn't one of them.
 */
const getReferrerCandidates = (db: Database, caller: User) =>
  getUsers(db).filter(
    ({ userId }) => userId !== caller.userId && hasRole(db, userId, 'distributor') && !hasRole(db, userId, 'reviewer'),
  )
