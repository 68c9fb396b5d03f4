/** The endpoints for gift packages: free courses that users have to claim before they can study them. */

import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { formatDuration } from '../core/time'
import { getStudyCount } from '../database/lessons/lessons'
import { FAMILY_CLASS_ID, GROWTH_CAMP_ID } from '../database/lessons/seeds/giftPackages'
import { definePlaylist } from '../database/player/playlists'
import { addPackageClaim, getPackageCourses, getUnlockedCourses, hasClaimedPackage } from './giftPackages'

/**
 * Defines the playlist of a package: the unlocked courses, in the order of the list on the page. For packages, the app
 * always requests the order "desc", for which the server reverses a playlist. So this playlist has to start with the
 * last course.
 */
function definePackagePlaylist(itemType: number, packageId: number) {
  definePlaylist(itemType, ({ db, user }) => getUnlockedCourses(db, user?.userId, packageId).toReversed())
}
definePackagePlaylist(ITEM_TYPE.FAMILY_CLASS_COURSE, FAMILY_CLASS_ID)
definePackagePlaylist(ITEM_TYPE.GROWTH_CAMP_COURSE, GROWTH_CAMP_ID)

function requirePackageId({ fields }: Call): number {
  const packageId = Number(fields.giftId)
  if (packageId !== FAMILY_CLASS_ID && packageId !== GROWTH_CAMP_ID) throwRejection('礼包不存在')
  return packageId
}

export default defineEndpoints({
  /** Whether the user has claimed the package. */
  isReceive: (call) => hasClaimedPackage(call.db, call.user?.userId, requirePackageId(call)),

  /** Claims the package. */
  collectGiftPackage: (call) => {
    const { userId, telephone } = call.requireUser()
    if (!telephone) throwRejection('请先绑定手机号')
    const packageId = requirePackageId(call)
    if (hasClaimedPackage(call.db, userId, packageId)) throwRejection('礼包不能重复领取')
    addPackageClaim(call.db, userId, packageId)
  },

  /** The courses in the package. */
  getGiftPackageList: (call) => {
    const { db, origin } = call
    const { userId } = call.requireUser()
    const packageId = requirePackageId(call)
    if (!hasClaimedPackage(db, userId, packageId)) throwRejection('请先领取礼包')
    const unlockedCourses = getUnlockedCourses(db, userId, packageId)
    return {
      giftPackagePojoList: getPackageCourses(packageId).map((course) => ({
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
