import type { Flag, MaybeId } from './common'
import type { AudioBarFields } from './player'

/**
 * The server's records of lessons and of training camps. Field names are the server's. It calls lessons of a camp
 * "courses", and the camp itself a "training" (`trainingId`). Trainings with tickets are in `training.ts`.
 */

// Lessons

/** A lesson that is recommended below another one. */
export interface RecommendedItem {
  /** `article`, `audio` or `course`. */
  type: string
  id: number
  title: string
  image: string
}

/** The user's teaching assistant. All fields are missing if the user has none. */
export interface AssistantFields {
  recommendTel?: string
  recommendHeadPortrait?: string
  recommendRealName?: string
  lockStatus?: Flag
  qrCodeUrl?: string
}

/** The fields that most kinds of lessons have. */
export interface CommonLessonRecord extends AssistantFields {
  /** Not set if the lesson is withdrawn. */
  shelves?: Flag
  publisherLogo?: string
  publisherName?: string
  publishTime?: number | string
  /** The user has joined the study group. */
  userAttention?: Flag
  /** The QR code of the study group. */
  unconcernedImage?: string
  /** The lesson is one of the user's favorites. */
  favorites?: Flag
  /** The user may not write messages about the lesson. */
  black?: Flag
  /** The ids of the previous and the next lesson. */
  pre?: MaybeId
  next?: MaybeId
  recommendReadPojoList?: RecommendedItem[]
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

/**
 * What the user has bought: the membership (`VIP`), this course (`SINGLE`) or its column (`COLUMN`). With `MEMBER`, the user
 * has bought nothing, and only gets a sample of the course. `getCourseAccess` returns what a status allows.
 */
export type BuyStatus = 'VIP' | 'UNION' | 'SINGLE' | 'COLUMN' | 'MEMBER' | 'UNION_MEMBER'

export interface CourseRecord extends CommonLessonRecord, AudioBarFields {
  courseId: number
  columnId: number
  columnName?: string
  /** 1 for courses of the platform, otherwise the id of the teacher. */
  writerId: number
  courseTitle: string
  courseContent?: string
  courseLogo?: string
  expertName?: string
  videoAddress?: string
  /** The same video as an HLS stream. */
  videoM3u8Url?: string
  videoLogo?: string
  /** In seconds. */
  videoDuration?: number
  userBuyStatus?: BuyStatus
  coursePrice?: number | string
  columnPrice?: number | string
  /** Users who own the course can give it to friends. */
  courseGiving?: Flag
}

export interface ArticleRecord extends CommonLessonRecord, AudioBarFields {
  articleTitle?: string
  articleLogo?: string
  articleContent?: string
}

export interface AudioRecord extends CommonLessonRecord, AudioBarFields {
  audioTitle?: string
  audioLogo?: string
  audioIntroduction?: string
}

export interface VideoRecord extends CommonLessonRecord {
  videoTitle?: string
  videoLogo?: string
  /** The editors have chosen the video. */
  recommended?: Flag
  /** The URL of the video. */
  resourceAddress?: string
  teacherIntroduction?: string
  videoIntroduction?: string
}

/** The server rejects requests for deleted lectures with this code. */
export const LECTURE_GONE_ERROR = 310044

export interface LectureRecord
  extends
    AssistantFields,
    Pick<CommonLessonRecord, 'shelves' | 'publisherName' | 'publisherLogo' | 'favorites' | 'black' | 'pre' | 'next'> {
  title?: string
  showImg?: string
  lectureName?: string
  lectureCompany?: string
  createTime?: number | string
  content?: string
  /** The URL of the recording. */
  playAddress?: string
  /** `00:03:25`, or seconds. */
  duration?: string | number
  shareDiscript?: string
  shareImgUrl?: string
}

// Messages about lessons

/**
 * A message about a course of a team or a gift package. For other lessons, messages are posts of the learning circle.
 */
export interface LessonMessage {
  homeworkId: number
  messageUserId: number
  headImgUrl?: string
  nickName?: string
  /** In milliseconds. */
  writeTime?: number
  homeworkContent?: string
  /** Moderators have featured the message. */
  isRecommend?: boolean
  /** Moderators have hidden the message from everybody. */
  shield?: boolean
  /** A moderator has commented on the message. */
  teacherReplay?: boolean
  teacherContent?: string
  /** The user has liked the message. */
  messageUserIfBePraised?: boolean | number
  messageUserBePraisedCount?: number
  /** The user is a moderator. */
  homeworkAdmin?: boolean
}

/** A draft of a message about a lesson, which the server keeps. */
export interface HomeworkDraft {
  homeworkContent?: string
  /** The words because of which the server has rejected the message. */
  sensitiveWord?: string[] | null
}

// Rankings

export interface RankedLesson {
  id: number
  title?: string
  showImg?: string
  /** How many users have studied the lesson. Large counts are strings such as `1.2万`. */
  readCounts?: number | string
}

export interface Ranking {
  mainRankVOList?: RankedLesson[]
  /** The ids of all items in this order. The player sends them when it requests the next item. */
  resourceIdList?: number[]
}
