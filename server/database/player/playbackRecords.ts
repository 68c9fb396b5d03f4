import { defineTable, type Database } from '../../core/database'

/** What the app reports when users play something or open an article. */
interface PlaybackRecords {
  /** How often each item was played or opened. `getItemKey` creates the keys. */
  playCounts: Map<string, number>
  /** The keys of the items that each user has played or opened, by the user's id. */
  openedItems: Map<number, Set<string>>
  /** Added by the endpoint `saveStudyTime`. */
  classStudyRecords: ClassStudyRecord[]
}

/** The time that a student has spent on a lesson of a class. */
interface ClassStudyRecord {
  studentId: number
  activityId: number
  courseId: number
  seconds: number
  /** The student has played the lesson to its end. */
  isCompleted: boolean
}

export const getPlaybackRecords = defineTable<PlaybackRecords>(() => ({
  playCounts: new Map(),
  openedItems: new Map(),
  classStudyRecords: [],
}))

/** Ids are only unique within a kind, such as `course` or `audio`. */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

export function recordPlay(db: Database, kind: string, id: number | string, userId?: number) {
  const { playCounts, openedItems } = getPlaybackRecords(db)
  const key = getItemKey(kind, id)
  playCounts.set(key, (playCounts.get(key) ?? 0) + 1)
  if (userId === undefined) return
  const itemsOfUser = openedItems.get(userId) ?? new Set()
  itemsOfUser.add(key)
  openedItems.set(userId, itemsOfUser)
}

/** Returns how often an item was played since the mock server started. */
export const getReportedPlayCount = (db: Database, kind: string, id: number | string) =>
  getPlaybackRecords(db).playCounts.get(getItemKey(kind, id)) ?? 0

export function hasOpened(db: Database, kind: string, id: number | string, userId?: number): boolean {
  if (userId === undefined) return false
  const itemsOfUser = getPlaybackRecords(db).openedItems.get(userId)
  return itemsOfUser?.has(getItemKey(kind, id)) ?? false
}
