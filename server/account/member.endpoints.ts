import type { MemberRecord } from '@/apis/records/account'
import { referrerCard } from '../world/referral/referrer'
import { creditsOf } from '../world/account/credits'
import { introductions } from './introductions'
import { invitedSharers } from './sharers'
import { holds, LEVEL, standingOf } from '../world/account/standing'
import { learningOf } from '../world/reports/learning'
import { family, type Said } from '../core/family'
import { studentNumber, type Member } from '../core/members'
import type { World } from '../core/world'
import { checkCounts } from '../world/selfCheck/checks'
import { upgradeFor } from '../world/membership/upgrade'
import { qrPng } from '../core/pictures/qrCode'

const NO_LOOK = { identityImage: undefined, identityColorValue: undefined }
const LOOKS: Record<number, Pick<Said<MemberRecord>, 'identityImage' | 'identityColorValue'>> = {
  [LEVEL.LEARNER]: { ...NO_LOOK, identityImage: '/static/level/growing.png' },
  [LEVEL.TEAM_LEADER]: { identityImage: '/static/level/medal.png', identityColorValue: '#3d9b84' },
  [LEVEL.PARENT_COACH]: { identityImage: '/static/level/crown.png', identityColorValue: '16, 141, 190' },
}

/** The way to the video channel travels among the self-check forms. */
const VIDEO_SHARING = 9999

const studyTime = (minutes: number) => (minutes < 60 ? `${minutes}m` : `${Math.round(minutes / 6) / 10}h`)

function recordOf(world: World, member: Member): Said<MemberRecord> {
  const { userId, nickName, headImgUrl, telephone, countryCode, vip } = member
  const { level, roles } = standingOf(world, userId)
  const { minutes, lessons, days } = learningOf(world, userId)
  const videoSharing = roles.has('distributor') ? [{ id: VIDEO_SHARING, name: '视频分享', count: undefined }] : []
  return {
    ...(LOOKS[level] ?? NO_LOOK),
    userid: studentNumber(userId),
    nickname: nickName,
    headimgurl: headImgUrl,
    telephone,
    mobile: undefined,
    phone: undefined,
    countryCode,
    levelId: level,
    ifMarket: Number(roles.has('sales')),
    isTeamRecommend: roles.has('teamRecommender'),
    isReviewer: Number(roles.has('reviewer')),
    distributionRights: roles.has('distributor'),
    isShowExamCert: roles.has('examCandidate'),
    isVideoMarkSharer: roles.has('videoSharer'),
    volunteerStatus: Number(roles.has('volunteer')),
    volunteerName: '志愿者',
    auth: roles.has('checkResults'),
    share: roles.has('checkSharing'),
    businessIntroductionCount: introductions.length,
    purchaseVip: vip,
    priceDifferenceTime: upgradeFor(world, userId).secondsLeft || undefined,
    allTime: studyTime(minutes),
    lessCount: lessons,
    contuinDays: days,
    totalIntegral: creditsOf(world, userId),
    selfCheckInfoVOList: [...checkCounts(world, userId), ...videoSharing],
  }
}

const CHANNEL = { INVITED: 0, BAD_NAME: 10070000, SHARES_ALREADY: 10070001, FULL: 10070002 }
const MOST_SHARERS = 50

export default family({
  memberIndex: ({ world, me }) => ({
    userinfo: recordOf(world, me()),
    recommendUserInfo: referrerCard(world, me().userId),
  }),

  hasRole: ({ world, member }) => holds(world, member?.userId, 'manager'),

  getVideoMarkQRCode: ({ world, fields: { username = '' }, me }) => {
    const { userId } = me()
    const invited = invitedSharers(world)
    const no = (code: number) => ({ code, qrcodeImgBase64: undefined })
    if (holds(world, userId, 'videoSharer')) return no(CHANNEL.SHARES_ALREADY)
    if (!/^[a-z][\w-]{5,19}$/i.test(username)) return no(CHANNEL.BAD_NAME)
    if (!invited.has(userId) && invited.size >= MOST_SHARERS) return no(CHANNEL.FULL)
    invited.set(userId, username)
    const picture = qrPng(`https://velmora.example/sharer/${username}`)
    return { code: CHANNEL.INVITED, qrcodeImgBase64: picture.toString('base64') }
  },
})
