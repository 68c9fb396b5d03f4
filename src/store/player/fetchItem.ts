import { getUnshownMessage } from '@/apis/http'
import { audioPlayNext } from '@/apis/player'
import type { ItemId } from '@/apis/records/common'
import { ITEM_TYPE, type PlayerItem } from '@/apis/records/player'
import { getPictureUrl } from '@/config'
import { toast } from '@/platform/feedback'
import { currentActivityId, currentCampId, currentStudentId } from '../currentClass'
import { createItem, NO_AUDIO, NO_NEIGHBOR, type Item } from './state'

type OptionalFields = 'order' | 'resourceType' | 'resourceIdList' | 'courseBeFree' | 'scheduleId' | 'trainingId'

/** What the player needs to know to get an item from the server. */
export interface ItemRequest extends Partial<Pick<Item, OptionalFields>> {
  /** One of `ITEM_TYPE`. */
  type: number
  id: ItemId
}

/** The class or training camp in which an item was chosen. */
type ClassIds = Pick<Item, 'activityId' | 'studentId' | 'trainingId'>

export const PLAYING_FAILED = '播放失败，请刷新重试'

/**
 * Fetches an item with the ids of its neighbors. If that fails, a toast tells the user why, and the result is
 * `undefined`.
 */
export async function fetchItem(request: ItemRequest): Promise<Item | undefined> {
  // Read before the request, since the user may leave the class while the item is loading.
  const classIds: ClassIds = {
    activityId: currentActivityId.get() || 0,
    studentId: currentStudentId.get() || 0,
    trainingId: request.type === ITEM_TYPE.CAMP_LESSON ? getTrainingId(request.trainingId) : undefined,
  }
  let response: PlayerItem | null
  try {
    response = await sendRequest(request)
  } catch (error) {
    toast(getUnshownMessage(error))
    return undefined
  }

  if (!response?.playInfo) {
    toast(PLAYING_FAILED)
    return undefined
  }
  const refusal = request.type === ITEM_TYPE.TEAM_COURSE ? getTeamCourseRefusal(response.playInfo) : undefined
  if (refusal) {
    toast(refusal)
    return undefined
  }
  return toItem(request, response, classIds)
}

/** Why the user can't play a course of a team's column, or `undefined` if they can. */
function getTeamCourseRefusal({ canBuy: hasAccess, canShelves: isPublished }: PlayerItem['playInfo']) {
  if (hasAccess === false) return '专栏已过期'
  if (isPublished === false) return '专栏已下架'
  return undefined
}

function toItem(request: ItemRequest, response: PlayerItem, classIds: ClassIds): Item {
  const { type, id, order = 'desc', resourceType = '', resourceIdList = [], scheduleId = '' } = request
  const { playInfo } = response
  const hasAccessToTeamColumn = type === ITEM_TYPE.TEAM_COURSE && playInfo.canBuy === true
  return createItem({
    ...classIds,
    id: playInfo.id,
    type,
    order,
    resourceType,
    resourceIdList,
    scheduleId,
    unid: `${id}_${resourceType}`,
    audioId: playInfo.audioId || NO_AUDIO,
    src: playInfo.audioAddress?.trim() ?? '',
    title: playInfo.title ?? '',
    column: playInfo.columnName ?? '',
    columnId: playInfo.columnId || '',
    cover: getPictureUrl(playInfo.teacherImg),
    duration: playInfo.duration ?? 0,
    ...parseNeighborIds(response),
    courseBeFree: Boolean(request.courseBeFree) || hasAccessToTeamColumn,
  })
}

type Neighbors = Pick<Item, 'prevId' | 'nextId'>
export type NeighborKey = keyof Neighbors

/** Fetches the ids of the neighbors that the item has in this order. Returns `undefined` if the request fails. */
export async function fetchNeighbors(item: Item, order: Item['order']): Promise<Neighbors | undefined> {
  try {
    const response = await sendRequest({ ...item, order })
    return response ? parseNeighborIds(response) : undefined
  } catch {
    return undefined
  }
}

/** Creates the request for the previous or next item. Only for an item that has this neighbor. */
export function createNeighborRequest(item: Item, neighborKey: NeighborKey): ItemRequest {
  const { type, order, resourceIdList, scheduleId, trainingId, courseBeFree } = item
  const neighborId = item[neighborKey]
  // In the weekly news, this id also contains the resource type, such as `52_3`.
  const [id, resourceType] = type === ITEM_TYPE.WEEKLY_NEWS ? String(neighborId).split('_') : [neighborId, undefined]
  return { type, id, order, resourceType, resourceIdList, scheduleId, trainingId, courseBeFree }
}

/** Returns the id of a lesson's training camp. If the page didn't know it, it is the camp that the user opened last. */
export const getTrainingId = (trainingId?: ItemId) => Number(trainingId || currentCampId.get())

function sendRequest({ type, id, order = 'desc', resourceType, resourceIdList, trainingId }: ItemRequest) {
  // For a camp lesson, the server expects the id of the camp in place of the class.
  const activityId = type === ITEM_TYPE.CAMP_LESSON ? getTrainingId(trainingId) : currentActivityId.get()
  return audioPlayNext({
    type,
    id,
    order,
    resourceType,
    resourceIdList: resourceIdList?.length ? resourceIdList : undefined,
    activityId: activityId || '',
  })
}

/** For "no neighbor" the server sends -1, the text "-1", or nothing. */
function parseNeighborIds({ lastOne: previousId, nextOne: nextId }: PlayerItem): Neighbors {
  const toId = (id?: ItemId | null): ItemId => (!id || Number(id) === NO_NEIGHBOR ? NO_NEIGHBOR : id)
  return { prevId: toId(previousId), nextId: toId(nextId) }
}
