/**
 * Goals (目标), which are older than plans. There is a fixed list of goals. Users choose some, and check in (打卡) for
 * them every day. Field names are the server's.
 */

import type { Flag } from './common'

/** A goal in the list from which users choose. */
export interface LegacyGoal {
  id: number
  title?: string
  /** The number of users who have chosen the goal. */
  totalCount?: number
  /** The user has chosen the goal. */
  added?: Flag
  grayImgPath?: string
  lightImgPath?: string
  /** An introduction, as HTML. */
  content?: string
}

/** The user's progress with a goal. */
export interface GoalProgress {
  goalId?: number
  lightImgPath?: string
  totalCount?: number
  /** The user has checked in today. */
  clockInState?: Flag
  /** The number of days on which the user has checked in. */
  accumulatedDay?: number
  accumulatedPoint?: number
  /** When check-ins are accepted, such as `06:30-08:05`. */
  timeLimit?: string
  /**
   * The first time at which check-ins are accepted, as a number: 6.3 is 06:30. If the server sends this field and
   * `endTime`, they decide whether the user can check in. `timeLimit` is then only shown.
   */
  startTime?: number
  /** The last time at which check-ins are accepted, in the same form. */
  endTime?: number
  /** The time of today's check-in. */
  updateTime?: number
}

export interface GoalRankRow {
  headImgUrl?: string
  nickName?: string
  accumulatedDay?: number
}

export interface GoalRanking {
  /** The user's own row. */
  userRankMap?: GoalRankRow & { rank?: number }
  rankList?: GoalRankRow[]
}

/** The user's check-ins for a goal. Days are numbers with eight digits, such as 20240505. */
export interface GoalLog {
  /** The first check-in of all. */
  minClockDate?: number | string
  /** The check-ins in the requested period. */
  clockDate?: Array<number | string>
}
