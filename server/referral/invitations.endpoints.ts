import { POSTER_TYPE } from '../../src/apis/records/catalogue'
import { INVITATION } from '../../src/apis/records/referral'
import { REWARD_TYPE } from '../../src/apis/records/wallet'
import { requireRole, isRewardedInMoney, hasRole } from '../database/account/roles'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { findByKey, paginate } from '../core/lists'
import { users, type User } from '../core/users'
import type { Database } from '../core/database'
import { columns, membership, PLATFORM_WRITER_ID } from '../database/lessons/columns'
import { formatYuan } from '../database/payment/orders'
import { svgResponse } from '../core/pictures/svg'
import { drawInvitation, type Invitation, type PosterFormat } from '../core/pictures/invitations'
import { getQrCodePath } from '../core/pictures/qrCode'
import { teamColumns } from '../database/team/columns'
import { getBeanLedger } from '../database/wallet/beans'
import { calculateReward } from '../database/wallet/rewardRates'
import { getRewardAccount, getTotalCents } from '../database/wallet/withdrawals'

/** What users can invite others to, and the pictures of the invitations. */

interface Offer extends Invitation {
  /** One of `POSTER`. */
  type: number
  id: number
  teacherId: number
  price: number
}

const VIP: Offer = {
  type: POSTER_TYPE.VIP,
  id: 0,
  teacherId: PLATFORM_WRITER_ID,
  title: membership.name,
  line: '一次加入，平台专栏终身畅听',
  cover: 'family-1',
  price: membership.price,
}
const COLUMNS = columns.map(({ id, name, subtitle, cover, writerId, price }): Offer => ({
  type: writerId === PLATFORM_WRITER_ID ? POSTER_TYPE.COLUMN : POSTER_TYPE.TEACHER,
  id,
  teacherId: writerId,
  title: name,
  line: subtitle,
  cover: /([\w-]+)\.png$/.exec(cover)![1],
  price,
}))
const TEAMS = teamColumns
  .filter(({ onShelf }) => onShelf)
  .map(({ id, title, line, topic, price }): Offer => ({
    type: POSTER_TYPE.TEAM,
    id,
    teacherId: 0,
    title,
    line,
    cover: `${topic}-1`,
    price,
  }))
const OFFERS = [VIP, ...COLUMNS, ...TEAMS]
const GROUP_NAMES = {
  [POSTER_TYPE.VIP]: '终身会员',
  [POSTER_TYPE.COLUMN]: '精品专栏',
  [POSTER_TYPE.TEACHER]: '名师专栏',
  [POSTER_TYPE.TEAM]: '团队服务',
}

const FORMATS: Record<string, PosterFormat> = {
  small: { width: 580, height: 720, footerHeight: 204, hint: '长按识别二维码，和我一起学习' },
  large: { width: 654, height: 920, footerHeight: 156 },
}
const getPictureUrl = (origin: string, format: string, id: number) => `${origin}/invitations/${format}/${id}.svg`

function toEarnings(db: Database, user: User) {
  if (!isRewardedInMoney(db, user.userId)) {
    const { earned, balance } = getBeanLedger(db, user)
    return { rewardType: REWARD_TYPE.BEANS, totalReward: formatYuan(earned), usefulReward: formatYuan(balance) }
  }
  const { earnedCents, withdrawable } = getRewardAccount(db, user.userId)
  return {
    rewardType: REWARD_TYPE.MONEY,
    totalReward: formatYuan(earnedCents),
    usefulReward: formatYuan(getTotalCents(withdrawable)),
  }
}

const getTeamReferrers = (db: Database, besides: number) =>
  users(db).all.filter(
    ({ userId }) => userId !== besides && hasRole(db, userId, 'distributor') && !hasRole(db, userId, 'reviewer'),
  )

export default defineEndpoints({
  recommendLearning: (call) => {
    const user = requireRole(call, 'distributor', '您还没有推荐资格')
    const columnList = paginate([VIP, ...COLUMNS], call.fields.pageNumber, call.fields.pageSize).map((offer) => ({
      columnId: offer.id,
      teacherId: offer.teacherId,
      columnName: offer.title,
      vision: offer.line,
      coverImg: `/static/cover/${offer.cover}.png`,
      rewardPrice: formatYuan(calculateReward(offer === VIP ? 'vip' : 'column', offer.price)),
    }))
    return { userId: user.userId, ...toEarnings(call.db, user), columnList }
  },

  posterQrCode: (call) => {
    const { nickName, headImgUrl } = requireRole(call, 'distributor', '您还没有推荐资格')
    const { type, columnId } = call.fields
    const offer = Number(type) === INVITATION.VIP ? VIP : COLUMNS.find(({ id }) => id === Number(columnId))
    if (!offer) rejectRequest('专栏不存在')
    return { backgroundImg: getPictureUrl(call.origin, 'small', offer.id), headImg: headImgUrl, name: nickName }
  },

  getColumnRelative: (call) => {
    requireRole(call, 'teamRecommender')
    return Object.entries(GROUP_NAMES).map(([type, name]) => ({
      name,
      type: Number(type),
      columnList: OFFERS.filter((one) => one.type === Number(type)).map(({ id, title }) => ({
        sourceId: id,
        sourceName: title,
      })),
    }))
  },

  getPromoteList: (call) => {
    const { userTel = '', currentPage, pageSize } = call.fields
    const { userId: own } = requireRole(call, 'teamRecommender')
    const found = getTeamReferrers(call.db, own).filter(({ telephone }) => telephone.includes(userTel))
    return paginate(found, currentPage, pageSize).map(({ userId, nickName, telephone, headImgUrl }) => ({
      userId,
      userName: nickName,
      userTel: telephone,
      userHead: headImgUrl,
    }))
  },

  teamInvitePoster: (call) => {
    const { db, origin, fields } = call
    const { type, sourceId, recommendId } = fields
    const { userId, nickName } = requireRole(call, 'teamRecommender')
    const offer =
      OFFERS.find((one) => one.type === Number(type) && one.id === Number(sourceId)) ?? rejectRequest('专栏不存在')
    if (recommendId && !getTeamReferrers(db, userId).some((one) => one.userId === Number(recommendId)))
      rejectRequest('推荐人不存在')
    // For the membership, the page needs a column as well.
    const columnId = String(offer.id || COLUMNS[0].id)
    const query = new URLSearchParams({ type, columnId, teacherId: String(offer.teacherId), promoteId: String(userId) })
    if (recommendId) query.set('recommendId', recommendId)
    return {
      sourcePicture: getPictureUrl(origin, 'large', offer.id),
      qrCode: getQrCodePath(`${origin}/pages/profile/columnPurchase/ColumnPurchase?${query}`),
      recommend: nickName,
    }
  },

  getVideoMarkTwiceAffirm: ({ db, requireUser }) => hasRole(db, requireUser().userId, 'videoSharer'),

  '/invitations/*': {
    raw(_, { pathParam }) {
      const [name, file = ''] = pathParam.split('/')
      const format = findByKey(FORMATS, name)
      const subject = OFFERS.find(({ id }) => `${id}.svg` === file)
      if (!format || !subject) return new Response(null, { status: 404 })
      return svgResponse(drawInvitation(subject, format))
    },
  },
})
