import { FAN_SORT, type Fan } from '../../src/apis/records/referral'
import { sumOf } from '../core/rows'
import { bindingOf, bindings, fansOf, followLink, type Binding } from '../world/referral/fans'
import { preferencesOf } from '../world/account/preferences'
import { holds } from '../world/account/standing'
import { personOf, phoneOf } from '../world/circle/people'
import { family, lookUp, pageOf, refuse, type Said } from '../core/family'
import { memberById, members } from '../core/members'
import type { World } from '../core/world'
import { everyOrder, toPay, yuan } from '../world/payment/orders'
import { checksOf } from '../world/selfCheck/checks'

/** What anybody may see of somebody's fan. */
function publicRow(world: World, { fanId, time }: Binding): Said<Fan> {
  const { nickName, headImgUrl } = personOf(world, fanId)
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

/** A phone goes out only where both the fan and the staff allow it. */
function ownRow(world: World, binding: Binding, seesPhones: boolean): Said<Fan> {
  const { fanId: userId, locked } = binding
  const { showsPhone, showsSelfChecks } = preferencesOf(world, userId)
  const paid = everyOrder(world).filter((order) => order.userId === userId && order.state === 'paid')
  return {
    ...publicRow(world, binding),
    levelName: memberById(world, userId)?.vip ? '终身会员' : paid.length ? '学员' : '新朋友',
    ischange: locked,
    checkself: Number(showsSelfChecks && checksOf(world, { userId }).length > 0),
    telephone: seesPhones && showsPhone ? phoneOf(world, userId) : undefined,
    otherCanSeetelephone: Number(showsPhone),
    totalCost: yuan(sumOf(paid, toPay)),
    funsCounts: fansOf(world, userId).length,
  }
}

const RANKS: Record<string, (fan: Fan) => number> = {
  [FAN_SORT.TIME]: (fan) => Number(fan.recommendDatetime),
  [FAN_SORT.SPENDING]: (fan) => Number(fan.totalCost ?? 0),
  [FAN_SORT.FANS]: (fan) => fan.funsCounts ?? 0,
  [FAN_SORT.PHONE]: (fan) => Number(fan.telephone ?? 0),
}

export default family({
  // A guest who opens a link isn't sent to the login for it.
  lockFans: ({ world, fields, member }) => {
    if (member) followLink(world, member.userId, Number(fields.recommendId))
  },

  getFansList: ({ world, fields, me }) => {
    const { keyword = '', type, orderby, searchUserId, pageNumber, pageSize } = fields
    const { userId } = me()
    const whose = Number(searchUserId) || userId
    const hasTelPermission = whose === userId && holds(world, userId, 'teamRecommender')
    const rank = lookUp(RANKS, type) ?? RANKS[FAN_SORT.TIME]
    const all = fansOf(world, whose)
    const fans = all
      .map((binding) => (whose === userId ? ownRow(world, binding, hasTelPermission) : publicRow(world, binding)))
      .filter(({ nickname, telephone }) => [nickname, telephone].some((text) => text?.includes(keyword.trim())))
      .sort((a, b) => (orderby === 'asc' ? rank(a) - rank(b) : rank(b) - rank(a)))
    return { hasTelPermission, fanscount: all.length, fansList: pageOf(fans, pageNumber, pageSize) }
  },

  changeRecommond: ({ world, fields: { telephone, beforeTelephone = '' }, me }) => {
    const { userId } = me()
    const binding = bindingOf(world, userId)
    if (binding?.locked) refuse(1, '推荐人只能修改一次')
    if (beforeTelephone !== (memberById(world, binding?.promoterId)?.telephone ?? ''))
      refuse(1, '原推荐人已变化，请返回后重试')
    if (!telephone) refuse(1, '请输入推荐人手机号')
    const next = members(world).all.find((one) => one.telephone === telephone) ?? refuse(1, '该手机号还没有注册')
    if (next.userId === userId) refuse(1, '不能把自己设为推荐人')
    if (next.userId === binding?.promoterId) refuse(1, '对方已经是您的推荐人')
    const changed = { fanId: userId, promoterId: next.userId, time: world.now(), locked: true }
    if (binding) Object.assign(binding, changed)
    else bindings(world).push(changed)
  },
})
