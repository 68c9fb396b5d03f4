/**
 * Habit plans (计划). Users check in (打卡) whenever they have kept up a habit, such as "early to bed". Field names are the
 * server's. The server calls a check-in a "sign".
 */

import type { CodeOf } from '@/utils/codes'
import type { POST_STATUS } from './circle'
import type { Flag, ServerTime } from './common'

// Codes

/** What the button of a plan offers to the user today. */
export const PLAN_BUTTON = {
  /** The user can check in. */
  DUE: 1,
  /** The user has checked in, and can't do so again today. */
  DONE: 2,
  /** The user has checked in, and can do so again. */
  AGAIN: 3,
  /** The plan isn't due today. */
  NONE: 4,
  /** The user isn't a member of the plan. */
  JOIN: 5,
} as const

export const PLAN_TYPE = { PERSONAL: 1, SHARED: 2 } as const
export type PlanType = (typeof PLAN_TYPE)[keyof typeof PLAN_TYPE]

/** Whether a plan is due on fixed weekdays, or a number of times in each month. */
export const PLAN_SCHEDULE = { WEEKDAYS: 1, MONTHLY: 2 } as const
export type PlanSchedule = (typeof PLAN_SCHEDULE)[keyof typeof PLAN_SCHEDULE]

/** The `state` in the request for a check-in: whether the server also posts it to the learning circle. */
export const CIRCLE_POSTING = { POSTED_TO_CIRCLE: 1, NOT_POSTED: 2 } as const

/** Whose check-ins a calendar marks. */
export const CALENDAR_MARKS = {
  /** Those of all members, in one plan. */
  ALL_MEMBERS: 1,
  /** The user's own, in one plan. */
  OWN_IN_PLAN: 2,
  /** The user's own, in all plans. */
  OWN_IN_ALL_PLANS: 3,
} as const

/** Whether the user likes a check-in, or takes the like back. */
export const LIKE_TYPE = { LIKE: 0, UNLIKE: 1 } as const

/** The server's error code if the user wants to join a plan, but is already a member. */
export const ALREADY_JOINED_ERROR = 380018

// Plans

/** The rules for check-ins and invitations. */
interface PlanRules {
  /** Whether a check-in requires photos. */
  isUpload?: Flag
  /** Whether members can check in several times a day. */
  isSignMany?: Flag
  /** Whether all members can invite others, not only the creator. */
  isAll?: Flag
}

/** One of the user's plans, in a list. */
export interface PlanSummary {
  planId: number
  name?: string
  image?: string
  type?: CodeOf<typeof PLAN_TYPE>
  /** The number of days on which the user has checked in. */
  dayNum?: number
  /** The hours between which the plan accepts check-ins, such as `8,20`. Empty if it always does. */
  signTime?: string
  isUpload?: Flag
  planButtonState?: CodeOf<typeof PLAN_BUTTON>
}

export interface UserPlans {
  personalPlanList?: PlanSummary[]
  sharePlanList?: PlanSummary[]
}

export interface PlanMember {
  image?: string
  nickname?: string
}

export interface PlanDetail extends PlanRules {
  planName?: string
  planImage?: string
  /** The id of the template from which the plan was made. */
  cateId?: number
  /** Whether the user has created the plan. */
  isCreate?: Flag
  planButtonState?: CodeOf<typeof PLAN_BUTTON>
  /** The hours for check-ins, as in `PlanSummary`. */
  signTime?: string
  signType?: CodeOf<typeof PLAN_SCHEDULE>
  type?: CodeOf<typeof PLAN_TYPE>
  /** The creator's name. */
  userName?: string
  /** The number of members. */
  peopleNum?: number
  /** The number of members who have checked in today. */
  accomplishNum?: number
  /** The number of days on which the user has checked in. */
  accomplishDayNum?: number
  userVOList?: PlanMember[]
}

export interface PlanTemplate {
  cateId: number
  name?: string
  image?: string
  /** 1 if the user has a plan of this template. */
  status?: number
}

export interface PlanTemplates {
  recommendList?: PlanTemplate[]
  allList?: PlanTemplate[]
}

/**
 * A template. If the user has a plan of this template, the record also contains the settings of the plan. Unlike in
 * other records, hours and days are lists here.
 */
export interface PlanTemplateDetail extends PlanRules {
  name?: string
  image?: string
  /** An introduction, as HTML. */
  content?: string
  signTime?: Array<number | string>
  signType?: CodeOf<typeof PLAN_SCHEDULE>
  /**
   * For `PLAN_SCHEDULE.WEEKDAYS`, the weekdays from 1 (Monday) to 7. For `PLAN_SCHEDULE.MONTHLY`, a single number: how
   * often a month.
   */
  signFrequency?: Array<number | string>
  type?: CodeOf<typeof PLAN_TYPE>
}

// Check-ins

interface PlanComment {
  nickname?: string
  content?: string
}

/** A check-in of a member, with its comments. */
export interface PlanCheckIn {
  id: number
  nickname?: string
  headImgUrl?: string
  /** How long ago the check-in was, as text. */
  fromNow?: string
  content?: string
  imageList?: string[]
  /** Whether the user likes the check-in. */
  isPraise?: Flag
  praiseCount?: number
  commentCount?: number
  planCommentVOList?: PlanComment[]

  // The post about the check-in in the learning circle

  /** Whether the user can moderate the post. */
  adminIdentity?: Flag
  postId?: number
  forumId?: number
  /** 1 if a moderator has featured the post. */
  picked?: number | string
  postStatus?: CodeOf<typeof POST_STATUS> | string
  /** Only set for personal plans. The app then doesn't let moderators pin or feature the post. */
  goalId?: number | string
}

/** One of the user's own check-ins, in the calendar for all plans. */
export interface OwnCheckIn {
  /** In ms. */
  time: number
  image?: string
  cateName?: string
}

/** The days that a calendar marks. */
export interface CheckInDates {
  dateList?: ServerTime[]
}

/** A member, and whether they have checked in on the requested day. */
export interface PlanMemberStatus {
  userId: number
  image?: string
  name?: string
  /** `DUE` if the member hasn't checked in on the requested day. Any other value means that they have. */
  planButtonState?: CodeOf<typeof PLAN_BUTTON>
}

/** All members of a shared plan, and which of them have checked in on the requested day. */
export interface PlanDayRoster {
  /** The number of members who have checked in. */
  accomplishNum?: number
  /** The number of members. */
  peopleNum?: number
  /** Whether the user has created the plan. */
  isCreate?: Flag
  cateId?: number
  planDateList?: PlanMemberStatus[]
}

export interface PlanRankRow {
  headImgUrl?: string
  nickname?: string
  /** The number of drops (水滴), which members get for their check-ins. */
  planRainNum?: number
  /** The number of days with check-ins. */
  dayNum?: number
  /** The number of check-ins. */
  frequencyNum?: number
}

export interface PlanRanking {
  rankList?: PlanRankRow[]
  /** 0 if the user is not in the ranking. */
  myRank?: number
  myHeadImgUrl?: string
  myNickname?: string
  /** The number of the user's drops. */
  planRainNum?: number
}

// The platform's names for these types.
export type { PlanCheckIn as PlanLogEntry, OwnCheckIn as MyDayCheckIn }
