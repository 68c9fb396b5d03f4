import type { Fan } from '@/apis/records/referral'
import { bindFan, fansOf, type Binding } from './fans'
import { preferencesOf } from '../account/preferences'
import { holds } from '../account/standing'
import { personOf } from '../circle/people'
import { family, pageOf } from '../core/family'
import { memberById } from '../core/members'
import type { World } from '../core/world'

/** A phone goes out only where both the fan and the staff allow it. */
function fanRow(world: World, { fanId, time }: Binding, seesPhones: boolean): Fan {
  const { nickName, headImgUrl } = personOf(world, fanId)
  const { showsPhone } = preferencesOf(world, fanId)
  return {
    id: fanId,
    userId: fanId,
    nickname: nickName,
    headimgurl: headImgUrl,
    telephone: seesPhones && showsPhone ? memberById(world, fanId)?.telephone : undefined,
    otherCanSeetelephone: Number(showsPhone),
    registerTimeSecond: Math.floor(time / 1000),
  }
}

export default family({
  // A guest who opens a link isn't sent to the login for it.
  lockFans: ({ world, fields, member }) => {
    if (member) bindFan(world, member.userId, Number(fields.recommendId))
  },

  getFansList: ({ world, fields, me }) => {
    const { keyword = '', pageNumber, pageSize } = fields
    const { userId } = me()
    const hasTelPermission = holds(world, userId, 'teamRecommender')
    const fans = fansOf(world, userId)
      .map((binding) => fanRow(world, binding, hasTelPermission))
      .filter(({ nickname, telephone }) => [nickname, telephone].some((text) => text?.includes(keyword.trim())))
    return { hasTelPermission, fansList: pageOf(fans, pageNumber, pageSize) }
  },
})
