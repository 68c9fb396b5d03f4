/**
 * What the audio player gets from the server. Field names are the server's. There, and in this file, a "course" is a
 * single lesson of a column, with one recording.
 */

import type { ItemId } from './common'

/**
 * The kinds of items that the audio player can play, with the server's codes. The code also says in which list the user
 * has found the item, so the same recording can appear with several codes.
 */
export const ITEM_TYPE = {
  COURSE: 1,
  ARTICLE: 2,
  AUDIO: 3,
  PUBLIC_LECTURE: 4,

  // Items that the user has opened from their favorites
  FAVORITE_COURSE: 5,
  FAVORITE_ARTICLE: 6,
  FAVORITE_AUDIO: 7,
  FAVORITE_LECTURE: 8,

  // Courses of the two free packages
  FAMILY_CLASS_COURSE: 9,
  GROWTH_CAMP_COURSE: 10,

  // Other items

  /** A lesson of the class programme, or of a practical class as its teachers see it. */
  CLASS_LESSON: 11,
  /** An audio course that belongs to a learning day of a practical class. */
  SCHEDULED_COURSE: 12,
  /** A contestant's story in the storytelling contest. */
  CONTEST_STORY: 13,
  /** A lesson of a training camp. */
  CAMP_LESSON: 14,
  /** A course of a team column. */
  TEAM_COURSE: 16,
  /** An audio course that the students of a practical class may choose. */
  ELECTIVE_COURSE: 17,
  /** An audio lesson in a list in a chat lesson. */
  LISTED_AUDIO: 18,
  /** A course in a list in a chat lesson. */
  LISTED_COURSE: 19,
  /**
   * The server uses the same code for two kinds of items: a teacher's introduction to a column, and a course in the
   * monthly ranking. An introduction has no id of its own, so its `id` is the same as its `audioId`.
   */
  INTRODUCTION_OR_RANKED_COURSE: 20,
  RANKED_AUDIO: 21,
  /** A lesson on the review page of a past practical class. */
  CLASS_REVIEW_LESSON: 22,
  /** An entry of the weekly news. `WEEKLY_NEWS_TYPE` in `weeklyNews.ts` says what kind of lesson it is. */
  WEEKLY_NEWS: 29,
  /** An article on the review page of a past practical class. */
  CLASS_REVIEW_ARTICLE: 30,
} as const

/** The column, the teacher and the training camp to which an item belongs, as far as they are known. */
export interface ItemParents {
  columnId?: ItemId
  /** The teacher who speaks in the course, or 1 if the column is the platform's own. */
  writerId?: ItemId
  trainingId?: ItemId
}

/** The fields of a lesson that its audio bar needs. The audio bar plays the recording on the lesson's page. */
export interface AudioBarFields extends ItemParents {
  /** The URL of the recording. If it is missing, the page has no audio bar. */
  resourceAddress?: string
  /** The duration, such as `00:03:25`. If it is missing, `audioDuration` contains the duration in seconds. */
  resourceDuration?: string
  audioDuration?: number
  courseId?: ItemId
  courseBeFree?: boolean
}

interface PlayInfo {
  id: number
  audioId?: number
  audioAddress?: string
  title?: string
  columnName?: string
  columnId?: ItemId
  teacherImg?: string
  /** In seconds. */
  duration?: number
  /** Despite its name, whether the user has access to the column. Only for team columns. */
  canBuy?: boolean
  /** Whether the column is on sale. If it isn't, nobody can play its courses. Only for team columns. */
  canShelves?: boolean
}

/** An item for the player, with the ids of the items before and after it in its list. */
export interface PlayerItem {
  playInfo: PlayInfo
  /** Despite its name, the id of the previous item. Missing or -1 if there is none. */
  lastOne?: ItemId
  /** The id of the next item. Missing or -1 if there is none. */
  nextOne?: ItemId
}
