import type { BarInfo } from './player'
import type { Flag, MaybeId } from './common'

export interface Reading {
  type: string
  id: number
  title: string
  image: string
}

/** What the records of all lessons have in common. */
export interface DetailRecord extends BarInfo {
  shelves?: Flag
  publisherLogo?: string
  publisherName?: string
  publishTime?: number | string
  /** Has joined the study group already; its code else. */
  userAttention?: Flag
  unconcernedImage?: string
  favorites?: Flag
  /** May not write here. */
  black?: Flag
  pre?: MaybeId
  next?: MaybeId
  recommendReadPojoList?: Reading[] | null
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  /** The member's assistant, if they have one. */
  recommendTel?: string
  recommendHeadPortrait?: string
  recommendRealName?: string
  lockStatus?: Flag
  qrCodeUrl?: string
}

/** Why a member may study a course; `MEMBER` gets a sample. */
export type BuyStatus = 'VIP' | 'UNION' | 'SINGLE' | 'COLUMN' | 'MEMBER' | 'UNION_MEMBER'

export interface CourseRecord extends DetailRecord {
  courseId: number
  columnId: number
  columnName?: string
  /** 1 for the platform's own columns, else the teacher. */
  writerId: number
  courseTitle: string
  courseContent?: string
  courseLogo?: string
  expertName?: string
  videoAddress?: string
  /** The same as a stream, which is better where the phone can play it. */
  videoM3u8Url?: string
  videoLogo?: string
  /** Seconds. */
  videoDuration?: number
  userBuyStatus?: BuyStatus
  coursePrice?: number | string
  columnPrice?: number | string
  /** May be given to a friend. */
  courseGiving?: Flag
}

/** A message as team columns and gift packages know it. */
export interface FeedMessage {
  homeworkId: number
  messageUserId: number
  headImgUrl?: string
  nickName?: string
  /** Milliseconds. */
  writeTime: number
  homeworkContent: string
  isRecommend?: boolean
  /** Hidden from everybody. */
  shield?: boolean
  teacherReplay?: boolean
  teacherContent?: string
  messageUserIfBePraised?: boolean | number
  messageUserBePraisedCount: number
  /** The viewer looks after the messages. */
  homeworkAdmin?: boolean
}

export interface Staged {
  homeworkContent?: string
  sensitiveWord?: string[] | null
}
