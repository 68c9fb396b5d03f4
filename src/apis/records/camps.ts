import type { AssistantFields, CommonLessonRecord } from './lessons'
import type { Flag } from './common'
/** A lesson of a training camp. */
export interface CampLessonRecord extends AssistantFields, Pick<CommonLessonRecord, 'shelves' | 'black'> {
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
  createTime?: number | string
  /** The user has joined the study group. */
  attention?: Flag
  /** The QR code of the study group. */
  unconcernImage?: string
  /** The page offers the user's assistant. */
  showRecommend?: Flag
  shareDescribe?: string
  shareImgUrl?: string
}

// Training camps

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

/**
 * The error codes that concern a whole training camp. After the last two, the app has to load the list of lessons again.
 */
export const CAMP_ERROR = { CLOSED: 10001, LESSON_CHANGED: 10002, STAGE_CHANGED: 10003 } as const

export interface CampLessonList {
  title?: string
  mainImgUrl?: string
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
  stageTotal?: number
  courseBeanList?: CampLessonRow[]
}

export interface CampLessonRow {
  courseId: number
  title?: string
  videoExist?: Flag
  readCount?: number
  /** The lesson is unlocked for the user. */
  unlockCourse?: Flag
  /** The user has studied the lesson. */
  canRead?: Flag
  playAddress?: string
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
  IN_ORDER: 4,
} as const
export interface CampUnlockVerdict {
  /** One of `UNLOCK_REQUIREMENT`. */
  value?: number
}

export interface CampShareStage {
  /** How many friends have to help to unlock the stage. */
  totalShareCount?: number
  /** How many of them are still missing. */
  surplusShareCount?: number
  /** The pictures of the friends who have helped. Places that are still free may be empty entries. */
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
  /** The letter of the right answer, in upper or lower case. */
  rightAnswers?: string
}
