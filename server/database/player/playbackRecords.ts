import { defineTable, type Database } from '../../core/database'

/** What the app reports when users open or play something. */
interface PlaybackRecords {
  /** By item. */
  playCounts: Map<string, number>
  /** The items that each user has opened or played, by the user's id. */
  openedItems: Map<number, Set<string>>
  classStudy: ClassStudyRecord[]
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
  classStudy: [],
}))

/** Ids are only unique within a kind, such as `course` or `audio`. */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

export function recordPlay(db: Database, kind: string, id: number | string, userId?: number) {
  const { playCounts, openedItems } = getPlaybackRecords(db)
  const key = getItemKey(kind, id)
  playCounts.set(key, (playCounts.get(key) ?? 0) + 1)
  if (userId === undefined) return
  const ownItems = openedItems.get(userId) ?? new Set()
  openedItems.set(userId, ownItems.add(key))
}

/** Returns how often an item was played since the mock server has started. */
export const countReportedPlays = (db: Database, kind: string, id: number | string) =>
  getPlaybackRecords(db).playCounts.get(getItemKey(kind, id)) ?? 0

export const hasOpened = (db: Database, userId: number | undefined, kind: string, id: number | string) =>
  userId !== undefined && Boolean(getPlaybackRecords(db).openedItems.get(userId)?.has(getItemKey(kind, id)))
