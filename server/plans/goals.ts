import { defineTable } from '../core/database'
import type { Day } from '../database/plans/days'
import { createSeedGoals } from './seedGoals'

/**
 * A ready-made habit, such as drinking enough water. Anybody can choose it, and then checks in once a day. For habits
 * that users set up themselves, see `Plan`.
 */
export interface Goal {
  id: number
  title: string
  picture: string
  /** When check-ins are accepted, such as `05:00-08:00`. */
  timeLimit: string
  text: string
  /** People in the ranking who have no account on the mock server. */
  seedRanking: Array<{ nickName: string; headImgUrl: string; accumulatedDay: number }>
  /** The users who have chosen the goal, by their ids. */
  participants: Map<number, Participation>
}

/** What the server stores about a user who has chosen the goal. */
export interface Participation {
  /** Whether the server also posts each check-in to the learning circle. */
  postsCheckIns: boolean
  /** The time of the check-in, for each day that has one. */
  checkIns: Map<Day, number>
}

export const getGoals = defineTable(createSeedGoals)
