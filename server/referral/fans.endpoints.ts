import { FAN_SORT, type Fan } from '../../src/apis/records/referral'
import { findByKey, paginate, sumBy } from '../core/lists'
import { findBinding, bindings, getFans, followPromoterLink, type Binding } from '../database/referral/fans'
import { getPreferences } from '../database/account/preferences'
import { hasRole } from '../database/account/roles'
import { getPerson, getPhone } from '../database/circle/people'
import { defineEndpoints, rejectRequest, type Complete } from '../core/endpoints'
import { findUser, users } from '../core/users'
import type { Database } from '../core/database'
import { getAllOrders, getCashCents, formatYuan } from '../database/payment/orders'
import { getChecksOf } from '../database/selfCheck/checks'

/** A fan of another user. Only these fields are visible. */
function toPublicRow(db: Database, { fanId, time }: Binding): Complete<Fan> {
  const { nickName, headImgUrl } = getPerson(db, fanId)
  return {
    id: fanId,
    userId: fanId,
    nickname: nickName,
    headimgurl: headImgUrl,
    registerTimeSecond: time,
    recommendDatetime: time,
    levelName: undefined,
    ischange: undefined,
    checkself: undefined,
    telephone: undefined,
    otherCanSeetelephone: undefined,
    totalCost: undefined,
    funsCounts: undefined,
  }
}

/** A fan of the user who is logged in. The phone number is visible only if both the fan and the platform allow it. */
function toOwnRow(db: Database, binding: Binding, seesPhones: boolean): Complete<Fan> {
  const { fanId: userId, locked } = binding
  const { showsPhone, showsSelfChecks } = getPreferences(db, userId)
  const paid = getAllOrders(db).filter((order) => order.userId === userId && order.state === 'paid')
  return {
    ...toPublicRow(db, binding),
    levelName: findUser(db, userId)?.isVip ? '终身会员' : paid.length ? '学员' : '新朋友',
    ischange: locked,
    checkself: Number(showsSelfChecks && getChecksOf(db, { userId }).length > 0),
    telephone: seesPhones && showsPhone ? getPhone(db, userId) : undefined,
    otherCanSeetelephone: Number(showsPhone),
    totalCost: formatYuan(sumBy(paid, getCashCents)),
    funsCounts: getFans(db, userId).length,
  }
}

const SORT_VALUES: Record<string, (fan: Fan) => number> = {
  [FAN_SORT.TIME]: (fan) => Number(fan.recommendDatetime),
  [FAN_SORT.SPENDING]: (fan) => Number(fan.totalCost ?? 0),
  [FAN_SORT.FANS]: (fan) => fan.funsCounts ?? 0,
  [FAN_SORT.PHONE]: (fan) => Number(fan.telephone ?? 0),
}

export default defineEndpoints({
  // For guests this does nothing, so that they can open shared links without a login.
  lockFans: ({ db, fields, user }) => {
    if (user) followPromoterLink(db, user.userId, Number(fields.recommendId))
  },

  getFansList: ({ db, fields, requireUser }) => {
    const { keyword = '', type, orderby, searchUserId, pageNumber, pageSize } = fields
    const { userId } = requireUser()
    const ownerId = Number(searchUserId) || userId
    const hasTelPermission = ownerId === userId && hasRole(db, userId, 'teamRecommender')
    const getSortValue = findByKey(SORT_VALUES, type) ?? SORT_VALUES[FAN_SORT.TIME]
    const all = getFans(db, ownerId)
    const fans = all
      .map((binding) => (ownerId === userId ? toOwnRow(db, binding, hasTelPermission) : toPublicRow(db, binding)))
      .filter(({ nickname, telephone }) => [nickname, telephone].some((text) => text?.includes(keyword.trim())))
      .sort((a, b) => (orderby === 'asc' ? getSortValue(a) - getSortValue(b) : getSortValue(b) - getSortValue(a)))
    return { hasTelPermission, fanscount: all.length, fansList: paginate(fans, pageNumber, pageSize) }
  },

  changeRecommond: ({ db, fields: { telephone, beforeTelephone = '' }, requireUser }) => {
    const { userId } = requireUser()
    const binding = findBinding(db, userId)
    if (binding?.locked) rejectRequest('推荐人只能修改一次')
    if (beforeTelephone !== (findUser(db, binding?.promoterId)?.telephone ?? ''))
      rejectRequest('原推荐人已变化，请返回后重试')
    if (!telephone) rejectRequest('请输入推荐人手机号')
    const next = users(db).all.find((one) => one.telephone === telephone) ?? rejectRequest('该手机号还没有注册')
    if (next.userId === userId) rejectRequest('不能把自己设为推荐人')
    if (next.userId === binding?.promoterId) rejectRequest('对方已经是您的推荐人')
    const changed = { fanId: userId, promoterId: next.userId, time: db.now(), locked: true }
    if (binding) Object.assign(binding, changed)
    else bindings(db).push(changed)
  },
})
