/** What users have played since the mock server started. The app also reports an article as played when it is opened. */

import { defineTable, type Database } from '../../core/database'

interface PlaybackRecords {
  /** How often each item was played. `getItemKey` creates the keys. */
  playCounts: Map<string, number>
  /** The keys of the items that each user has played, by the user's id. */
  playedItems: Map<number, Set<string>>
}

const getPlaybackRecords = defineTable<PlaybackRecords>(() => ({
  playCounts: new Map(),
  playedItems: new Map(),
}))

/**
 * Identifies an item among those of all kinds, because ids are only unique within a kind, such as `course` or `audio`.
 */
const getItemKey = (kind: string, id: number | string) => `${kind} ${id}`

/** Records that an item was played. Guests have no `userId`, so their plays are only counted. */
export function recordPlay(db: Database, kind: string, id: number | string, userId?: number) {
  const { playCounts, playedItems } = getPlaybackRecords(db)
  const key = getItemKey(kind, id)
  playCounts.set(key, (playCounts.get(key) ?? 0) + 1)
  if (userId === undefined) return
  const itemsOfUser = playedItems.get(userId) ?? new Set()
  itemsOfUser.add(key)
  playedItems.set(userId, itemsOfUser)
}

/** Returns how often an item was played, without the plays that its seed data contains. */
export const getPlayCountSinceStart = (db: Database, kind: string, id: number | string) =>
  getPlaybackRecords(db).playCounts.get(getItemKey(kind, id)) ?? 0

export function hasPlayed(db: Database, kind: string, id: number | string, userId?: number): boolean {
  if (userId === undefined) return false
  const itemsOfUser = getPlaybackRecords(db).playedItems.get(userId)
  return itemsOfUser?.has(getItemKey(kind, id)) ?? false
}
