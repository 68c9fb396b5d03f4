/** Courses that users get for free: in a gift package, or from a friend. Field names are the server's. */

import type { ServerTime } from './common'

// Gift packages

/** A course in one of the two free packages: the family class and the growth camp. */
export interface GiftPackageCourse {
  courseId: number
  courseTitle: string
  audioId?: number
  courseReadCounts?: number
  /** Such as `00:05:30`. */
  duration?: string
  playAddr?: string
  /**
   * Whether the user has done the homework for the previous course. Only sent for the package whose courses are studied
   * in order.
   */
  unlock?: boolean
}

// Courses that users give to friends

/** The gift, with one page of the friends who have claimed it. */
export interface CourseGift {
  courseId: number
  columnId?: number
  /** 0 if the course was withdrawn. */
  courseShelves?: number
  /** Whether the course is free, so nobody has to claim it. */
  courseBeFree?: boolean
  givingUserHeadImg?: string
  givingUserNickName?: string
  /** The title of the course. */
  shareTitle?: string
  shareContent?: string
  shareLogo?: string
  publisherLogo?: string
  publisherName?: string
  publishTime?: ServerTime
  /** How many friends can claim the course in total. */
  givingNum?: number
  /** How many friends have claimed it. */
  getNum?: number
  /** How many more friends can claim it. */
  getUnclaimed?: number
  givingUsersPojoList?: GiftClaim[]
}
export interface GiftClaim {
  headImgUrl?: string
  nickName?: string
  /** When the friend claimed the course, formatted by the server. */
  payTime?: string
}

// The platform's name for this type.
export type { CourseGift as GivingCourseDetail }
