import { defineTable } from '../../core/database'

/** An item as the player needs it. */
export interface Playable {
  id: number
  /** The recording's own id. */
  audioId: number
  title: string
  /** The recording's path on this server; empty when there is none. */
  path: string
  seconds: number
  cover: string
  columnId?: number
  columnName?: string
  /** Team columns: still valid, still offered. */
  canBuy?: boolean
  canShelves?: boolean
  /** Rows of the weekly news. */
  resourceType?: number
}

interface Listening {
  /** Plays in this world, by `course 2001`. */
  plays: Map<string, number>
  /** What members have opened or played, as `member course 2001`. */
  opened: Set<string>
  /** What members have studied: seconds and whether to the end, by `member course`. */
  studied: Map<string, { seconds: number; whole: boolean }>
  /** Study time in practical classes, as it was reported. */
  classes: Array<{ studentId: number; activityId: number; courseId: number; seconds: number; whole: boolean }>
}
export const listening = defineTable<Listening>(() => ({
  plays: new Map(),
  opened: new Set(),
  studied: new Map(),
  classes: [],
}))
