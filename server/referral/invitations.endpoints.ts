import { POSTER } from '../../src/apis/records/catalogue'
import { INVITATION } from '../../src/apis/records/referral'
import { INCOME } from '../../src/apis/records/wallet'
import { callerAs, earnsMoney, holds } from '../world/account/standing'
import { family, lookUp, pageOf, refuse } from '../core/family'
import { members, type Member } from '../core/members'
import type { World } from '../core/world'
import { columns, membership } from '../world/lessons/content'
import { yuan } from '../world/payment/orders'
import { svgResponse } from '../core/pictures/artwork'
import { invitation, type Format, type Invitation } from '../core/pictures/invitations'
import { qrPicture } from '../core/pictures/qrCode'
import { teamColumns } from '../world/team/columns'
import { beanLedgerOf } from '../world/wallet/beans'
import { rewardOn } from '../world/wallet/rewards'
import { amountOf, purseOf } from '../world/wallet/withdrawals'

/** What members may invite others to, and the pictures for it. */

interface Offer extends Invitation {
  /** One of `POSTER`. */
  type: number
  id: number
  teacherId: number
  price: number
}

const PLATFORM = 1
const VIP: Offer = {
  type: POSTER.VIP,
  id: 0,
  teacherId: PLATFORM,
  title: membership.name,
  line: '一次加入，平台专栏终身畅听',
  art: 'family-1',
  price: membership.price,
}
const COLUMNS = columns.map(({ id, name, line, cover, writerId, price }): Offer => ({
  type: writerId === PLATFORM ? POSTER.COLUMN : POSTER.TEACHER,
  id,
  teacherId: writerId,
  title: name,
  line,
  art: /([\w-]+)\.png$/.exec(cover)![1],
  price,
}))
const TEAMS = teamColumns
  .filter(({ onShelf }) => onShelf)
  .map(({ id, title, line, topic, price }): Offer => ({
    type: POSTER.TEAM,
    id,
    teacherId: 0,
    title,
    line,
    art: `${topic}-1`,
    price,
  }))
const OFFERS = [VIP, ...COLUMNS, ...TEAMS]
const GROUPS = {
  [POSTER.VIP]: '终身会员',
  [POSTER.COLUMN]: '精品专栏',
  [POSTER.TEACHER]: '名师专栏',
  [POSTER.TEAM]: '团队服务',
}

const FORMATS: Record<string, Format> = {
  small: { width: 580, height: 720, foot: 204, hint: '长按识别二维码，和我一起学习' },
  large: { width: 654, height: 920, foot: 156 },
}
const artOf = (origin: string, format: string, id: number) => `${origin}/invitations/${format}/${id}.svg`

function earningsOf(world: World, member: Member) {
  if (!earnsMoney(world, member.userId)) {
    const { earned, held } = beanLedgerOf(world, member)
    return { rewardType: INCOME.BEANS, totalReward: yuan(earned), usefulReward: yuan(held) }
  }
  const { earned, usable } = purseOf(world, member.userId)
  return { rewardType: INCOME.MONEY, totalReward: yuan(earned), usefulReward: yuan(amountOf(usable)) }
}

const teamReferrers = (world: World, besides: number) =>
  members(world).all.filter(
    ({ userId }) => userId !== besides && holds(world, userId, 'distributor') && !holds(world, userId, 'reviewer'),
  )

export default family({
  recommendLearning: (call) => {
    const member = callerAs(call, 'distributor', '您还没有推荐资格')
    const columnList = pageOf([VIP, ...COLUMNS], call.fields.pageNumber, call.fields.pageSize).map((offer) => ({
      columnId: offer.id,
      teacherId: offer.teacherId,
      columnName: offer.title,
      vision: offer.line,
      coverImg: `/static/cover/${offer.art}.png`,
      rewardPrice: yuan(rewardOn(offer === VIP ? 'vip' : 'column', offer.price)),
    }))
    return { userId: member.userId, ...earningsOf(call.world, member), columnList }
  },

  posterQrCode: (call) => {
    const { nickName, headImgUrl } = callerAs(call, 'distributor', '您还没有推荐资格')
    const { type, columnId } = call.fields
    const offer = Number(type) === INVITATION.VIP ? VIP : COLUMNS.find(({ id }) => id === Number(columnId))
    if (!offer) refuse(1, '专栏不存在')
    return { backgroundImg: artOf(call.origin, 'small', offer.id), headImg: headImgUrl, name: nickName }
  },

  getColumnRelative: (call) => {
    callerAs(call, 'teamRecommender')
    return Object.entries(GROUPS).map(([type, name]) => ({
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
    const { userId: own } = callerAs(call, 'teamRecommender')
    const found = teamReferrers(call.world, own).filter(({ telephone }) => telephone.includes(userTel))
    return pageOf(found, currentPage, pageSize).map(({ userId, nickName, telephone, headImgUrl }) => ({
      userId,
      userName: nickName,
      userTel: telephone,
      userHead: headImgUrl,
    }))
  },

  teamInvitePoster: (call) => {
    const { world, origin, fields } = call
    const { type, sourceId, recommendId } = fields
    const { userId, nickName } = callerAs(call, 'teamRecommender')
    const offer =
      OFFERS.find((one) => one.type === Number(type) && one.id === Number(sourceId)) ?? refuse(1, '专栏不存在')
    if (recommendId && !teamReferrers(world, userId).some((one) => one.userId === Number(recommendId)))
      refuse(1, '推荐人不存在')
    // Whoever buys the membership begins with the first column.
    const columnId = String(offer.id || COLUMNS[0].id)
    const query = new URLSearchParams({ type, columnId, teacherId: String(offer.teacherId), promoteId: String(userId) })
    if (recommendId) query.set('recommendId', recommendId)
    return {
      sourcePicture: artOf(origin, 'large', offer.id),
      qrCode: qrPicture(`${origin}/pages/profile/columnPurchase/ColumnPurchase?${query}`),
      recommend: nickName,
    }
  },

  getVideoMarkTwiceAffirm: ({ world, me }) => holds(world, me().userId, 'videoSharer'),

  '/invitations/*': {
    raw(_, { rest }) {
      const [name, file = ''] = rest.split('/')
      const format = lookUp(FORMATS, name)
      const subject = OFFERS.find(({ id }) => `${id}.svg` === file)
      if (!format || !subject) return new Response(null, { status: 404 })
      return svgResponse(invitation(subject, format))
    },
  },
})
