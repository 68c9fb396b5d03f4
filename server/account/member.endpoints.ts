/*
 * Builds the member record from the user's account, standing, study totals, credits and self-check
 * counts, and hands out QR codes to users who want to join the video channel. The record is
 * computed anew for each request, and nothing is stored on that path. The QR code endpoint is the
 * one that writes: it keeps one name per user in the map from `invitedSharers`, whose size also
 * limits how many users can be invited.
 */
import type { MemberRecord } from '@/apis/records/account'
import { createReferrerCard } from '../database/referral/referrer'
import { creditsOf } from '../database/account/credits'
import { introductions } from './introductions'
import { invitedSharers } from './sharers'
import { holds, LEVEL, standingOf } from '../database/account/standing'
import { getStudyTotals } from '../database/reports/reports'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { toStudentNumber, type User } from '../core/users'
import type { Database } from '../core/database'
import { countChecksByForm } from '../database/selfCheck/checks'
import { upgradeFor } from '../database/membership/upgrade'
import { createQrCodePng } from '../core/pictures/qrCode'

/** The "mine" tab. */

const NO_APPEARANCE = { identityImage: undefined, identityColorValue: undefined }
/** The badge and the color of the tab, by the user's level. */
const APPEARANCES: Record<number, Pick<Complete<MemberRecord>, 'identityImage' | 'identityColorValue'>> = {
  [LEVEL.LEARNER]: { ...NO_APPEARANCE, identityImage: '/static/level/growing.png' },
  [LEVEL.TEAM_LEADER]: { identityImage: '/static/level/medal.png', identityColorValue: '#3d9b84' },
  [LEVEL.PARENT_COACH]: { identityImage: '/static/level/crown.png', identityColorValue: '16, 141, 190' },
}

/** The app receives the link to the video channel as a self-check form with this id. */
const VIDEO_SHARE_FORM_ID = 9999

/** The codes of the video channel. */
const CHANNEL_CODE = { INVITED: 0, INVALID_NAME: 10070000, ALREADY_SHARER: 10070001, FULL: 10070002 }
/**
 * Limits the entries in the map of invited users, not the number of users who hold the
 * `videoSharer` role.
 */
const MAX_SHARERS = 50

export default defineEndpoints({
  memberIndex: ({ db, requireUser }) => ({
    userinfo: toMemberRecord(db, requireUser()),
    recommendUserInfo: createReferrerCard(db, requireUser().userId),
  }),

  // Guests may call this too, in which case the user id is undefined.
  hasRole: ({ db, user }) => holds(db, user?.userId, 'manager'),

  getVideoMarkQRCode: ({ db, fields: { username = '' }, requireUser }) => {
    const { userId } = requireUser()
    const invited = invitedSharers(db)
    // Refusals are ordinary replies with a code and no picture, so the request itself doesn't
    // fail.
    const reject = (code: number) => ({ code, qrcodeImgBase64: undefined })
    if (holds(db, userId, 'videoSharer')) return reject(CHANNEL_CODE.ALREADY_SHARER)
    // One letter and then 5 to 19 letters, digits, underscores or hyphens, so 6 to 20 characters
    // in all. None of these needs escaping in the link below. A missing name defaults to an empty
    // one and fails here.
    if (!/^[a-z][\w-]{5,19}$/i.test(username)) return reject(CHANNEL_CODE.INVALID_NAME)
    // Users who are already in the map pass even when it is full, because their entry is replaced
    // and the size stays the same. With 50 entries, only a newcomer is refused.
    if (!invited.has(userId) && invited.size >= MAX_SHARERS) return reject(CHANNEL_CODE.FULL)
    invited.set(userId, username)
    const qrCode = createQrCodePng(`https://velmora.example/sharer/${username}`)
    return { code: CHANNEL_CODE.INVITED, qrcodeImgBase64: qrCode.toString('base64') }
  },
})

/**
 * Levels without an entry in `APPEARANCES` get no badge or color. Some roles are sent as 0 or 1
 * and others as booleans, so keep the type of each field. A `secondsLeft` of 0 is sent as
 * undefined.
 */
function toMemberRecord(db: Database, user: User): Complete<MemberRecord> {
  const { userId, nickName, headImgUrl, telephone, countryCode, isVip } = user
  const { level, roles } = standingOf(db, userId)
  const { minutes, lessons, days } = getStudyTotals(db, userId)
  // Distributors get this extra entry after their real forms, and it has no count.
  const videoShareForms = roles.has('distributor')
    ? [{ id: VIDEO_SHARE_FORM_ID, name: '视频分享', count: undefined }]
    : []
  return {
    ...(APPEARANCES[level] ?? NO_APPEARANCE),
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
    priceDifferenceTime: upgradeFor(db, userId).secondsLeft || undefined,
    allTime: formatStudyTime(minutes),
    lessCount: lessons,
    contuinDays: days,
    totalIntegral: creditsOf(db, userId),
    selfCheckInfoVOList: [...countChecksByForm(db, userId), ...videoShareForms],
  }
}

/** Such as `45m` or `12.5h`. */
const formatStudyTime = (minutes: number) => (minutes < 60 ? `${minutes}m` : `${Math.round(minutes / 6) / 10}h`)
