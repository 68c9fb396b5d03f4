import { audioPlayNext } from '@/apis/listening'
import { untold } from '@/apis/http'
import type { ItemId, PlayNext } from '@/apis/records/player'
import { picture } from '@/config'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { TEAM, TRAINING } from './kinds'
import { newItem, type Item } from './state'

/** What a page asks to be played. */
export interface Wanted {
  type: number
  id: ItemId
  order?: 'asc' | 'desc'
  resourceType?: ItemId
  resourceIdList?: string | ItemId[]
  /** The member may study it. */
  courseBeFree?: boolean
  scheduleId?: ItemId
  trainingId?: ItemId
}

/** A camp's lesson is asked for under its own camp where that is known, else under the one that was opened last. */
export const campOf = ({ trainingId }: Pick<Wanted, 'trainingId'>) =>
  Number(trainingId || storage.get('zarvicTrainingId'))

const ask = ({ type, id, order = 'desc', resourceType, resourceIdList, trainingId }: Wanted) =>
  audioPlayNext({
    type,
    id,
    order,
    resourceType,
    resourceIdList,
    activityId: (type === TRAINING ? campOf({ trainingId }) : storage.get('activityId')) || '',
  })

/** "None" comes as -1, as a text of it, or not at all. */
const neighbour = (id?: ItemId | null): ItemId => (!id || Number(id) === -1 ? -1 : id)

/** The item with its neighbours; nothing when it can't be had, which the member then knows. */
export async function fetchItem(wanted: Wanted): Promise<Item | undefined> {
  const { type, id, order = 'desc', resourceType = '', resourceIdList = [], scheduleId = '' } = wanted
  const trainingId = type === TRAINING ? campOf(wanted) : undefined
  let answer: PlayNext | null
  try {
    answer = await ask(wanted)
  } catch (error) {
    toast(untold(error))
    return undefined
  }
  if (!answer?.playInfo) return void toast('播放失败，请刷新重试')
  const { playInfo: found, lastOne, nextOne } = answer
  if (type === TEAM && found.canBuy === false) return void toast('专栏已过期')
  if (type === TEAM && found.canShelves === false) return void toast('专栏已下架')
  return newItem({
    id: found.id,
    type,
    order,
    resourceType,
    resourceIdList,
    scheduleId,
    trainingId,
    unid: `${id}_${resourceType}`,
    audioId: found.audioId || -1,
    src: found.audioAddress?.trim() ?? '',
    title: found.title ?? '',
    column: found.columnName ?? '',
    columnId: found.columnId || '',
    cover: picture(found.teacherImg),
    duration: found.duration ?? 0,
    prevId: neighbour(lastOne),
    nextId: neighbour(nextOne),
    courseBeFree: Boolean(wanted.courseBeFree || (type === TEAM && found.canBuy)),
    activityId: storage.get<ItemId>('activityId') || 0,
    studentId: storage.get<ItemId>('studentId') || 0,
  })
}

/** What stands before and after it in this order; nothing when that can't be had. */
export async function fetchNeighbours(
  item: Item,
  order: Item['order'],
): Promise<Pick<Item, 'order' | 'prevId' | 'nextId'> | undefined> {
  const answer = await ask({ ...item, order }).catch(() => null)
  return answer ? { order, prevId: neighbour(answer.lastOne), nextId: neighbour(answer.nextOne) } : undefined
}
