/**
 * Goals (目标), the predecessor of plans (see `plans.ts`). Users choose goals from a fixed list, and check in (打卡) for
 * them every day. Field names are the server's.
 */

import type { Flag, ServerTime } from './common'

/** A goal in the list from which users choose. */
export interface LegacyGoal {
  id: number
  title?: string
  /** The number of users who have chosen the goal. */
  totalCount?: number
  /** Whether the user has chosen the goal. */
  added?: Flag
  /** The picture of a goal that the user has already chosen. */
  grayImgPath?: string
  /** The picture of any other goal. */
  lightImgPath?: string
  /** An introduction, as HTML. */
  content?: string
}

/** The user's progress with a goal. */
export interface GoalProgress {
  goalId?: number
  lightImgPath?: string
  totalCount?: number
  /** Whether the user has checked in today. */
  clockInState?: Flag
  /** The number of days on which the user has checked in. */
  accumulatedDay?: number
  /** The points that the user has earned with the check-ins. */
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
  updateTime?: ServerTime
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

/** The user's check-ins for a goal. Days have eight digits, such as 20240505 for May 5. */
export interface GoalLog {
  /** The day of the user's first check-in for this goal. */
  minClockDate?: number | string
  /** The check-ins in the requested period. */
  clockDate?: Array<number | string>
}
