import type { Flag } from './common'
// Goals

/** Goals are older than plans. There is a fixed list of them, from which users choose. */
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
   * When check-ins are accepted, as numbers: 6.3 is 06:30. If these two fields are there, they decide whether the user can
   * check in, and the app only shows `timeLimit`.
   */
  startTime?: number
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
