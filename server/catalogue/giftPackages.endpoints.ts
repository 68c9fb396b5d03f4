import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { getStudyCount } from '../database/lessons/lessons'
import { definePlaylist } from '../database/player/playlists'
import {
  FAMILY_CLASS,
  getPackageCourses,
  getUnlockedCourses,
  GROWTH_CAMP,
  hasClaimedPackage,
  getPackageClaims,
} from './giftPackages'

/** Gift packages contain free courses. Users have to claim a package before they can study its courses. */

// The player plays the unlocked courses in the order of the list on the page, which starts with the oldest course. But
// it always requests the order "desc", for which playlists are reversed.
definePlaylist(ITEM_TYPE.FAMILY_CLASS_COURSE, ({ db, userId }) =>
  getUnlockedCourses(db, userId, FAMILY_CLASS).reverse(),
)
definePlaylist(ITEM_TYPE.GROWTH_CAMP_COURSE, ({ db, userId }) => getUnlockedCourses(db, userId, GROWTH_CAMP).reverse())

function getGiftId({ fields }: Call): number {
  const giftId = Number(fields.giftId)
  if (giftId !== FAMILY_CLASS && giftId !== GROWTH_CAMP) rejectRequest('礼包不存在')
  return giftId
}

export default defineEndpoints({
  isReceive: (call) => hasClaimedPackage(call.db, call.user?.userId, getGiftId(call)),

  collectGiftPackage: (call) => {
    const { userId, telephone } = call.requireUser()
    if (!telephone) rejectRequest('请先绑定手机号')
    const giftId = getGiftId(call)
    if (hasClaimedPackage(call.db, userId, giftId)) rejectRequest('礼包不能重复领取')
    getPackageClaims(call.db).push({ userId, giftId })
  },

  getGiftPackageList: (call) => {
    const { db, origin } = call
    const { userId } = call.requireUser()
    const giftId = getGiftId(call)
    if (!hasClaimedPackage(db, userId, giftId)) rejectRequest('请先领取礼包')
    const unlockedCourses = getUnlockedCourses(db, userId, giftId)
    return {
      giftPackagePojoList: getPackageCourses(giftId).map((course) => ({
        courseId: course.id,
        courseTitle: course.title,
        audioId: course.audioId,
        courseReadCounts: getStudyCount(db, course),
        duration: formatDuration(course.seconds),
        playAddr: course.path && origin + course.path,
        unlock: unlockedCourses.includes(course),
      })),
    }
  },
})
