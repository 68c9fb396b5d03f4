import type { ItemId } from '@/apis/records/common'
import { ITEM_TYPE } from '@/apis/records/player'
import { storage } from '@/platform/storage'
import type { Item } from './state'

/**
 * What the phone remembers of the user's progress:
 * - the position at which a course was left. Each column keeps it only for the course that was played last.
 * - the lesson of each column that was studied last.
 */

const POSITIONS_KEY = 'audioPositionData'
const LAST_LESSONS_KEY = 'scrollPositionsData'

type CourseKey = Pick<Item, 'id' | 'type' | 'columnId'>

/** Seconds from the start. Only courses go on where they were left. */
export function getSavedPosition(item: CourseKey): number {
  if (item.type !== ITEM_TYPE.COURSE) return 0
  return readPositions()[getPositionKey(item)] ?? 0
}

export function savePosition(item: CourseKey, seconds: number) {
  if (item.type !== ITEM_TYPE.COURSE) return
  const isOfSameColumn = (key: string) => Boolean(item.columnId) && key.startsWith(getColumnKeyPrefix(item))
  const others = Object.entries(readPositions()).filter(([key]) => !isOfSameColumn(key))
  storage.set(POSITIONS_KEY, { ...Object.fromEntries(others), [getPositionKey(item)]: seconds })
}

export function deleteSavedPosition(item: CourseKey) {
  const { [getPositionKey(item)]: deleted, ...others } = readPositions()
  if (deleted !== undefined) storage.set(POSITIONS_KEY, others)
}

const readPositions = () => storage.get<Record<string, number>>(POSITIONS_KEY) ?? {}
const getColumnKeyPrefix = ({ type, columnId }: CourseKey) => `type${type}columnId${columnId}audio`
const getPositionKey = (item: CourseKey) =>
  item.columnId ? getColumnKeyPrefix(item) + item.id : `type1${item.type}audio${item.id}`

export const getLastStudiedLesson = (columnId: ItemId): number | undefined =>
  readLastLessons()[getLastLessonKey(columnId)]

export function saveLastStudiedLesson(columnId: ItemId, courseId: ItemId) {
  if (!columnId || !courseId) return
  storage.set(LAST_LESSONS_KEY, { ...readLastLessons(), [getLastLessonKey(columnId)]: Number(courseId) })
}

const readLastLessons = () => storage.get<Record<string, number>>(LAST_LESSONS_KEY) ?? {}
const getLastLessonKey = (columnId: ItemId) => `scroll-position${columnId}`
