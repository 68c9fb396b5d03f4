/**
 * Users share posters that invite others to buy a column or the membership. The user who shares a poster is its
 * promoter (`promoteId`), and gets a reward for each purchase. A poster can also name another user as the referrer
 * (`recommendId`), who gets no reward.
 */

import { POSTER_TYPE } from '../../src/apis/records/posters'
import { INVITATION_TARGET } from '../../src/apis/records/referral'
import { REWARD_TYPE } from '../../src/apis/records/wallet'
import type { Database } from '../core/database'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { drawInvitationPoster, type PosterFormat } from '../core/pictures/invitations'
import { getQrCodePath } from '../core/pictures/qrCode'
import { createSvgResponse } from '../core/pictures/svg'
import { getUsers, type User } from '../core/users'
import { requireRole, isRewardedInMoney, hasRole } from '../database/account/roles'
import { formatYuan } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { calculateReward } from '../database/wallet/rewardRates'
import { getRewardAccount, getWithdrawalCents } from '../database/wallet/withdrawals'
import { columnProducts, findProduct, MEMBERSHIP_PRODUCT, products, type Product } from './products'

/** Only users with the role `distributor` can invite others. This is the message for everybody else. */
const NOT_A_DISTRIBUTOR = '您还没有推荐资格'

const POSTER_FORMATS = {
  small: { width: 580, height: 720, footerHeight: 204, hint: '长按识别二维码，和我一起学习' },
  large: { width: 654, height: 920, footerHeight: 156 },
} satisfies Record<string, PosterFormat>

const getPosterUrl = (origin: string, format: keyof typeof POSTER_FORMATS, { id }: Product) =>
  `${origin}/invitations/${format}/${id}.svg`

const PRODUCT_GROUP_NAMES = {
  [POSTER_TYPE.MEMBERSHIP]: '终身会员',
  [POSTER_TYPE.PLATFORM_COLUMN]: '精品专栏',
  [POSTER_TYPE.TEACHER_COLUMN]: '名师专栏',
  [POSTER_TYPE.TEAM_COLUMN]: '团队服务',
}

export default defineEndpoints({
  /** What the user can recommend, with the reward for each product. */
  recommendLearning(call) {
    const { pageNumber, pageSize } = call.fields
    const user = requireRole(call, 'distributor', NOT_A_DISTRIBUTOR)
    const productsOnPage = paginate([MEMBERSHIP_PRODUCT, ...columnProducts], pageNumber, pageSize)
    const getReward = (product: Product) =>
      calculateReward(product === MEMBERSHIP_PRODUCT ? 'vip' : 'column', product.price)
    return {
      userId: user.userId,
      ...getRewardTotals(call.db, user),
      columnList: productsOnPage.map((product) => ({
        columnId: product.id,
        teacherId: product.teacherId,
        columnName: product.title,
        vision: product.subtitle,
        coverImg: `/static/cover/${product.coverName}.png`,
        rewardPrice: formatYuan(getReward(product)),
      })),
    }
  },

  /** The background of a poster, and the user's name and avatar. The app adds the QR code itself. */
  posterQrCode(call) {
    const { nickName, headImgUrl } = requireRole(call, 'distributor', NOT_A_DISTRIBUTOR)
    const { type, columnId } = call.fields
    const isMembership = Number(type) === INVITATION_TARGET.MEMBERSHIP
    const product = isMembership ? MEMBERSHIP_PRODUCT : columnProducts.find(({ id }) => id === Number(columnId))
    if (!product) rejectRequest('专栏不存在')
    return { backgroundImg: getPosterUrl(call.origin, 'small', product), headImg: headImgUrl, name: nickName }
  },

  /** The products for which the user can create a poster. */
  getColumnRelative(call) {
    requireRole(call, 'teamRecommender')
    return Object.entries(PRODUCT_GROUP_NAMES).map(([type, name]) => ({
      name,
      type: Number(type),
      columnList: products
        .filter(({ posterType }) => posterType === Number(type))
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

  /** A poster whose QR code names the caller as the promoter, and optionally another user as the referrer. */
  teamInvitePoster(call) {
    const { db, origin, fields } = call
    const { type, sourceId, recommendId } = fields
    const caller = requireRole(call, 'teamRecommender')
    const product = findProduct(type, sourceId) ?? rejectRequest('专栏不存在')
    const candidates = getReferrerCandidates(db, caller)
    const isReferrerValid = !recommendId || candidates.some(({ userId }) => userId === Number(recommendId))
    if (!isReferrerValid) rejectRequest('推荐人不存在')

    // The page behind the link requires a column, even for the membership.
    const linkedColumn = product === MEMBERSHIP_PRODUCT ? columnProducts[0] : product
    const query = new URLSearchParams({
      type,
      columnId: String(linkedColumn.id),
      teacherId: String(product.teacherId),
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

  /** The background of a poster: see `getPosterUrl`. */
  '/invitations/*': {
    raw(_, { pathParam }) {
      const [formatName, file = ''] = pathParam.split('/')
      const format = findByKey<PosterFormat>(POSTER_FORMATS, formatName)
      const product = products.find(({ id }) => `${id}.svg` === file)
      if (!format || !product) return new Response(null, { status: 404 })
      return createSvgResponse(drawInvitationPoster(product, format))
    },
  },
})

/** Returns what the user has earned so far, and what they can still spend or withdraw. */
function getRewardTotals(db: Database, user: User) {
  if (isRewardedInMoney(db, user.userId)) {
    const { earnedCents, withdrawable } = getRewardAccount(db, user.userId)
    return {
      rewardType: REWARD_TYPE.MONEY,
      totalReward: formatYuan(earnedCents),
      usefulReward: formatYuan(getWithdrawalCents(withdrawable)),
    }
  }
  // Beans are stored in hundredths, like yuan, so `formatYuan` fits both.
  const { earnedTotal, balance } = getBeanLedger(db, user)
  return { rewardType: REWARD_TYPE.BEANS, totalReward: formatYuan(earnedTotal), usefulReward: formatYuan(balance) }
}

/**
 * Returns the users whom the caller can name as the referrer on a poster. The account with which app stores review the
 * app isn't one of them.
 */
const getReferrerCandidates = (db: Database, caller: User) =>
  getUsers(db).all.filter(
    ({ userId }) => userId !== caller.userId && hasRole(db, userId, 'distributor') && !hasRole(db, userId, 'reviewer'),
  )
