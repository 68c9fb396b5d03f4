import type { ItemId } from './common'

/** What the audio player gets from the server. Field names are the server's. */

/**
 * The server's numbers for the items that the audio player can play. The same recording has several numbers, because the number
 * also says from which list the user chose it.
 */
export const ITEM_TYPE = {
  /** A lesson of a column. */
  COURSE: 1,
  ARTICLE: 2,
  AUDIO: 3,
  PUBLIC_LECTURE: 4,
  // Courses, articles, audios and lectures that the user has opened from their favorites
  FAVORITE_COURSE: 5,
  FAVORITE_ARTICLE: 6,
  FAVORITE_AUDIO: 7,
  FAVORITE_LECTURE: 8,
  // Courses of the two free packages
  FAMILY_CLASS_COURSE: 9,
  GROWTH_CAMP_COURSE: 10,
  /** A lesson of the branded programme, or of a practical class as its teachers see it. */
  CLASS_LESSON: 11,
  /** An audio course that belongs to a learning day of a practical class. */
  SCHEDULED_COURSE: 12,
  /** A contestant's story in a lecture training. */
  LECTURE_STORY: 13,
  /** A lesson of a training camp. */
  CAMP_LESSON: 14,
  TEAM_COURSE: 16,
  /** An audio course that the students of a practical class may choose. */
  ELECTIVE_COURSE: 17,
  // From a list in a message of interactive learning
  LISTED_AUDIO: 18,
  LISTED_COURSE: 19,
  /**
   * A teacher's introduction of a column, or a course in the monthly ranking. An introduction has no id of its own: the
   * app uses the id of its recording.
   */
  INTRODUCTION_OR_RANKED_COURSE: 20,
  RANKED_AUDIO: 21,
  /** The review of an earlier practical class. */
  CLASS_REVIEW: 22,
  /** An entry of the weekly news. It can hold any content, which its resource type names. */
  WEEKLY_NEWS: 29,
  /** An article in the review of a practical class. */
  EXCELLENT_ARTICLE: 30,
} as const

/** To which column, teacher or training camp an item belongs, as far as its detail page knows. */
export interface ItemParents {
  columnId?: ItemId
  /** The teacher who speaks in the course, or 1 if the column is the platform's own. */
  writerId?: ItemId
  trainingId?: ItemId
}

/** The recording of a detail page. */
export interface AudioBarFields extends ItemParents {
  /** If the address is missing, the page shows no audio controls. */
  resourceAddress?: string
  /** Such as `00:03:25`. If it is missing, `audioDuration` has the duration in seconds. */
  resourceDuration?: string
  audioDuration?: number
  courseId?: ItemId
  courseBeFree?: boolean
}

/** An item for the player, with the ids of the items before and after it in its list. */
export interface PlayerItem {
  playInfo: {
    id: number
    audioId?: number
    audioAddress?: string
    title?: string
    columnName?: string
    columnId?: ItemId
    teacherImg?: string
    /** In seconds. */
    duration?: number
    /** Only for team columns. Despite its name: whether the user has access to the column now. */
    canBuy?: boolean
    /** Only for team columns: whether the column is still on sale. Otherwise nobody can play its courses. */
    canShelves?: boolean
  }
  /** The id of the item before this one. Missing or -1 if this is the first. */
  lastOne?: ItemId
  /** The id of the item after this one. Missing or -1 if this is the last. */
  nextOne?: ItemId
}
