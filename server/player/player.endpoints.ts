/**
 * The mock server's endpoints for the audio player, which asks for one item at a time, and reports what users have
 * played. `server/reports` has the other reports.
 */

import type { ItemId } from '../../src/apis/records/common'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, throwRejection, type Call } from '../core/endpoints'
import { getClassStudyRecords } from '../database/player/classStudyRecords'
import { recordPlay } from '../database/player/playbackRecords'
import { getPlaylist, type PlayableItem } from '../database/player/playlists'

/** The values of `type` that `addPlayCounts` accepts. */
const COUNTED_TYPES = ['course', 'article', 'audio', 'publicLecture', 'team', 'video']

export default defineEndpoints({
  /** Returns an item, and the ids of the items before and after it. */
  audioPlayNext: (call) => {
    const { fields, origin } = call
    const isNews = Number(fields.type) === ITEM_TYPE.WEEKLY_NEWS
    const items = getItemsInPlayingOrder(call)
    const index = items.findIndex(({ id, resourceType }) => {
      // Among the news, ids are only unique within a resource type.
      const hasRequestedType = !isNews || resourceType === Number(fields.resourceType)
      return hasRequestedType && id === Number(fields.id)
    })
    if (index < 0) return throwRejection('这节内容已经下架了')
    const item = items[index]
    const toNeighborId = isNews ? toNewsNeighborId : toItemNeighborId
    return {
      playInfo: {
        id: item.id,
        audioId: item.audioId,
        title: item.title,
        audioAddress: item.audioPath && origin + item.audioPath,
        duration: item.audioSeconds,
        teacherImg: item.cover,
        columnId: item.columnId ?? '',
        columnName: item.columnName ?? '',
        // The app only reads these two for the courses of a team's column.
        canBuy: item.hasColumnAccess ?? true,
        canShelves: item.isColumnPublished ?? true,
      },
      lastOne: toNeighborId(items[index - 1]), // despite its name, the one before
      nextOne: toNeighborId(items[index + 1]),
    }
  },

  /** Counts a play. `pkId` is the id of the item or of its recording. */
  addPlayCounts: ({ db, user, fields: { pkId, type } }) => {
    const isValidId = Number(pkId) > 0
    if (!isValidId || !COUNTED_TYPES.includes(type)) return throwRejection('内容不存在')
    recordPlay(db, type, pkId, user?.userId)
  },

  /** The app reports how long a user has studied a course. The mock server only checks the report. */
  completeCourse: ({ fields }) => {
    if (!Number(fields.courseId) || !Number(fields.columnId)) return throwRejection('课程不存在')
  },

  /** The app reports how long a student has studied a lesson of a class. */
  saveStudyTime: ({ db, fields }) => {
    const { studentId, activiteId, courseId, studyTime, fullStudy } = fields
    if (!Number(studentId) || !Number(courseId)) return throwRejection('学员信息有误')
    getClassStudyRecords(db).push({
      studentId: Number(studentId),
      activityId: Number(activiteId),
      courseId: Number(courseId),
      seconds: Number(studyTime) || 0,
      isCompleted: fullStudy === '1',
    })
  },
})

/**
 * Returns the items in the order in which the player plays them. If the app sends the ids of its own list, this is the
 * order of that list. By default, the newest item comes first, but the app can request the opposite order.
 */
function getItemsInPlayingOrder(call: Call): PlayableItem[] {
  const { fields } = call
  const items = getPlaylist(Number(fields.type), call) // from old to new
  // The app sends its list as text, such as `[2001,2002]`.
  const sentIds = fields.resourceIdList?.match(/\d+/g)?.map(Number) ?? []
  if (sentIds.length > 0) {
    const sentItems = sentIds.map((sentId) => items.find(({ id }) => id === sentId))
    return sentItems.filter((item) => item !== undefined)
  }
  return fields.order === 'asc' ? items : items.toReversed()
}

/** What the player expects if there is no item before or after the current one. */
const NO_NEIGHBOR = -1

const toItemNeighborId = (item?: PlayableItem): ItemId => item?.id ?? NO_NEIGHBOR

/** Returns the id of a neighbor among the news: a text that also contains the resource type. */
const toNewsNeighborId = (item?: PlayableItem): ItemId =>
  item ? `${item.id}_${item.resourceType}` : String(NO_NEIGHBOR)
