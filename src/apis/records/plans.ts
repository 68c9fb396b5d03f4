import type { Flag } from './common'

/** What the button of a plan offers to the user today. */
export const PLAN_BUTTON = {
  /** The user can check in. */
  DUE: 1,
  /** The user has checked in. */
  DONE: 2,
  /** The user has checked in, and can do so again. */
  AGAIN: 3,
  /** The plan has no check-in today. */
  NONE: 4,
  /** The user isn't a member of the plan. */
  JOIN: 5,
} as const
export const PLAN_TYPE = { PERSONAL: 1, SHARED: 2 } as const
export const SIGN_TYPE = { WEEKDAYS: 1, MONTHLY: 2 } as const
/** Whether a check-in is also posted to the learning circle. */
export const CHECK_IN_STATE = { POSTED_TO_CIRCLE: 1, NOT_POSTED: 2 } as const
/** Which check-ins a calendar marks. */
export const CALENDAR_MARKS = { ALL_MEMBERS: 1, OWN_IN_PLAN: 2, OWN: 3 } as const
/** The server's error code for a user who wants to join a plan twice. */
export const ALREADY_JOINED = 380018

export type PlanType = (typeof PLAN_TYPE)[keyof typeof PLAN_TYPE]

interface PlanSwitches {
  /** A check-in requires photos. */
  isUpload?: Flag
  /** Members can check in several times a day. */
  isSignMany?: Flag
  /** All members can invite others, not only the creator. */
  isAll?: Flag
}

export interface PlanSummary {
  planId: number
  name?: string
  image?: string
  type?: number
  dayNum?: number
  /** The hours between which the plan accepts check-ins, such as `8,20`. Empty if it always does. */
  signTime?: string
  isUpload?: Flag
  planButtonState?: number
}

export interface UserPlans {
  personalPlanList?: PlanSummary[]
  sharePlanList?: PlanSummary[]
}

export interface PlanMember {
  image?: string
  nickname?: string
}

export interface PlanDetail extends PlanSwitches {
  planName?: string
  planImage?: string
  /** The id of the template from which the plan was made. */
  cateId?: number
  /** The user has created the plan. */
  isCreate?: Flag
  planButtonState?: number
  signTime?: string
  signType?: number
  type?: number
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
 * A template. If the user has a plan of it, the record also contains the plan's settings. Unlike elsewhere, hours and days
 * are lists.
 */
export interface PlanInfo extends PlanSwitches {
  name?: string
  image?: string
  content?: string
  signTime?: Array<number | string>
  signType?: number
  signFrequency?: Array<number | string>
  type?: number
}

interface PlanComment {
  nickname?: string
  content?: string
}

export interface PlanLogEntry {
  id: number
  nickname?: string
  headImgUrl?: string
  fromNow?: string
  content?: string
  imageList?: string[]
  isPraise?: Flag
  praiseCount?: number
  commentCount?: number
  planCommentVOList?: PlanComment[]
  /** The user may moderate the post about the check-in, which the following fields describe. */
  adminIdentity?: Flag
  goalId?: number | string
  picked?: number | string
  postStatus?: number | string
  postId?: number
  forumId?: number
}

export interface PlanRankRow {
  headImgUrl?: string
  nickname?: string
  /** The number of drops (水滴). */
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
  planRainNum?: number
}

export interface PlanParticipant {
  userId: number
  image?: string
  name?: string
  planButtonState?: number
}

export interface PlanDayRoster {
  accomplishNum?: number
  peopleNum?: number
  isCreate?: Flag
  cateId?: number
  planDateList?: PlanParticipant[]
}

export interface MyDayCheckIn {
  time: number
  image?: string
  cateName?: string
}

export interface CheckInDates {
  dateList?: Array<number | string>
}

/** Goals are older than plans. There is a fixed list of them, from which users choose. */
export interface LegacyGoal {
  id: number
  title?: string
  totalCount?: number
  /** The user has chosen the goal. */
  added?: Flag
  grayImgPath?: string
  lightImgPath?: string
  content?: string
}

/** The user's progress with a goal. */
export interface GoalProgress {
  goalId?: number
  lightImgPath?: string
  totalCount?: number
  /** The user has checked in today. */
  clockInState?: Flag
  accumulatedDay?: number
  accumulatedPoint?: number
  /** When check-ins are accepted, such as `06:30-08:05`. */
  timeLimit?: string
  /** The same times as numbers: 6.3 is 06:30. They take precedence over `timeLimit`. */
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
  userRankMap?: GoalRankRow & { rank?: number }
  rankList?: GoalRankRow[]
}

/** The days are numbers with eight digits, such as 20240505. */
export interface GoalLog {
  minClockDate?: number | string
  clockDate?: Array<number | string>
}
