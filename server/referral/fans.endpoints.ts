/**
 * The endpoints for a user's fans, the people whom the user has referred to the platform. Each fan has one referrer.
 * Some fans in the seed data are readers of the circle, who have no account.
 */

import { FAN_SORT, type Fan } from '../../src/apis/records/referral'
import type { Database } from '../core/database'
import { defineEndpoints, throwRejection, type Complete } from '../core/endpoints'
import { findByKey, paginate, sumBy } from '../core/lists'
import { findUser, getUsers } from '../core/users'
import { getPreferences } from '../database/account/preferences'
import { hasRole } from '../database/account/roles'
import { getPerson, getPhone } from '../database/circle/people'
import { getOrders, getAmountDue, formatYuan } from '../database/payment/orders'
import { openPromoterLink } from '../database/referral/promoterLinks'
import { findReferral, getFanReferrals, getReferrals, type Referral } from '../database/referral/referrals'
import { getChecksOf } from '../database/selfCheck/checks'

/** What the server sorts a list of fans by, for each `FAN_SORT`. */
const SORT_VALUES: Record<string, (fan: Fan) => number> = {
  [FAN_SORT.TIME]: (fan) => Number(fan.recommendDatetime),
  [FAN_SORT.SPENDING]: (fan) => Number(fan.totalCost ?? 0),
  [FAN_SORT.FANS]: (fan) => fan.funsCounts ?? 0,
  [FAN_SORT.PHONE]: (fan) => Number(fan.telephone ?? 0),
}

export default defineEndpoints({
  /**
   * The user has opened a link that another user has shared. If they have no referrer yet, they become a fan of that
   * other user. Guests can open these links, too, but don't become fans.
   */
  lockFans({ db, fields, user }) {
    if (user) openPromoterLink(db, user.userId, Number(fields.recommendId))
  },

  /**
   * The fans of the user, or of the user `searchUserId`. Only the user's own fans are sent with their details, such as
   * what they have spent.
   */
  getFansList({ db, fields, requireUser }) {
    const { keyword = '', type, orderby, searchUserId, pageNumber, pageSize } = fields
    const searchText = keyword.trim()
    const { userId } = requireUser()
    const referrerId = Number(searchUserId) || userId
    const isOwnList = referrerId === userId
    const canSeePhones = isOwnList && hasRole(db, userId, 'teamRecommender')

    const fanReferrals = getFanReferrals(db, referrerId)
    const fans = fanReferrals.map((referral) =>
      isOwnList ? createRowForReferrer(db, referral, canSeePhones) : createPublicRow(db, referral),
    )
    // The search only covers what the user can see, so that it can't reveal a hidden phone number.
    const matchingFans = fans.filter(
      ({ nickname, telephone }) => nickname?.includes(searchText) || telephone?.includes(searchText),
    )
    const getSortValue = findByKey(SORT_VALUES, type) ?? SORT_VALUES[FAN_SORT.TIME]
    const direction = orderby === 'asc' ? 1 : -1
    matchingFans.sort((a, b) => (getSortValue(a) - getSortValue(b)) * direction)
    return {
      hasTelPermission: canSeePhones,
      fanscount: fanReferrals.length,
      fansList: paginate(matchingFans, pageNumber, pageSize),
    }
  },

  /** Changes the user's referrer. The app also sends the phone number of the previous one, as a check. */
  changeRecommond({ db, fields: { telephone, beforeTelephone = '' }, requireUser }) {
    const { userId } = requireUser()
    const referral = findReferral(db, userId)
    if (referral?.isLocked) return throwRejection('推荐人只能修改一次')
    const previousPhone = findUser(db, referral?.referrerId)?.telephone ?? ''
    if (beforeTelephone !== previousPhone) return throwRejection('原推荐人已变化，请返回后重试')

    if (!telephone) return throwRejection('请输入推荐人手机号')
    const newReferrer = getUsers(db).find((user) => user.telephone === telephone)
    if (!newReferrer) return throwRejection('该手机号还没有注册')
    if (newReferrer.userId === userId) return throwRejection('不能把自己设为推荐人')
    if (newReferrer.userId === referral?.referrerId) return throwRejection('对方已经是您的推荐人')

    const newReferral = { fanId: userId, referrerId: newReferrer.userId, createdAt: db.now(), isLocked: true }
    if (referral) Object.assign(referral, newReferral)
    else getReferrals(db).push(newReferral)
  },
})

/** Returns what everybody can see of a fan. */
function createPublicRow(db: Database, { fanId, createdAt }: Referral): Complete<Fan> {
  const { nickName, headImgUrl } = getPerson(db, fanId)
  return {
    id: fanId,
    userId: fanId,
    nickname: nickName,
    headimgurl: headImgUrl,
    registerTimeSecond: createdAt,
    recommendDatetime: createdAt,
    // Only the referrer can see the following fields. They are listed because an endpoint has to return all fields.
    levelName: undefined,
    ischange: undefined,
    checkself: undefined,
    telephone: undefined,
    otherCanSeetelephone: undefined,
    totalCost: undefined,
    funsCounts: undefined,
  }
}

/**
 * Returns what a referrer can see of their own fan. This includes the phone number only if the fan shares it and the
 * referrer may see phone numbers.
 */
function createRowForReferrer(db: Database, referral: Referral, canSeePhones: boolean): Complete<Fan> {
  const { fanId, isLocked } = referral
  const { sharesPhoneWithReferrer, sharesSelfChecksWithReferrer } = getPreferences(db, fanId)
  const isMember = findUser(db, fanId)?.isVip ?? false // Readers without an account aren't members.
  const paidOrders = getOrders(db).filter((order) => order.userId === fanId && order.state === 'paid')
  return {
    ...createPublicRow(db, referral),
    levelName: getLevelName({ isMember, hasBoughtSomething: paidOrders.length > 0 }),
    ischange: isLocked, // The field is true if the fan can't change the referrer any more.
    checkself: Number(sharesSelfChecksWithReferrer && getChecksOf(db, { userId: fanId }).length > 0),
    telephone: canSeePhones && sharesPhoneWithReferrer ? getPhone(db, fanId) : undefined,
    otherCanSeetelephone: Number(sharesPhoneWithReferrer),
    totalCost: formatYuan(sumBy(paidOrders, getAmountDue)),
    funsCounts: getFanReferrals(db, fanId).length,
  }
}

function getLevelName({ isMember, hasBoughtSomething }: { isMember: boolean; hasBoughtSomething: boolean }): string {
  if (isMember) return '终身会员'
  return hasBoughtSomething ? '学员' : '新朋友'
}
