import { USER_LEVEL, VIDEO_CHANNEL_FORM_ID, type MemberRecord } from '../../src/apis/records/account'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { createQrCodePng } from '../core/pictures/qrCode'
import { toStudentNumber, type User } from '../core/users'
import { getCreditBalance } from '../database/account/credits'
import { getLevel, getRoles, hasRole } from '../database/account/roles'
import { getUpgradeOffer } from '../database/membership/upgrade'
import { createReferrerCard } from '../database/referral/referrer'
import { getStudyTotals } from '../database/reports/reports'
import { countChecksByForm } from '../database/selfCheck/checks'
import { introductions } from './introductions'
import { getInvitedSharers } from './videoSharers'

/** The "mine" tab of the app. */

type LevelStyle = Pick<Complete<MemberRecord>, 'identityImage' | 'identityColorValue'>

/**
 * The badge and the color of the tab for some levels. The colors have different formats, which the app has to
 * understand.
 */
const LEVEL_STYLES: Record<number, LevelStyle> = {
  [USER_LEVEL.LEARNER]: { identityImage: '/static/level/growing.png', identityColorValue: undefined },
  [USER_LEVEL.TEAM_LEADER]: { identityImage: '/static/level/medal.png', identityColorValue: '#3d9b84' },
  [USER_LEVEL.PARENT_COACH]: { identityImage: '/static/level/crown.png', identityColorValue: '16, 141, 190' },
}
const NO_LEVEL_STYLE: LevelStyle = { identityImage: undefined, identityColorValue: undefined }

/** The codes of WeChat's video channel for an application. */
const APPLICATION_CODE = { INVITED: 0, INVALID_WECHAT_ID: 10070000, ALREADY_SHARER: 10070001, TOO_MANY: 10070002 }
const MAX_SHARERS = 50
const WECHAT_ID = /^[a-z][\w-]{5,19}$/i

export default defineEndpoints({
  memberIndex: ({ db, requireUser }) => ({
    userinfo: toMemberRecord(db, requireUser()),
    recommendUserInfo: createReferrerCard(db, requireUser().userId),
  }),

  /** Whether the user sees the sales statistics of the whole company. */
  hasRole: ({ db, user }) => hasRole(db, user?.userId, 'manager'),

  /** The user applies to share the video channel. */
  getVideoMarkQRCode: ({ db, fields: { username: wechatId = '' }, requireUser }) => {
    const { userId } = requireUser()
    const invited = getInvitedSharers(db)
    const reject = (code: number) => ({ code, qrcodeImgBase64: undefined })
    if (hasRole(db, userId, 'videoSharer')) return reject(APPLICATION_CODE.ALREADY_SHARER)
    if (!WECHAT_ID.test(wechatId)) return reject(APPLICATION_CODE.INVALID_WECHAT_ID)
    if (!invited.has(userId) && invited.size >= MAX_SHARERS) return reject(APPLICATION_CODE.TOO_MANY)
    invited.set(userId, wechatId)
    const qrCode = createQrCodePng(`https://velmora.example/sharer/${wechatId}`)
    return { code: APPLICATION_CODE.INVITED, qrcodeImgBase64: qrCode.toString('base64') }
  },
})

function toMemberRecord(db: Database, user: User): Complete<MemberRecord> {
  const { userId, nickName, headImgUrl, telephone, countryCode, isVip } = user
  const level = getLevel(db, userId)
  const roles = getRoles(db, userId)
  const { minutes, lessons, days } = getStudyTotals(db, userId)
  // The server sends the link to the video channel as if it were a self-check form.
  const videoChannelForm = { id: VIDEO_CHANNEL_FORM_ID, name: '视频分享', count: undefined }
  const videoChannelForms = roles.has('distributor') ? [videoChannelForm] : []
  return {
    ...(LEVEL_STYLES[level] ?? NO_LEVEL_STYLE),
    userid: toStudentNumber(userId),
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
    purchaseVip: isVip,
    // How many seconds the user can still upgrade to the membership at a reduced price. Missing if the price isn't
    // reduced.
    priceDifferenceTime: getUpgradeOffer(db, userId).secondsLeft || undefined,
    allTime: formatStudyTime(minutes),
    lessCount: lessons,
    contuinDays: days,
    totalIntegral: getCreditBalance(db, userId),
    selfCheckInfoVOList: [...countChecksByForm(db, userId), ...videoChannelForms],
  }
}

/** Returns `45m` for 45 minutes, and `12.5h` for 750. */
function formatStudyTime(minutes: number): string {
  if (minutes < 60) return `${minutes}m`
  const hours = Math.round(minutes / 6) / 10
  return `${hours}h`
}
