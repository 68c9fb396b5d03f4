/**
 * Training camps: stages of lessons, which the user unlocks one after another. Field names are the server's. The server
 * calls a camp a "training" and its lessons "courses". Training events with tickets are in `training.ts`.
 */

import type { CodeOf } from '@/utils/codes'
import type { Flag, ServerTime } from './common'
import type { BaseLessonRecord } from './lessons'

/** A camp in the list of camps. */
export interface CampSummary {
  trainingId: number
  /** 0 if the camp is closed. */
  enable?: number
  coverImgUrl?: string
  trainingTitle?: string
}

export interface CampIntro {
  introduction?: string
  mainImgUrl?: string
}

/** The error codes of requests about a camp. After a `…_CHANGED`, the app has to load the list of lessons again. */
export const CAMP_ERROR = { CLOSED: 10001, LESSON_CHANGED: 10002, STAGE_CHANGED: 10003 } as const

export interface CampLessonList {
  title?: string
  mainImgUrl?: string
  /** The number of lessons in the camp. */
  total?: number
  /** The points that the user has earned in the camp. */
  integral?: number
  shareDescribe?: string
  shareImgUrl?: string
  stageBeanList?: CampStage[]
}

export interface CampStage {
  stageId: number
  stageName?: string
  /** The number of lessons in the stage. */
  stageTotal?: number
  courseBeanList?: CampLessonRow[]
}

/** A lesson in the list of lessons. */
export interface CampLessonRow {
  courseId: number
  title?: string
  videoExist?: Flag
  readCount?: number
  /** Whether the lesson is unlocked for the user. */
  unlockCourse?: Flag
  /** Despite its name, whether the user has studied the lesson. */
  canRead?: Flag
  playAddress?: string
}

/** A lesson, as its own page shows it. */
export interface CampLessonDetail extends BaseLessonRecord {
  trainingId?: number
  stageId?: number
  courseTitle?: string
  content?: string
  detailImgUrl?: string
  /** The URL of the recording. */
  playAddress?: string
  /** The duration of the recording in seconds. */
  duration?: number
  /** The URL of the video. */
  playAddressVideo?: string
  videoImg?: string
  lecturerName?: string
  lecturerHeadImgUrl?: string
  createTime?: ServerTime
  /** Whether the user has joined the study group. */
  attention?: Flag
  /** The QR code of the study group. */
  unconcernImage?: string
  /** Whether the page shows how to contact the user's assistant. */
  showRecommend?: Flag
  shareDescribe?: string
  shareImgUrl?: string
}

/** What the user has to do to unlock a lesson. */
export const UNLOCK_REQUIREMENT = {
  /** Nothing: the lesson is unlocked. */
  NONE: 1,
  /** Pass a quiz. */
  QUIZ: 2,
  /** Invite friends. */
  INVITE: 3,
  /** Study the previous lessons first. */
  PREVIOUS_LESSONS: 4,
} as const

/** What the server says when the user taps a locked lesson. */
export interface LessonUnlockStatus {
  value?: CodeOf<typeof UNLOCK_REQUIREMENT>
}

/** The user's progress with unlocking a stage. Friends help by opening the link that the user has shared. */
export interface StageUnlockProgress {
  /** How many friends have to help to unlock the stage. */
  totalShareCount?: number
  /** How many more friends have to help. */
  surplusShareCount?: number
  /** The avatars of the friends who have helped. The list may contain empty entries for the friends who are missing. */
  headImgList?: Array<string | null>
}

export interface CampQuiz {
  mainImgUrl?: string
  problemList?: CampQuestion[]
}

export interface CampQuestion {
  problemId: number
  name?: string
  answers?: Array<{ title?: string }>
  /** The letter of the right answer, in upper or lower case. `A` is the first of `answers`. */
  rightAnswers?: string
}

// The platform's names for these types.
export type { StageUnlockProgress as CampShareStage, LessonUnlockStatus as CampUnlockVerdict }
