/** Lessons of all kinds, as their own pages show them. Field names are the server's. */

import type { Flag, MaybeId, ServerTime } from './common'
import type { AudioBarFields } from './player'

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
  /** Whether the user can no longer change the assistant. */
  lockStatus?: Flag
  qrCodeUrl?: string
}

/** The fields that all kinds of lessons have. */
export interface BaseLessonRecord extends AssistantFields {
  /** False, 0 or missing if the lesson was withdrawn. Its page then closes. */
  shelves?: Flag
  /** Whether the user is forbidden to write messages about the lesson. */
  black?: Flag
}

/** What all kinds of lessons have, except for camp lessons and public lectures. */
export interface PublishedLessonRecord extends BaseLessonRecord {
  publisherLogo?: string
  publisherName?: string
  publishTime?: ServerTime
  /** Whether the user has joined the study group. */
  userAttention?: Flag
  /** The QR code of the study group. */
  unconcernedImage?: string
  /** Whether the lesson is one of the user's favorites. */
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

export interface CourseRecord extends PublishedLessonRecord, AudioBarFields {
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
  /** Whether users who own the course can give it to friends. */
  courseGiving?: Flag
}

export interface ArticleRecord extends PublishedLessonRecord, AudioBarFields {
  articleTitle?: string
  articleLogo?: string
  articleContent?: string
}

export interface AudioRecord extends PublishedLessonRecord, AudioBarFields {
  audioTitle?: string
  audioLogo?: string
  audioIntroduction?: string
}

export interface VideoRecord extends PublishedLessonRecord {
  videoTitle?: string
  videoLogo?: string
  /** Whether the editors have chosen the video. */
  recommended?: Flag
  /** The URL of the video. */
  resourceAddress?: string
  teacherIntroduction?: string
  videoIntroduction?: string
}

/** The code with which the server rejects a request for a deleted lecture. */
export const LECTURE_GONE_ERROR = 310044

/** The recording of a public lecture (公益讲座). */
export interface LectureRecord
  extends
    BaseLessonRecord,
    Pick<PublishedLessonRecord, 'publisherName' | 'publisherLogo' | 'favorites' | 'pre' | 'next'> {
  title?: string
  showImg?: string
  lectureName?: string
  lectureCompany?: string
  createTime?: ServerTime
  content?: string
  /** The URL of the recording. */
  playAddress?: string
  /** `00:03:25`, or seconds. */
  duration?: string | number
  shareDiscript?: string
  shareImgUrl?: string
}
