import type { POST_LESSON_TYPE } from '@/apis/records/circle'
import type { Flag } from '@/apis/records/common'
import type { ITEM_TYPE } from '@/apis/records/player'
import type { Redirect } from '@/composables/useRedirect'
import type { Params, Query } from '@/navigation'
import type { ShareSubject } from '@/services/share'
import type { StudyKind } from '@/services/studyTime'
import type { CodeOf } from '@/utils/codes'
import type { Lesson } from './lesson'

/** The server's record of a lesson. Each kind of lesson adds fields of its own. */
export interface LessonRecord {
  /** False, 0 or missing if the lesson is withdrawn. */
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
 * Configures the detail page for one kind of lesson, such as courses or videos. `useLessonDetail` and
 * `LessonDetailPage` contain what all kinds have in common.
 */
export interface LessonKind<R extends LessonRecord> {
  /** The path of the detail page. */
  path: string
  /** The query parameters that may contain the lesson's id. Links to other lessons of this kind use the first one. */
  idParams: string[]

  // Loading

  load(context: LessonContext<R>): Promise<R | null>
  toLesson(record: R): Lesson
  /** If true, the lesson is loaded again whenever the user returns to the page. */
  reloadsOnReturn?: boolean
  /** Returns where to send users who may not see the lesson. Runs before the check whether the lesson is withdrawn. */
  getRedirect?(record: R): Redirect | undefined
  /** If the lesson is withdrawn, the user sees this message before the home tab opens. */
  withdrawnNotice: { message: string; delayMs: number }
  /**
   * Returns whether the home tab opens if the server rejects the request for the lesson with this code. By default, the
   * page stays open.
   */
  opensHomeOnRejection?(code: number): boolean

  // Playing

  /** The type of the lesson in the audio player. Without it, the page has no audio controls. */
  itemType?: CodeOf<typeof ITEM_TYPE>
  /** If true, the audio controls have no button that leads to the list of lessons. */
  hidesListButton?: boolean
  /** If true, the video stays at the top of the page while the text scrolls. */
  isVideoSticky?: boolean
  /** Whether the page has buttons that lead to the previous and the next lesson. */
  hasNeighbors?: boolean
  /** Returns query parameters for the page of the previous or next lesson, besides the id. */
  getNeighborParams?(context: LessonContext<R>): Params

  // Messages that users have written about the lesson

  boardTitle: string
  /**
   * Set if the messages are posts of the learning circle. For other lessons, the page puts a `MessageBoard` into the
   * slot `board` of `LessonDetailPage`.
   */
  posts?: LessonPosts
  /** The page on which the user writes a message about the lesson. */
  writePage: {
    title: string
    type: string
    /** Returns further query parameters, besides the lesson's id and `type`. */
    getParams?(context: LessonContext<R>): Params
    /** If true, the user has to be logged in, but needs no phone number. */
    isPhoneOptional?: boolean
  }

  // Reporting that the user has studied the lesson

  /** The lesson's type in the report. Without it, nothing is reported. */
  studyReportType?: StudyKind
  /** If true, the report is sent when the user reaches the text below the video, instead of the messages at the end. */
  reportsStudyAtText?: boolean

  // Favorites and sharing

  /** The server's name for this kind of lesson among the favorites. Without it, the lesson can't be a favorite. */
  favoriteType?: string
  /**
   * Returns where a shared link leads (`path`), and whose shares the server counts: those of the lesson (`resource`) or
   * of its camp (`training`).
   */
  getShareTarget(context: LessonContext<R>): Pick<ShareSubject, 'path' | 'resource' | 'training'>
  /** The number of the server's share settings, which are used for lessons without `sharePreview`. */
  shareType?: number
}

export interface LessonPosts {
  lessonType: CodeOf<typeof POST_LESSON_TYPE>
  /**
   * Whether the lesson belongs to the review of a practical class. The server keeps the posts about these lessons
   * apart.
   */
  isClassReview?: boolean
}

export const LESSON_WITHDRAWN_NOTICE = { message: '该课程已下架', delayMs: 500 }

/**
 * Returns the order of the list that the user came from, so that "previous" and "next" follow it. By default, the
 * newest lesson comes first.
 */
export const getListOrder = ({ order }: Query): 'asc' | 'desc' => (order === 'asc' ? 'asc' : 'desc')
