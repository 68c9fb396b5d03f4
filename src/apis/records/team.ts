/**
 * Team columns (团队服务). A team column is a series of courses and videos by one coach. Users buy access to it for a
 * number of days.
 *
 * Field names are the server's. Durations are in seconds. Times are in seconds or in ms, and `parseTime` accepts both.
 */

import type { Flag, ServerTime } from './common'
import type { PublishedLessonRecord } from './lessons'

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

/** What the introduction of a column and its list of courses have in common. */
interface CommonColumnFields {
  title?: string
  /** Contrary to its name, whether the user has already bought the column. */
  canBuy?: boolean
  /** False if the column is no longer on sale. Then even its buyers can't open it. */
  canShelves?: boolean
  shareDescribe?: string
  shareImg?: string
}

/** The introduction of a column, for users who might buy it. */
export interface TeamColumnIntro extends CommonColumnFields {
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
  /** True if the course also has a video. */
  canVideo?: boolean
  /** How many users have studied the course. */
  studyCount?: number
  audioUrl?: string
  /** True if the user has finished the course. */
  userReadStatus?: boolean
}

interface TeamStage {
  stageThemeName?: string
  courseList?: TeamCourse[]
}

export interface TeamCourseList extends CommonColumnFields {
  /** True if the column also has videos. */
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
  createTime?: ServerTime
}

export interface TeamVideoList {
  videoTotal?: number
  teamVideoList?: TeamVideo[]
}

/** What a course and a video have on their own pages, as other lessons do. */
type TeamLessonRecord = Pick<
  PublishedLessonRecord,
  'shelves' | 'black' | 'publisherLogo' | 'publisherName' | 'publishTime' | 'shareTitle' | 'shareContent' | 'shareLogo'
>

/**
 * A course on its own page. If the user has no access to the column, the text and the recordings of the course are
 * missing.
 */
export interface TeamCourseDetail extends TeamLessonRecord {
  courseId?: number
  columnId?: number
  /** The id of the coach. */
  writerId?: number
  /** False if the column is no longer on sale. */
  canShelves?: boolean
  /** True if the user can study the course, because they have access to the column or the course is free. */
  isPower?: Flag
  /** True if users can study the course without buying the column. */
  courseBeFree?: boolean
  courseTitle?: string
  courseLogo?: string
  courseContent?: string
  videoAddress?: string
  videoDuration?: number
  /** The URL of the audio recording. */
  resourceAddress?: string
  resourceDuration?: number
  /** True if the user can give the course to friends. The page for that needs the `orderId`. */
  isGiving?: Flag
  /** The order with which the user has bought the column. */
  orderId?: number
}

/** A video on its own page. */
export interface TeamVideoDetail extends TeamLessonRecord {
  videoTitle?: string
  videoLogo?: string
  videoContent?: string
  /** The URL of the video. */
  resourceAddress?: string
  resourceDuration?: number
  createTime?: ServerTime
}

// The platform's names for these types.
export type { TeamColumnIntro as TeamColumnIntroduce, TeamVideoDetail as TeamVideoInfo }
