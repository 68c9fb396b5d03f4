/** Homework of the students of a practical class (see `practice.ts`). Field names are the server's. */

import type { ServerTime } from './common'

/**
 * The homework of a student in the list of the class. For most fields, different versions of the server use different
 * names. These are grouped here, and `useClassHomework` reads them all.
 */
export interface HomeworkRow {
  // The id of the homework
  homeworkId?: number
  id?: number

  studentId?: number
  /** The post of the learning circle that contains the homework. */
  circlePostId?: number

  // The name
  studentName?: string
  nickName?: string

  // The avatar
  studentImg?: string
  avatarUrl?: string
  headImg?: string

  // The text
  content?: string
  homeworkContent?: string

  // When the homework was submitted
  createTime?: ServerTime
  submittedAt?: ServerTime
  createDate?: ServerTime

  // 1 if the homework is featured
  recommend?: number | string | null
  recommended?: number | string

  /** How many "fish" the homework has received. Students give them to each other for good homework. */
  fishCount?: number
  replyCount?: number
}

export interface HomeworkPage {
  homeworkDetailList?: HomeworkRow[]
  // The length of the requested list, which has three names in different versions of the server
  total?: number
  totalCount?: number
  homeworkTotal?: number

  /** The length of the list of featured homework. */
  featuredTotal?: number
  /** The length of the list of all homework. */
  allTotal?: number
}

/** Homework that the current user has submitted. */
export interface OwnHomework {
  homeworkId?: number
  courseId?: number
  scheduleId?: number
  /** The kind of lesson, as a number that `legacyResourceType` returns. */
  resourceType?: number | null
}

export interface PracticeHomeworkDraft {
  homeworkDraft?: string
  /** The forbidden words that the server found in the last submission. */
  sensitiveWord?: string[]
}
