import type { PlayableItem } from '../player/playlists'
import type { Expert } from './experts'

export type LessonKind = 'course' | 'article' | 'publicLecture' | 'video' | 'audio'

/** A recording in `server/media`. */
export interface Recording {
  path: string
  seconds: number
}

/**
 * Something that users study: a text, often with an audio recording, a video, or both.
 */
export interface Lesson extends PlayableItem {
  kind: LessonKind
  expert: Expert
  categoryId: number
  /** In the notation that `toHtml` converts. */
  text: string
  video?: Recording
  publishedAt: number
  /**
   * How many users had studied the lesson before the mock server started. `getStudyCount` returns the current number.
   */
  initialStudyCount: number
  /** Whether all users can study the lesson. Other lessons have to be bought, and only a sample of them is free. */
  isFree: boolean
  /** In cents. 0 for free lessons, and for the lessons of a team column, which are only sold together. */
  price: number
  /** False if the lesson was withdrawn, or isn't finished yet. */
  isPublished: boolean
  /** Only for lectures: who has organized the lecture. */
  organizer?: string
  /** The gift package to which a course belongs. Such courses belong to no column. */
  giftId?: number
}
