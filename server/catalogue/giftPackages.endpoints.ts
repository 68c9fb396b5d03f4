/**
 * The endpoints for gift packages: free courses that users have to claim before they can study them. The names of the
 * endpoints also call a claim "receive" and "collect".
 */

import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { getStudyCount } from '../database/lessons/lessons'
import { FAMILY_CLASS_ID, GROWTH_CAMP_ID } from '../database/lessons/seeds/giftPackages'
import { definePlaylist } from '../database/player/playlists'
import { addPackageClaim, getPackageCourses, getUnlockedCourses, hasClaimedPackage } from './giftPackages'

/** The player plays the unlocked courses in the order of the list on the page. */
function definePackagePlaylist(itemType: number, giftId: number) {
  // The app requests packages in the order "desc", for which the server reverses every playlist. This cancels that out.
  definePlaylist(itemType, ({ db, user }) => getUnlockedCourses(db, user?.userId, giftId).reverse())
}
definePackagePlaylist(ITEM_TYPE.FAMILY_CLASS_COURSE, FAMILY_CLASS_ID)
definePackagePlaylist(ITEM_TYPE.GROWTH_CAMP_COURSE, GROWTH_CAMP_ID)

function requireGiftId({ fields }: Call): number {
  const giftId = Number(fields.giftId)
  if (giftId !== FAMILY_CLASS_ID && giftId !== GROWTH_CAMP_ID) rejectRequest('礼包不存在')
  return giftId
}

export default defineEndpoints({
  isReceive: (call) => hasClaimedPackage(call.db, call.user?.userId, requireGiftId(call)),

  collectGiftPackage: (call) => {
    const { userId, telephone } = call.requireUser()
    if (!telephone) rejectRequest('请先绑定手机号')
    const giftId = requireGiftId(call)
    if (hasClaimedPackage(call.db, userId, giftId)) rejectRequest('礼包不能重复领取')
    addPackageClaim(call.db, userId, giftId)
  },

  getGiftPackageList: (call) => {
    const { db, origin } = call
    const { userId } = call.requireUser()
    const giftId = requireGiftId(call)
    if (!hasClaimedPackage(db, userId, giftId)) rejectRequest('请先领取礼包')
    const unlockedCourses = getUnlockedCourses(db, userId, giftId)
    return {
      giftPackagePojoList: getPackageCourses(giftId).map((course) => ({
        courseId: course.id,
        courseTitle: course.title,
        audioId: course.audioId,
        courseReadCounts: getStudyCount(db, course),
        duration: formatDuration(course.audioSeconds),
        playAddr: course.audioPath ? origin + course.audioPath : '',
        unlock: unlockedCourses.includes(course),
      })),
    }
  },
})
