import type { Flag } from './common'
import type { DetailRecord } from './lessons'

export interface TeamColumn {
  columnId: number
  title?: string
  mainImg?: string
  /** Days until the member's access ends. */
  surplusDay?: number
}

export interface TeamColumnList {
  /** The member's own, and how many of them the server knows. */
  payColumnList?: TeamColumn[]
  total?: number
  /** Those not bought yet. */
  columnList?: TeamColumn[]
}

interface ColumnStanding {
  title?: string
  /** The member owns it. It doesn't say that it may be bought. */
  canBuy?: boolean
  /** False once it is withdrawn. */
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
  /** The assistant's. */
  qrCode?: string
}

export interface TeamCourse {
  courseId: number
  courseTitle?: string
  canVideo?: boolean
  studyCount?: number
  audioUrl?: string
  /** The member has finished it. */
  userReadStatus?: boolean
}

interface TeamStage {
  stageThemeName?: string
  courseList?: TeamCourse[]
}

export interface TeamCourseList extends ColumnStanding {
  /** It has videos besides its courses. */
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

export interface TeamCourseDetail extends DetailRecord {
  courseId?: number
  columnId?: number
  writerId?: number
  /** False once its column is withdrawn. */
  canShelves?: boolean
  /** The member may study it. */
  isPower?: Flag
  courseBeFree?: boolean
  courseTitle?: string
  courseLogo?: string
  courseContent?: string
  videoAddress?: string
  videoDuration?: number
  resourceAddress?: string
  /** Seconds. */
  resourceDuration?: number
  /** It may be given to friends, on the strength of this order. */
  isGiving?: Flag
  orderId?: number
}

export interface TeamVideoInfo extends DetailRecord {
  videoTitle?: string
  videoLogo?: string
  videoContent?: string
  resourceAddress?: string
  resourceDuration?: number
  createTime?: number
}
