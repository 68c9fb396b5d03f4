import type { Flag } from './common'
import type { CommonLessonRecord } from './lessons'

export interface TeamColumn {
  columnId: number
  title?: string
  mainImg?: string
  /** Days until the user's access ends. */
  surplusDay?: number
}

export interface TeamColumnList {
  /** The columns that the user has bought. `total` is their number, also if the list contains fewer. */
  payColumnList?: TeamColumn[]
  total?: number
  /** The columns that the user hasn't bought. */
  columnList?: TeamColumn[]
}

interface ColumnStanding {
  title?: string
  /** Contrary to its name, this is true if the user has bought the column. */
  canBuy?: boolean
  /** False if the column is no longer offered. */
  canShelves?: boolean
  shareDescribe?: string
  shareImg?: string
}

export interface TeamColumnIntroduce extends ColumnStanding {
  columnId: number
  /** In yuan. */
  price?: number
  introduceImg?: string
  videoUrl?: string
  videoImg?: string
  videoDuration?: number
  /** QR code of the assistant. */
  qrCode?: string
}

export interface TeamCourse {
  courseId: number
  courseTitle?: string
  canVideo?: boolean
  studyCount?: number
  audioUrl?: string
  /** The user has finished the course. */
  userReadStatus?: boolean
}

interface TeamStage {
  stageThemeName?: string
  courseList?: TeamCourse[]
}

export interface TeamCourseList extends ColumnStanding {
  /** The column also has videos. */
  canShelvesVideo?: boolean
  stageThemeList?: TeamStage[]
  courseTotal?: number
  surplusDay?: number
  mainImg?: string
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

export interface TeamCourseDetail extends CommonLessonRecord {
  courseId?: number
  columnId?: number
  writerId?: number
  /** False if the column is no longer offered. */
  canShelves?: boolean
  /** The user can study the course. */
  isPower?: Flag
  courseBeFree?: boolean
  courseTitle?: string
  courseLogo?: string
  courseContent?: string
  videoAddress?: string
  videoDuration?: number
  resourceAddress?: string
  /** In seconds. */
  resourceDuration?: number
  /** The user can give the course to friends. That needs the `orderId`. */
  isGiving?: Flag
  orderId?: number
}

export interface TeamVideoInfo extends CommonLessonRecord {
  videoTitle?: string
  videoLogo?: string
  videoContent?: string
  resourceAddress?: string
  resourceDuration?: number
  createTime?: number
}
