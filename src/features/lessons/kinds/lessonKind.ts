import type { Flag } from '@/apis/records/common'
import type { Redirect } from '@/composables/useRedirect'
import type { Params, Query } from '@/navigation'
import type { ShareSubject } from '@/services/share'
import type { StudyKind } from '@/services/studyTime'
import type { Lesson } from './lesson'

/** The server's record of a lesson. Each kind of lesson has other fields. */
export interface LessonRecord {
  /** Not set if the lesson is withdrawn. */
  shelves?: Flag
}

/** What a detail page knows about its lesson. */
export interface LessonContext<R> {
  id: string
  query: Query
  /** Missing until the lesson is loaded. */
  record?: R
}

/**
 * Everything in which the detail pages of courses, articles, videos and other lessons differ. `useLessonDetail` and
 * `LessonDetailPage` do the rest. Options that aren't set stand for the most common behavior.
 */
export interface LessonKind<R extends LessonRecord> {
  /** The path of the detail page. */
  path: string
  /** The query parameters that may contain the lesson's id. Links to other lessons of this kind use the first one. */
  idParams: string[]

  // Loading

  load(context: LessonContext<R>): Promise<R | null>
  toLesson(record: R): Lesson
  /** The lesson is loaded again whenever the user returns to the page. */
  reloadsOnReturn?: boolean
  /** Returns where to send users who may not see the lesson. Runs before the check whether the lesson is withdrawn. */
  getRedirect?(record: R): Redirect | undefined
  /** What the user reads about a withdrawn lesson, and for how long, before the home tab opens. */
  withdrawnNotice: { message: string; delayMs: number }
  /** Returns whether the home tab also opens after the server has rejected the request with this code. */
  leavesOnRejection?(code: number): boolean

  // Playing

  /** One of `ITEM_TYPE`, for the audio player. Without it, the page has no audio controls. */
  itemType?: number
  /** The audio controls have no button that leads to the list of lessons. */
  hidesListButton?: boolean
  /** The video stays at the top of the page while the text scrolls. */
  isVideoSticky?: boolean
  /**
   * Returns query parameters for the page of the previous or next lesson, besides the id. Without this function, the
   * page has no buttons that lead there.
   */
  getNeighborParams?(context: LessonContext<R>): Params

  // Messages that users have written about the lesson

  boardTitle: string
  /**
   * Set if the messages are posts of the learning circle. For other lessons, the page puts a `MessageBoard` into the slot
   * `board` of `LessonDetailPage`.
   */
  posts?: LessonPosts
  /** The page on which the user writes a message about the lesson. */
  writePage: {
    title: string
    type: string
    /** Returns further query parameters, besides the lesson's id and `type`. */
    getParams?(context: LessonContext<R>): Params
    /** The user has to be logged in, but needs no phone number. */
    isPhoneOptional?: boolean
  }
  /** The type with which the lesson is reported as studied, as soon as the user has scrolled down to the messages. */
  studyKind?: StudyKind
  /** The lesson is already reported when the user has reached the text below the video. */
  isStudiedAtText?: boolean

  // Favorites and sharing

  /** The server's name for this kind of lesson among the favorites. Without it, the lesson can't be a favorite. */
  favoriteType?: string
  /** Returns where a shared link leads, and for what the server counts the share. */
  getShareTarget(context: LessonContext<R>): Pick<ShareSubject, 'path' | 'resource' | 'training'>
  /** The number of the server's share settings. They supply the texts for lessons without `shareTexts`. */
  shareType?: number
}

export interface LessonPosts {
  /** One of `POST_LESSON_TYPE`. */
  lessonType: number
  /** The lesson belongs to the review of a practical class. The server keeps the posts about these lessons apart. */
  isClassReview?: boolean
}

export const COURSE_WITHDRAWN = { message: '该课程已下架', delayMs: 500 }

/** Returns the order of the list from which the user has opened the lesson. Its neighbors are in the same order. */
export const getListOrder = ({ order }: Query): 'asc' | 'desc' => (order === 'asc' ? 'asc' : 'desc')
