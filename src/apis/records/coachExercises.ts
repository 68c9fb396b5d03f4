/**
 * Speaking exercises of a coach's trainees. Field names are the server's. The server calls an exercise a "training".
 */

import type { CodeOf } from '@/utils/codes'
import type { ServerTime } from './common'

/** Which kinds of exercises the coach can see. */
export interface CoachPermission {
  oneMinute?: boolean
  story?: boolean
}

/** The kinds of exercises: to speak for one minute, or to tell a story. In requests, `ALL` stands for both. */
export const EXERCISE_TYPE = { ALL: 0, ONE_MINUTE: 1, STORY: 2 } as const

/** A trainee in the coach's list. */
export interface Trainee {
  id: number
  userId: number
  nickname?: string
  headimgurl?: string
  /** The number of exercises. */
  numberTimes?: number
  /** When the trainee did the latest exercise. */
  createTime?: ServerTime
}

export interface TraineePage {
  /** The number of trainees in the whole list, not only on this page. */
  numberPeople?: number
  /** The number of exercises of all trainees in the list. */
  numberTimes?: number
  trainUserVOList?: Trainee[]
}

/** One exercise of a trainee. */
export interface SpeakingExercise {
  id: number
  /** Such as `1分20秒`. */
  trainingDuration?: string
  createTime?: ServerTime
  /** The id of the homework about the exercise. 0 or less if there is none. */
  postId?: number
  type?: CodeOf<typeof EXERCISE_TYPE>
}

// The platform's names for these types.
export type { SpeakingExercise as UserTrainingRecord, Trainee as TrainUserItem, TraineePage as TrainUserPage }
