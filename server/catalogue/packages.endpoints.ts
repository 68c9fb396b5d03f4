/*
 * Lets users claim a gift package and lists its courses, with a flag for the unlocked ones. A
 * claim has to come first: `collectGiftPackage` stores it, and `getGiftPackageList` rejects users
 * without one. The same unlocking rule feeds the playlists, which are defined when this module
 * loads.
 */
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { getStudyCount } from '../database/lessons/lessons'
import { definePlaylist } from '../database/player/playlists'
import {
  claimedPackages,
  FAMILY_CLASS,
  getPackageCourses,
  getUnlockedCourses,
  GROWTH_CAMP,
  hasClaimed,
} from './packages'

/** The types of the packages' courses in the player. */
const PLAY_TYPES = { [FAMILY_CLASS]: ITEM_TYPE.FAMILY_CLASS_COURSE, [GROWTH_CAMP]: ITEM_TYPE.GROWTH_CAMP_COURSE }

// The player always requests the order "desc" for these courses, but has to follow the list, which starts with the
// first one.
for (const [giftId, playType] of Object.entries(PLAY_TYPES)) {
  // `Object.entries` returns the keys as strings, but courses are compared with `===`, so "1" has
  // to become 1 again. Reversing in place is harmless, because `getUnlockedCourses` returns a new
  // array.
  definePlaylist(playType, ({ db, userId }) => getUnlockedCourses(db, userId, Number(giftId)).reverse())
}

function getGiftId({ fields }: Call): number {
  // The keys are compared as text: "1" is accepted, while "01" or a missing id is rejected.
  if (!Object.hasOwn(PLAY_TYPES, fields.giftId)) rejectRequest('礼包不存在')
  return Number(fields.giftId)
}

export default defineEndpoints({
  isReceive: (call) => hasClaimed(call.db, call.user?.userId, getGiftId(call)),

  collectGiftPackage: (call) => {
    const { userId, telephone } = call.requireUser()
    if (!telephone) rejectRequest('请先绑定手机号')
    const giftId = getGiftId(call)
    if (hasClaimed(call.db, userId, giftId)) rejectRequest('礼包不能重复领取')
    // The entry must have exactly the form that `hasClaimed` builds, or the claim won't be found.
    claimedPackages(call.db).add(`${userId} ${giftId}`)
  },

  getGiftPackageList: (call) => {
    const { db, origin } = call
    const { userId } = call.requireUser()
    const giftId = getGiftId(call)
    if (!hasClaimed(db, userId, giftId)) rejectRequest('请先领取礼包')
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
