import type { ItemId } from '../../src/apis/records/common'
import { ITEM_TYPE } from '../../src/apis/records/player'
import { defineEndpoints, rejectRequest, type Call } from '../core/endpoints'
import { getPlaybackRecords, recordPlay } from '../database/player/playbackRecords'
import { getPlaylist, type PlayableItem } from '../database/player/playlists'

/** The audio player, which asks for one item at a time, and reports what users have played. */

const PLAYABLE_KINDS = ['course', 'article', 'audio', 'publicLecture', 'team', 'video']

export default defineEndpoints({
  /** Returns an item, and the ids of the items before and after it. */
  audioPlayNext: (call) => {
    const { fields, origin } = call
    const isNews = Number(fields.type) === ITEM_TYPE.WEEKLY_NEWS
    const items = getItemsInPlayingOrder(call)
    const index = items.findIndex(({ id, resourceType }) => {
      const isSameKind = !isNews || resourceType === Number(fields.resourceType)
      return id === Number(fields.id) && isSameKind
    })
    if (index < 0) rejectRequest('这节内容已经下架了')
    const item = items[index]
    const getNeighborId = isNews ? getNewsId : getItemId
    return {
      playInfo: {
        id: item.id,
        audioId: item.audioId,
        title: item.title,
        audioAddress: item.path && origin + item.path,
        duration: item.seconds,
        teacherImg: item.cover,
        columnId: item.columnId ?? '',
        columnName: item.columnName ?? '',
        canBuy: item.canBuy ?? true,
        canShelves: item.canShelves ?? true,
      },
      lastOne: getNeighborId(items[index - 1]),
      nextOne: getNeighborId(items[index + 1]),
    }
  },

  addPlayCounts: ({ db, user, fields: { pkId, type } }) => {
    if (!(Number(pkId) > 0) || !PLAYABLE_KINDS.includes(type)) rejectRequest('内容不存在')
    recordPlay(db, type, pkId, user?.userId)
  },

  /** The app reports how long a user has studied a course. The mock server shows this nowhere. */
  completeCourse: ({ fields }) => {
    if (!Number(fields.courseId) || !Number(fields.columnId)) rejectRequest('课程不存在')
  },

  /** The app reports how long a student has studied a lesson of a class. */
  saveStudyTime: ({ db, fields }) => {
    const { studentId, activiteId, courseId, studyTime, fullStudy } = fields
    if (!Number(studentId) || !Number(courseId)) rejectRequest('学员信息有误')
    getPlaybackRecords(db).classStudy.push({
      studentId: Number(studentId),
      activityId: Number(activiteId),
      courseId: Number(courseId),
      seconds: Number(studyTime) || 0,
      isCompleted: fullStudy === '1',
    })
  },
})

/**
 * If the app sends the ids of its own list, these items are played in the order of that list. Otherwise the newest item
 * comes first, unless the app requests the opposite order.
 */
function getItemsInPlayingOrder({ db, fields, user }: Call): PlayableItem[] {
  const items = getPlaylist(Number(fields.type), { db, fields, user, userId: user?.userId })
  const sentIds = fields.resourceIdList?.match(/\d+/g)?.map(Number) ?? []
  if (sentIds.length > 0) {
    const sentItems = sentIds.map((sentId) => items.find(({ id }) => id === sentId))
    return sentItems.filter((item) => item !== undefined)
  }
  return fields.order === 'asc' ? items : items.toReversed()
}

/** The player expects -1 if there is no item before or after the current one. */
const getItemId = (item?: PlayableItem): ItemId => item?.id ?? -1

/** Among the news, ids are only unique within a kind. */
const getNewsId = (item?: PlayableItem): ItemId => (item ? `${item.id}_${item.resourceType}` : '-1')
