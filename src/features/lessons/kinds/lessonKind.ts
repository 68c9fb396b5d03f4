import type { Flag } from '@/apis/records/common'
import type { Redirect } from '@/composables/useRedirect'
import type { Params, Query } from '@/navigation'
import type { ShareSubject } from '@/services/share'
import type { StudyKind } from '@/services/studyTime'
import type { Lesson } from './lesson'

/** What the server sends for a lesson. */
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

/** Everything in which the detail pages of the different kinds of lessons differ. */
export interface LessonKind<R extends LessonRecord> {
  /** The path of the detail page. */
  path: string
  /** The query parameters that may hold the lesson's id. Links to other lessons of this kind use the first. */
  idParams: string[]

  load(context: LessonContext<R>): Promise<R | null>
  toLesson(record: R): Lesson
  /** The lesson is loaded again whenever the user returns to the page. */
  reloadsOnReturn?: boolean
  /** Returns where to send users who may not see the lesson. Runs before the check whether it is withdrawn. */
  getRedirect?(record: R): Redirect | undefined
  /** What the user reads about a withdrawn lesson, and for how long, before the home tab opens. */
  withdrawn: { message: string; delayMs: number }
  /** Whether the home tab also opens after the server has rejected the request with this code. */
  leavesOnRejection?(code: number): boolean

  /** The lesson's type in the player, one of `ITEM_TYPE`. Without it, the page has no audio controls. */
  playType?: number
  /** The audio controls have no button that leads to the list of lessons. */
  hidesListButton?: boolean
  /** The video stays at the top of the page while the text scrolls. */
  isVideoSticky?: boolean
  /**
   * Query parameters for the page of the previous or next lesson, besides the id. Without this function, the page has
   * no buttons that lead there.
   */
  getNeighbourParams?(context: LessonContext<R>): Params

  /** The title above the messages that users have written about the lesson. */
  boardTitle: string
  /**
   * How the server finds the messages if they are posts of the learning circle. Other lessons put a `MessageFeed` into
   * the slot `board` of `DetailPage`.
   */
  posts?: {
    type: number
    resourceType: number
    /** The page that opens for a post doesn't show which lesson the post belongs to. */
    hideSource?: boolean
  }
  /** When the user has scrolled down to the messages, the lesson is reported as studied. The report has this type. */
  studyKind?: StudyKind
  /** The lesson counts as studied as soon as the user has reached the text below the video. */
  isStudiedAtText?: boolean
  /** The page where the user writes a message about the lesson. */
  writePage: {
    title: string
    type: string
    /** Further query parameters, besides the lesson's id and `type`. */
    getParams?(context: LessonContext<R>): Params
    /** The user has to be logged in, but needs no phone number. */
    isPhoneOptional?: boolean
  }
  /** What the server calls the lesson among the favourites. Without it, the lesson can't be a favourite. */
  favouriteType?: string

  /** Where a shared link leads, and for what the server counts the share. */
  getShareTarget(context: LessonContext<R>): Pick<ShareSubject, 'path' | 'resource' | 'training'>
  /** Number of the server's share settings. They supply the texts of lessons without `shareTexts`. */
  shareType?: number
}

export const COURSE_WITHDRAWN = { message: '该课程已下架', delayMs: 500 }

/** The order of the list from which the user opened the lesson. The previous and the next lesson follow it. */
export const getListOrder = ({ order }: Query): 'asc' | 'desc' => (order === 'asc' ? 'asc' : 'desc')
