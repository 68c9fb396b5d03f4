/**
 * The storytelling contest, in which users listen to contestants and comment on their stories. Field names are the
 * server's. The server calls a contestant a "lecturer".
 */

import type { ServerTime } from './common'

/** A contestant. */
export interface LecturerItem {
  id: number
  /** The id of the contest. */
  activityId: number
  headImg?: string
  /** Such as "01号". */
  userNumber?: string
  lecturerName?: string
  /** Points that the contestant gets when users listen to the story. The score has no upper limit. */
  totalScore?: number
  /** The number of comments. */
  homeworkCount?: number
  /** The recording of the contestant's story. */
  playAddr?: string
  /** Such as "04:10". */
  duration?: string
}

export interface Contest {
  activityImg?: string
  /** 0 until the contest starts. Afterwards, any higher number. */
  activityStatus?: number
  total?: number
  lecturerList?: LecturerItem[]
}

/** A comment on a contestant's story. */
export interface ActivityComment {
  headImgUrl?: string
  nickName?: string
  writeTime?: ServerTime
  commentContent?: string
}

export interface ActivityCommentPage {
  total?: number
  activityCommentPojoList?: ActivityComment[]
}
