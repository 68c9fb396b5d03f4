/**
 * What the phone remembers of the user's progress in columns, which are series of lessons:
 * - the lesson of each column that was studied last.
 * - the position at which the user left a lesson. Each column keeps only the latest one.
 *
 * The server calls a lesson of a column a course.
 */

import type { ItemId } from '@/apis/records/common'
import { ITEM_TYPE } from '@/apis/records/player'
import { storage } from '@/platform/storage'
import type { Item } from './state'

// The app already has data under these keys on the phones of its users, so they must not be renamed.
const POSITIONS_KEY = 'audioPositionData'
const LAST_LESSONS_KEY = 'scrollPositionsData'

type SavedItem = Pick<Item, 'id' | 'type' | 'columnId'>

/** Returns where to resume, in seconds. Only the lessons of columns resume. All other items start at 0. */
export function getSavedPosition(item: SavedItem): number {
  if (item.type !== ITEM_TYPE.COURSE) return 0
  return readPositions()[getPositionKey(item)] ?? 0
}

/**
 * Saves how far a lesson was played. This replaces the position of the lesson that was played before in the same
 * column.
 */
export function savePosition(item: SavedItem, seconds: number) {
  if (item.type !== ITEM_TYPE.COURSE) return
  const positions = readPositions()
  if (item.columnId) {
    const keysOfColumn = Object.keys(positions).filter((key) => key.startsWith(getColumnKeyPrefix(item)))
    for (const key of keysOfColumn) delete positions[key]
  }
  positions[getPositionKey(item)] = seconds
  storage.set(POSITIONS_KEY, positions)
}

export function deleteSavedPosition(item: SavedItem) {
  if (item.type !== ITEM_TYPE.COURSE) return
  const positions = readPositions()
  const key = getPositionKey(item)
  if (positions[key] === undefined) return
  delete positions[key]
  storage.set(POSITIONS_KEY, positions)
}

const readPositions = () => storage.get<Record<string, number>>(POSITIONS_KEY) ?? {}

function getPositionKey(item: SavedItem): string {
  if (item.columnId) return getColumnKeyPrefix(item) + item.id
  // The "1" is not the item's type, which follows. It has to stay, since the keys on the users' phones contain it.
  return `type1${item.type}audio${item.id}`
}
const getColumnKeyPrefix = ({ type, columnId }: SavedItem) => `type${type}columnId${columnId}audio`

export const getLastStudiedLesson = (columnId: ItemId): number | undefined =>
  readLastLessons()[getLastLessonKey(columnId)]

export function saveLastStudiedLesson(columnId: ItemId, lessonId: ItemId) {
  if (!columnId || !lessonId) return
  storage.set(LAST_LESSONS_KEY, { ...readLastLessons(), [getLastLessonKey(columnId)]: Number(lessonId) })
}

const readLastLessons = () => storage.get<Record<string, number>>(LAST_LESSONS_KEY) ?? {}
const getLastLessonKey = (columnId: ItemId) => `scroll-position${columnId}`
