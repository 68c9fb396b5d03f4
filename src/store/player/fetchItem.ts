import { getUnshownMessage } from '@/apis/http'
import { audioPlayNext } from '@/apis/player'
import type { ItemId } from '@/apis/records/common'
import { ITEM_TYPE, type PlayerItem } from '@/apis/records/player'
import { getPictureUrl } from '@/config'
import { toast } from '@/platform/feedback'
import { currentActivityId, currentCampId, currentStudentId } from '../currentClass'
import { createItem, NO_NEIGHBOR, type Item } from './state'

/** What the player needs to know to get an item from the server. `Item` explains the fields that have no comment here. */
export interface ItemRequest {
  /** One of `ITEM_TYPE`. */
  type: number
  id: ItemId
  order?: 'asc' | 'desc'
  resourceType?: ItemId
  resourceIdList?: string | ItemId[]
  /** The user may study the whole course, because it is free or bought. */
  courseBeFree?: boolean
  scheduleId?: ItemId
  trainingId?: ItemId
}

/**
 * Fetches an item with the ids of its neighbors. If that fails, a toast tells the user
 * why, and the result is `undefined`.
 */
export async function fetchItem(request: ItemRequest): Promise<Item | undefined> {
  const { type, id, order = 'desc', resourceType = '', resourceIdList = [], scheduleId = '' } = request
  const trainingId = type === ITEM_TYPE.CAMP_LESSON ? getTrainingId(request) : undefined
  let response: PlayerItem | null
  try {
    response = await sendRequest(request)
  } catch (error) {
    toast(getUnshownMessage(error))
    return undefined
  }

  const reason = getReasonNotToPlay(type, response)
  if (!response || reason) {
    toast(reason)
    return undefined
  }
  const { playInfo } = response
  const hasAccessToTeamColumn = type === ITEM_TYPE.TEAM_COURSE && Boolean(playInfo.canBuy)
  return createItem({
    id: playInfo.id,
    type,
    order,
    resourceType,
    resourceIdList,
    scheduleId,
    trainingId,
    unid: `${id}_${resourceType}`,
    audioId: playInfo.audioId || -1,
    src: playInfo.audioAddress?.trim() ?? '',
    title: playInfo.title ?? '',
    column: playInfo.columnName ?? '',
    columnId: playInfo.columnId || '',
    cover: getPictureUrl(playInfo.teacherImg),
    duration: playInfo.duration ?? 0,
    ...parseNeighborIds(response),
    courseBeFree: Boolean(request.courseBeFree) || hasAccessToTeamColumn,
    activityId: currentActivityId.get() || 0,
    studentId: currentStudentId.get() || 0,
  })
}

type Neighbors = Pick<Item, 'prevId' | 'nextId'>

/** The neighbors that an item has if its list is sorted in this order; `undefined` if the request fails. */
export async function fetchNeighbors(item: Item, order: Item['order']): Promise<Neighbors | undefined> {
  try {
    const response = await sendRequest({ ...item, order })
    return response ? parseNeighborIds(response) : undefined
  } catch {
    return undefined
  }
}

/** The request for the item before or after this one in its list. */
export function createNeighborRequest(item: Item, side: keyof Neighbors): ItemRequest {
  const { type, order, resourceIdList, scheduleId, trainingId, courseBeFree } = item
  // In the weekly news, `prevId` and `nextId` also contain the resource type, such as `52_3`.
  const [id, resourceType] = type === ITEM_TYPE.WEEKLY_NEWS ? String(item[side]).split('_') : [item[side]]
  return {
    type,
    id,
    order,
    resourceType,
    resourceIdList: resourceIdList.length ? resourceIdList : undefined,
    scheduleId,
    trainingId,
    courseBeFree,
  }
}

/** The training camp of a camp lesson. If the page didn't know it, it is the camp that the user opened last. */
export const getTrainingId = ({ trainingId }: Pick<ItemRequest, 'trainingId'>) =>
  Number(trainingId || currentCampId.get())

function sendRequest({ type, id, order = 'desc', resourceType, resourceIdList, trainingId }: ItemRequest) {
  const activityId = type === ITEM_TYPE.CAMP_LESSON ? getTrainingId({ trainingId }) : currentActivityId.get()
  return audioPlayNext({ type, id, order, resourceType, resourceIdList, activityId: activityId || '' })
}

/** What the user is told if the item can't be played; empty if it can. */
function getReasonNotToPlay(type: number, response: PlayerItem | null): string {
  if (!response?.playInfo) return '播放失败，请刷新重试'
  if (type !== ITEM_TYPE.TEAM_COURSE) return ''
  const { canBuy: hasAccess, canShelves: isPublished } = response.playInfo
  if (hasAccess === false) return '专栏已过期'
  if (isPublished === false) return '专栏已下架'
  return ''
}

/** For "no neighbor" the server sends -1, the text "-1", or nothing. */
function parseNeighborIds({ lastOne, nextOne }: PlayerItem): Neighbors {
  const toId = (id?: ItemId | null): ItemId => (!id || Number(id) === NO_NEIGHBOR ? NO_NEIGHBOR : id)
  return { prevId: toId(lastOne), nextId: toId(nextOne) }
}
