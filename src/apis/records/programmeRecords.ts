/**
 * What a student has submitted in the class programme (see `programme.ts`). Field names are the server's. Times are ISO
 * 8601 strings.
 */

import type { ItemId } from './common'
import type { NameOrNumber } from './programmeClass'

type HomeworkRecordType = 'COURSE' | 'LIVE_REMINDER' | 'REFRAME_TRAINING'

/** The types of records that have a page of their own. `REFRAME_ANSWER` is the answer to a `REFRAME_SCENE`. */
export type ZarvicRecordType = HomeworkRecordType | 'REFRAME_ANSWER' | 'SURVEY'

/** Something that a student has submitted, as it appears in the list of the student's records. */
export interface ZarvicRecordRow {
  id: ItemId
  /**
   * The id with which the page of the record is opened. `id` can't be used there, because it also contains the type, as
   * in `SURVEY:12`.
   */
  sourceId?: number
  activityId: number
  type: ZarvicRecordType | 'FINAL_EXAM'
  title?: string
  submittedAt?: string
  learningDate?: string
  completed?: boolean
  latestScore?: number
  canViewDetail?: boolean
}

/** A student, with the list of their records. */
export interface ZarvicStudentResponse {
  activityId: number
  studentId: number
  name?: string
  avatarUrl?: string
  roleName?: string
  className?: NameOrNumber
  groupName?: NameOrNumber
  joinedAt?: string
  canViewProfile?: boolean
  records: ZarvicRecordRow[]
}

interface ZarvicRecordAnswer {
  id: ItemId
  question?: string
  answer?: string
}

/** A record on its own page. */
export interface ZarvicRecordResponse {
  activityId: number
  /** The `sourceId` of the `ZarvicRecordRow`. */
  recordId: number
  type: ZarvicRecordType
  title?: string
  studentName?: string
  submittedAt?: string
  learningDate?: string
  avatarUrl?: string
  className?: NameOrNumber
  roleName?: string
  groupName?: NameOrNumber
  /** The post of the learning circle that contains the homework and its comments. */
  circlePostId?: number
  /** The `studentId` of the current user in this period. */
  myStudentId?: number
  /** The student who has submitted the record. */
  authorStudentId?: number
  /** The homework as HTML. */
  body?: string
  /** Whether classmates may read the answer. Only for a `REFRAME_ANSWER`. */
  sharedWithClass?: boolean
  answers?: ZarvicRecordAnswer[]
}

/** Students give each other "fish" for good homework. */
export interface FishQuota {
  /** How many fish the user has. */
  fishBalance?: number
  /** How many of them the user can still give to this homework. */
  fishUsable?: number
}
