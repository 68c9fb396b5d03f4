/**
 * Lessons of all kinds, the messages about them, and rankings. Field names are the server's. Times are in one of the
 * forms that `parseTime` reads.
 */

import type { Flag, MaybeId } from './common'
import type { AudioBarFields } from './player'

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

/** The fields that all kinds of lessons have. */
export interface BaseLessonRecord extends AssistantFields {
  /** False, 0 or missing if the lesson was withdrawn. Its page then closes. */
  shelves?: Flag
  /** The user may not write messages about the lesson. */
  black?: Flag
}

/** The fields that most kinds of lessons have. */
export interface CommonLessonRecord extends BaseLessonRecord {
  publisherLogo?: string
  publisherName?: string
  publishTime?: number | string
  /** The user has joined the study group. */
  userAttention?: Flag
  /** The QR code of the study group. */
  unconcernedImage?: string
  /** The lesson is one of the user's favorites. */
  favorites?: Flag
  /** The id of the previous lesson. */
  pre?: MaybeId
  /** The id of the next lesson. */
  next?: MaybeId
  recommendReadPojoList?: RecommendedItem[]
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
}

/** What the user has bought. `getCourseAccess` returns what a status allows. */
export type BuyStatus =
  /** The membership. */
  | 'VIP'
  /** Like the membership, this includes all courses of the platform. */
  | 'UNION'
  /** This course. */
  | 'SINGLE'
  /** The column that contains the course. */
  | 'COLUMN'
  /** Nothing, despite its name: the user only gets a sample of the course. */
  | 'MEMBER'
  /** This includes the courses of teachers, but not those of the platform. */
  | 'UNION_MEMBER'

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

/** The code with which the server rejects a request for a deleted lecture. */
export const LECTURE_GONE_ERROR = 310044

export interface LectureRecord extends BaseLessonRecord {
  publisherName?: string
  publisherLogo?: string
  /** The lecture is one of the user's favorites. */
  favorites?: Flag
  /** The id of the previous lecture. */
  pre?: MaybeId
  /** The id of the next lecture. */
  next?: MaybeId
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
