/**
 * The weekly news: the latest lessons of all kinds. Field names are the server's. The server calls an entry a "weekly
 * update".
 */

import type { CodeOf } from '@/utils/codes'
import type { ItemId, ServerTime } from './common'

/** The `type` of an entry: what kind of lesson it is. The player uses other numbers, see `ITEM_TYPE` in `player.ts`. */
export const WEEKLY_NEWS_TYPE = {
  PLATFORM_COURSE: 1,
  TEACHER_COURSE: 2,
  AUDIO: 3,
  VIDEO: 4,
  ARTICLE: 5,
  LECTURE: 7,
} as const

export interface WeeklyPage {
  weeklyUpdatesPojoList?: WeeklyNewsEntry[]
  count?: number
}

export interface WeeklyNewsEntry {
  /** Id of the lesson. Lessons of different types can have the same id. */
  id: number
  type: CodeOf<typeof WEEKLY_NEWS_TYPE>
  writerId?: number
  /** Above 0 if the entry has a recording. */
  audioId?: number
  title?: string
  showImg?: string
  createTime?: ServerTime
  /** Identifies the entry in the player. It consists of `id` and `type`, such as `12_3`. */
  unid?: string
}

/** A category of the weekly news. It is identified by `id` and `type` together. */
export interface WeeklyFilter {
  id?: ItemId
  type?: ItemId
  name: string
}
