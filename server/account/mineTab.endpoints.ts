/** The endpoints for the "mine" tab of the app, which shows the user's levels, roles and totals. */

import { USER_LEVEL, VIDEO_CHANNEL_FORM_ID, type MemberRecord } from '../../src/apis/records/mineTab'
import type { Database } from '../core/database'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { toStudentNumber, type User } from '../core/users'
import { getCreditBalance } from '../database/account/credits'
import { getLevel, getRoles, hasRole } from '../database/account/roles'
import { getMembershipPrice } from '../database/membership/upgrade'
import { createReferrerCard } from '../database/referral/referrer'
import { getStudyStatistics } from '../database/reports/reports'
import { countChecksByForm } from '../database/selfCheck/checks'
import { INTRODUCTIONS } from './introductions'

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

export default defineEndpoints({
  /** The user, and who has referred them to the platform. */
  memberIndex: ({ db, requireUser }) => ({
    userinfo: toMemberRecord(db, requireUser()),
    recommendUserInfo: createReferrerCard(db, requireUser().userId),
  }),

  /** Whether the user sees the sales statistics of the whole company. */
  hasRole: ({ db, user }) => hasRole(db, user?.userId, 'manager'),
})

function toMemberRecord(db: Database, user: User): Complete<MemberRecord> {
  const { userId, nickName, headImgUrl, telephone, countryCode, isVip } = user
  const level = getLevel(db, userId)
  const roles = getRoles(db, userId)
  const { minutes, lessons, streakDays } = getStudyStatistics(db, userId)
  const selfCheckForms = countChecksByForm(db, userId)
  // The server sends the link to the video channel as if it were a self-check form.
  const videoChannelForm = { id: VIDEO_CHANNEL_FORM_ID, name: '视频分享', count: undefined }
  return {
    ...(LEVEL_STYLES[level] ?? NO_LEVEL_STYLE),
    userid: toStudentNumber(userId),
    nickname: nickName,
    headimgurl: headImgUrl,
    // The record has three fields for the phone number. The server fills only this one.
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
    auth: roles.has('selfCheckViewer'),
    share: roles.has('selfCheckInviter'),
    selfCheckInfoVOList: roles.has('distributor') ? [...selfCheckForms, videoChannelForm] : selfCheckForms,
    businessIntroductionCount: INTRODUCTIONS.length,

    purchaseVip: isVip,
    // How many seconds the user can still upgrade to the membership at a reduced price. Missing if the price isn't
    // reduced.
    priceDifferenceTime: getMembershipPrice(db, userId).secondsLeft || undefined,

    allTime: formatStudyTime(minutes),
    lessCount: lessons,
    contuinDays: streakDays,
    totalIntegral: getCreditBalance(db, userId),
  }
}

/** Returns `45m` for 45 minutes, and `12.5h` for 750. */
function formatStudyTime(minutes: number): string {
  if (minutes < 60) return `${minutes}m`
  const hours = Math.round((minutes / 60) * 10) / 10
  return `${hours}h`
}
