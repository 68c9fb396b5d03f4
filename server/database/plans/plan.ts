import type { PlanType, PlanSchedule } from '../../../src/apis/records/plans'
import type { Post } from '../circle/post'
import type { Day } from './days'

/**
 * A habit that one or several users want to keep up, such as "early to bed". The members check in whenever they have
 * done it. Users make plans themselves, from templates. For ready-made habits that anybody can choose, see `Goal` in
 * `server/plans/goals.ts`.
 */
export interface Plan extends PlanSettings {
  planId: number
  templateId: number
  type: PlanType
  /** Says whether the plan is due on the `weekdays`, or `timesPerMonth` times in each month. */
  schedule: PlanSchedule
  /** From 1 for Monday to 7 for Sunday. Empty for `PLAN_SCHEDULE.MONTHLY`. */
  weekdays: number[]
  /** 0 for `PLAN_SCHEDULE.WEEKDAYS`. */
  timesPerMonth: number
  creatorId: number
  /** User ids, including that of the creator. */
  memberIds: number[]
  checkIns: CheckIn[]
  isDeleted: boolean
}

/** The settings that the creator can still change after creating the plan. */
export interface PlanSettings {
  /**
   * The start and the end of the time in which check-ins are accepted: `[8, 20]` means from 8:00 until 20:00. If the
   * list is empty, check-ins are accepted at any time.
   */
  hourRange: number[]
  requiresPhotos: boolean
  /** Whether members can check in several times a day. */
  allowsRepeatedCheckIns: boolean
  /** Whether all members can invite others, not only the creator. */
  membersCanInvite: boolean
}

export interface CheckIn {
  id: number
  userId: number
  createdAt: number
  /** The day in the user's time zone. */
  day: Day
  content: string
  /** URLs. */
  photos: string[]
  likedBy: Set<number>
  /** The oldest first. */
  comments: Array<{ userId: number; content: string }>
  /** The post about the check-in, if the user has shared it in the learning circle. */
  post?: Post
}
