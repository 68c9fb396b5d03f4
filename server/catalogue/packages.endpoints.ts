import { family, refuse, type Call } from '../core/family'
import { clock } from '../core/time'
import { readsOf } from '../world/lessons/content'
import { shelve } from '../world/player/audio'
import { claimedPackages, coursesOfPackage, FAMILY_CLASS, GROWTH_CAMP, hasClaimed, openCourses } from './packages'

const PLAY_TYPES = { [FAMILY_CLASS]: 9, [GROWTH_CAMP]: 10 }
// The app asks for "desc" and means the order of the list.
for (const [giftId, type] of Object.entries(PLAY_TYPES))
  shelve(type, ({ world, userId }) => openCourses(world, userId, Number(giftId)).reverse())

const giftOf = ({ fields }: Call) =>
  Object.hasOwn(PLAY_TYPES, fields.giftId) ? Number(fields.giftId) : refuse(1, '礼包不存在')

export default family({
  isReceive: (call) => hasClaimed(call.world, call.member?.userId, giftOf(call)),

  collectGiftPackage: (call) => {
    const { userId, telephone } = call.me()
    if (!telephone) refuse(1, '请先绑定手机号')
    if (hasClaimed(call.world, userId, giftOf(call))) refuse(1, '礼包不能重复领取')
    claimedPackages(call.world).add(`${userId} ${giftOf(call)}`)
  },

  getGiftPackageList: (call) => {
    const { world, origin } = call
    const { userId } = call.me()
    const giftId = giftOf(call)
    if (!hasClaimed(world, userId, giftId)) refuse(1, '请先领取礼包')
    const open = openCourses(world, userId, giftId)
    return {
      giftPackagePojoList: coursesOfPackage(giftId).map((course) => ({
        courseId: course.id,
        courseTitle: course.title,
        audioId: course.audioId,
        courseReadCounts: readsOf(world, course),
        duration: clock(course.seconds),
        playAddr: course.path && origin + course.path,
        unlock: open.includes(course),
      })),
    }
  },
})
