import type { PlanType, PlanSchedule } from '../../../src/apis/records/plans'
import type { Post } from '../circle/post'
import type { Day } from './days'

/**
 * A habit that one or several users want to keep up, such as "early to bed". The members check in whenever they have
 * done it. A plan is made from a template.
 */
export interface Plan extends PlanOptions {
  planId: number
  templateId: number
  type: PlanType
  /** Whether the plan is due on fixed weekdays, or a number of times in each month. */
  signType: PlanSchedule
  /** For `PLAN_SCHEDULE.WEEKDAYS`: 1 is Monday, and 7 is Sunday. */
  weekdays: number[]
  /** For `PLAN_SCHEDULE.MONTHLY`. */
  timesPerMonth: number
  creatorId: number
  memberIds: number[]
  checkIns: CheckIn[]
  isDeleted: boolean
}

/** What the creator of a plan can change later. */
export interface PlanOptions {
  /**
   * Check-ins are accepted from the first hour until the second, such as `[8, 20]`. If the list is empty, check-ins are
   * accepted at any time.
   */
  hours: number[]
  requiresPhotos: boolean
  /** Members can check in several times a day. */
  isRepeatable: boolean
  /** All members can invite others, not only the creator. */
  canAllInvite: boolean
}

export interface CheckIn {
  id: number
  userId: number
  createdAt: number
  /** The day in the user's time zone. */
  day: Day
  content: string
  images: string[]
  likedBy: Set<number>
  /** The oldest first. */
  comments: Array<{ userId: number; content: string }>
  /** The post about the check-in, if the user has shared it in the learning circle. */
  post?: Post
}
