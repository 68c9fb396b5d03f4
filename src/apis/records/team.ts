/**
 * Team columns (团队服务) contain the courses and videos of a coach. Users buy access to a column for a number of days.
 * Field names are the server's. Durations are in seconds.
 */

import type { Flag } from './common'
import type { CommonLessonRecord } from './lessons'

/** A column in a list. */
export interface TeamColumn {
  columnId: number
  title?: string
  mainImg?: string
  /** The number of days until the user's access ends. */
  surplusDay?: number
}

export interface TeamColumnList {
  /** The columns that the user has bought. */
  payColumnList?: TeamColumn[]
  /** How many columns the user has bought, even if `payColumnList` contains fewer. */
  total?: number
  /** The columns that the user hasn't bought. */
  columnList?: TeamColumn[]
}

/** What all responses about a column contain. */
interface ColumnFields {
  title?: string
  /** Contrary to its name, this is true if the user has already bought the column. */
  canBuy?: boolean
  /** False if the column is no longer on sale. Then even its buyers can't open it. */
  canShelves?: boolean
  shareDescribe?: string
  shareImg?: string
}

/** The introduction of a column, for users who might buy it. */
export interface TeamColumnIntroduce extends ColumnFields {
  columnId: number
  /** In yuan. */
  price?: number
  introduceImg?: string
  videoUrl?: string
  videoImg?: string
  videoDuration?: number
  /** The QR code of the assistant. */
  qrCode?: string
}

/** A course in the list of a column. */
export interface TeamCourse {
  courseId: number
  courseTitle?: string
  /** The course also has a video. */
  canVideo?: boolean
  /** How many users have studied the course. */
  studyCount?: number
  audioUrl?: string
  /** The user has finished the course. */
  userReadStatus?: boolean
}

interface TeamStage {
  stageThemeName?: string
  courseList?: TeamCourse[]
}

export interface TeamCourseList extends ColumnFields {
  /** The column also has videos. */
  canShelvesVideo?: boolean
  stageThemeList?: TeamStage[]
  courseTotal?: number
  /** The number of days until the user's access ends. */
  surplusDay?: number
  /** The wide picture of the column. */
  mainImg?: string
  /** The square picture of the column. */
  coverImg?: string
}

interface TeamVideo {
  videoId: number
  videoTitle?: string
  coverImg?: string
  createTime?: number
}

export interface TeamVideoList {
  videoTotal?: number
  teamVideoList?: TeamVideo[]
}

/** A course. If the user has no access to the column, the text and the recordings of the course are missing. */
export interface TeamCourseDetail extends CommonLessonRecord {
  courseId?: number
  columnId?: number
  writerId?: number
  /** False if the column is no longer on sale. */
  canShelves?: boolean
  /** The user can study the course. */
  isPower?: Flag
  /** The course is free, so users can study it without buying the column. */
  courseBeFree?: boolean
  courseTitle?: string
  courseLogo?: string
  courseContent?: string
  videoAddress?: string
  videoDuration?: number
  /** The URL of the audio recording. */
  resourceAddress?: string
  resourceDuration?: number
  /** The user can give the course to friends. The page for that needs the `orderId`. */
  isGiving?: Flag
  /** The order with which the user has bought the column. */
  orderId?: number
}

export interface TeamVideoInfo extends CommonLessonRecord {
  videoTitle?: string
  videoLogo?: string
  videoContent?: string
  /** The URL of the video. */
  resourceAddress?: string
  resourceDuration?: number
  createTime?: number
}
