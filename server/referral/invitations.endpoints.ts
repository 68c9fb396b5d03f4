/**
 * The endpoints for posters that invite others to buy a column or the membership. Users with the role `distributor`
 * share them, and get a reward for each purchase.
 */

import { INVITATION_TARGET } from '../../src/apis/records/referral'
import { REWARD_TYPE } from '../../src/apis/records/wallet'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import type { User } from '../core/users'
import { isRewardedInMoney, requireRole } from '../database/account/roles'
import { formatYuan } from '../database/payment/orders'
import { getBeanLedger } from '../database/wallet/beans'
import { calculateReward } from '../database/wallet/rewardRates'
import { getRewardAccount, getTotalCents } from '../database/wallet/withdrawals'
import { createPosterResponse, getPosterUrl } from './posterPictures'
import { columnProducts, MEMBERSHIP_PRODUCT, type Product } from './products'

export default defineEndpoints({
  /** What the user can recommend, with the reward for each product. */
  recommendLearning(call) {
    const { pageNumber, pageSize } = call.fields
    const user = requireDistributor(call)
    const productsOnPage = paginate([MEMBERSHIP_PRODUCT, ...columnProducts], pageNumber, pageSize)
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
    const { nickName, headImgUrl } = requireDistributor(call)
    const product = findRequestedProduct(call) ?? throwRejection('专栏不存在')
    return { backgroundImg: getPosterUrl(call.origin, 'small', product), headImg: headImgUrl, name: nickName }
  },

  '/invitations/*': { raw: (_, { pathParam }) => createPosterResponse(pathParam) },
})

const requireDistributor = (call: Call) => requireRole(call, 'distributor', '您还没有推荐资格')

const getReward = (product: Product) =>
  calculateReward(product === MEMBERSHIP_PRODUCT ? 'vip' : 'column', product.priceCents)

function findRequestedProduct({ fields: { type, columnId } }: Call): Product | undefined {
  if (Number(type) === INVITATION_TARGET.MEMBERSHIP) return MEMBERSHIP_PRODUCT
  return columnProducts.find(({ id }) => id === Number(columnId))
}

/** Returns what the user has earned so far, and what they can still spend or withdraw. */
function getRewardTotals(db: Database, user: User) {
  if (isRewardedInMoney(db, user.userId)) {
    const { earnedCents, nextWithdrawal } = getRewardAccount(db, user.userId)
    return {
      rewardType: REWARD_TYPE.MONEY,
      totalReward: formatYuan(earnedCents),
      usefulReward: formatYuan(getTotalCents(nextWithdrawal)),
    }
  }
  // Beans are stored in hundredths, like yuan, so `formatYuan` fits both.
  const { earnedTotal, balance } = getBeanLedger(db, user)
  return { rewardType: REWARD_TYPE.BEANS, totalReward: formatYuan(earnedTotal), usefulReward: formatYuan(balance) }
}
