/** Asks the server for the items that the player needs, and for the ids of their neighbors in the list. */

import { getMessageToShow } from '@/apis/http'
import { audioPlayNext } from '@/apis/player'
import type { ItemId } from '@/apis/records/common'
import { ITEM_TYPE, type PlayerItem } from '@/apis/records/player'
import { getPictureUrl } from '@/config'
import { toast } from '@/platform/feedback'
import type { CodeOf } from '@/utils/codes'
import { currentActivityId, currentCampId, currentStudentId } from '../currentClass'
import { createItem, NO_AUDIO, NO_NEIGHBOR, type Item } from './state'

/**
 * The class or training camp in which the user studies an item. Their listening time counts there. The server calls one
 * run of a class an activity.
 */
type StudyContext = Pick<Item, 'activityId' | 'studentId' | 'trainingId'>

type OptionalFields = 'order' | 'resourceType' | 'resourceIdList' | 'courseBeFree' | 'scheduleId' | keyof StudyContext

/** What the player needs to know to get an item from the server. */
export interface ItemRequest extends Partial<Pick<Item, OptionalFields>> {
  type: CodeOf<typeof ITEM_TYPE>
  id: ItemId
}

export const PLAYBACK_FAILED_MESSAGE = '播放失败，请刷新重试'

/**
 * Fetches an item with the ids of its neighbors. If that fails, a toast tells the user why, and the result is
 * `undefined`. If `signal` aborts, the result is `undefined` too, but there is no toast.
 */
export async function fetchItem(request: ItemRequest, signal: AbortSignal): Promise<Item | undefined> {
  // Read before the request, since the user may leave the class while the item is loading.
  const studyContext = getStudyContext(request)
  let response: PlayerItem | null
  try {
    response = await requestItem(request, signal)
  } catch (error) {
    if (!signal.aborted) toast(getMessageToShow(error))
    return undefined
  }
  if (signal.aborted) return undefined

  if (!response?.playInfo) {
    toast(PLAYBACK_FAILED_MESSAGE)
    return undefined
  }
  const refusal = request.type === ITEM_TYPE.TEAM_COURSE ? getTeamCourseRefusal(response.playInfo) : undefined
  if (refusal) {
    toast(refusal)
    return undefined
  }
  return toItem(request, response, studyContext)
}

/** Limits the requests if a long part of the list has no recordings. */
const MAX_SKIPPED_ITEMS = 20

/** Fetches an item like `fetchItem`. If it has only a video, fetches the next one in the list that has a recording. */
export async function fetchItemWithRecording(request: ItemRequest, signal: AbortSignal): Promise<Item | undefined> {
  let item = await fetchItem(request, signal)
  for (let skipped = 0; skipped < MAX_SKIPPED_ITEMS; skipped++) {
    if (!item || item.src || item.nextId === NO_NEIGHBOR) break
    item = await fetchItem(createNeighborRequest(item, 'nextId'), signal)
  }
  return item
}

/**
 * Returns the class or camp to which the item belongs. If the page doesn't say, it is the one that the user opened
 * last.
 */
function getStudyContext(request: ItemRequest): StudyContext {
  const { type, activityId = currentActivityId.get(), studentId = currentStudentId.get(), trainingId } = request
  return {
    activityId: activityId || 0,
    studentId: studentId || 0,
    trainingId: type === ITEM_TYPE.CAMP_LESSON ? getCampId(trainingId) : undefined,
  }
}

/** Returns the id of a lesson's training camp. If the page didn't know it, it is the camp that the user opened last. */
export const getCampId = (trainingId?: ItemId) => Number(trainingId || currentCampId.get() || 0)

/** Why the user can't play a course of a team's column, or `undefined` if they can. */
function getTeamCourseRefusal({ canBuy: hasAccess, canShelves: isPublished }: PlayerItem['playInfo']) {
  if (hasAccess === false) return '专栏已过期'
  if (isPublished === false) return '专栏已下架'
  return undefined
}

function toItem(request: ItemRequest, response: PlayerItem, studyContext: StudyContext): Item {
  const { type, id, order, resourceType, resourceIdList, scheduleId, courseBeFree } = request
  const { playInfo } = response
  // Users with access to a team's column may study all of its courses.
  const hasAccessToTeamColumn = type === ITEM_TYPE.TEAM_COURSE && playInfo.canBuy === true
  return createItem({
    ...studyContext,
    type,
    order,
    resourceType,
    resourceIdList,
    scheduleId,
    id: playInfo.id,
    unid: `${id}_${resourceType ?? ''}`, // with the id from the list, from which that in the response may differ
    audioId: playInfo.audioId || NO_AUDIO,
    src: playInfo.audioAddress?.trim(), // an address that consists of spaces counts as none
    title: playInfo.title,
    column: playInfo.columnName,
    columnId: playInfo.columnId || '',
    cover: getPictureUrl(playInfo.teacherImg),
    duration: playInfo.duration,
    ...parseNeighborIds(response),
    courseBeFree: Boolean(courseBeFree) || hasAccessToTeamColumn,
  })
}

type Neighbors = Pick<Item, 'prevId' | 'nextId'>
export type NeighborKey = keyof Neighbors

/** Fetches the ids of the neighbors that the item has in this order. Returns `undefined` if the request fails. */
export async function fetchNeighbors(item: Item, order: Item['order']): Promise<Neighbors | undefined> {
  try {
    const response = await requestItem({ ...item, order })
    return response ? parseNeighborIds(response) : undefined
  } catch {
    return undefined
  }
}

/** Creates the request for the previous or next item. Only for an item that has this neighbor. */
export function createNeighborRequest(item: Item, neighborKey: NeighborKey): ItemRequest {
  const { type, order, resourceIdList, courseBeFree, scheduleId, activityId, studentId, trainingId } = item
  const sharedFields = { type, order, resourceIdList, courseBeFree, scheduleId, activityId, studentId, trainingId }
  const neighborId = item[neighborKey]
  if (type !== ITEM_TYPE.WEEKLY_NEWS) return { ...sharedFields, id: neighborId }
  // In the weekly news, this id also contains the resource type, such as `52_3`.
  const [id, resourceType] = String(neighborId).split('_')
  return { ...sharedFields, id, resourceType }
}

function requestItem(
  { type, id, order = 'desc', resourceType, resourceIdList, trainingId }: ItemRequest,
  signal?: AbortSignal,
) {
  // For a camp lesson, the server expects the id of the camp in place of the class.
  const activityId = type === ITEM_TYPE.CAMP_LESSON ? getCampId(trainingId) : currentActivityId.get()
  const fields = {
    type,
    id,
    order,
    resourceType,
    resourceIdList: resourceIdList?.length ? resourceIdList : undefined,
    activityId: activityId || '',
  }
  return audioPlayNext(fields, { signal })
}

function parseNeighborIds({ lastOne: previousId, nextOne: nextId }: PlayerItem): Neighbors {
  return { prevId: toNeighborId(previousId), nextId: toNeighborId(nextId) }
}

/** Reads the id of a neighbor. If there is none, the server sends -1, the text "-1", or nothing. */
function toNeighborId(id?: ItemId | null): ItemId {
  const isMissing = !id || Number(id) === NO_NEIGHBOR
  return isMissing ? NO_NEIGHBOR : id
}
