import type { Flag } from './common'

/** Where a member stands with a plan today. */
export const BUTTON = { DUE: 1, DONE: 2, AGAIN: 3, NONE: 4, JOIN: 5 } as const
export const PLAN_TYPE = { PERSONAL: 1, SHARED: 2 } as const
export const SIGN_TYPE = { WEEKDAYS: 1, MONTHLY: 2 } as const
/** Whether a check-in also goes into the learning circle. */
export const CHECK_IN = { POSTED: 1, ONLY: 2 } as const
/** Whose check-ins a calendar marks. */
export const MARKS_OF = { PLAN: 1, MINE_IN_PLAN: 2, MINE: 3 } as const
export const ALREADY_JOINED = 380018

export type PlanType = (typeof PLAN_TYPE)[keyof typeof PLAN_TYPE]

interface PlanSwitches {
  /** A check-in needs photos. */
  isUpload?: Flag
  /** Several check-ins a day. */
  isSignMany?: Flag
  /** Every member may invite. */
  isAll?: Flag
}

export interface PlanSummary {
  planId: number
  name?: string
  image?: string
  type?: number
  dayNum?: number
  /** The hours in which check-ins are taken, such as "8,20"; empty for any. */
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
  /** The template that it was made from. */
  cateId?: number
  isCreate?: Flag
  planButtonState?: number
  signTime?: string
  signType?: number
  type?: number
  /** Its creator. */
  userName?: string
  peopleNum?: number
  /** Members with a check-in today. */
  accomplishNum?: number
  /** Days on which the viewer has checked in. */
  accomplishDayNum?: number
  userVOList?: PlanMember[]
}

export interface PlanTemplate {
  cateId: number
  name?: string
  image?: string
  /** 1 once the member has a plan of it. */
  status?: number
}

export interface PlanTemplates {
  recommendList?: PlanTemplate[]
  allList?: PlanTemplate[]
}

/** A template, with the settings of the member's plan where there is one. Hours and days are lists here. */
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
  /** The viewer may moderate its post, which the fields below describe. */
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
  /** Drops. */
  planRainNum?: number
  dayNum?: number
  frequencyNum?: number
}

export interface PlanRanking {
  rankList?: PlanRankRow[]
  /** 0 for a viewer without a rank. */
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

/** The older goals: fixed ones, kept by many. */
export interface LegacyGoal {
  id: number
  title?: string
  totalCount?: number
  added?: Flag
  grayImgPath?: string
  lightImgPath?: string
  content?: string
}

export interface GoalStanding {
  goalId?: number
  lightImgPath?: string
  totalCount?: number
  clockInState?: Flag
  accumulatedDay?: number
  accumulatedPoint?: number
  /** "06:30-08:05". */
  timeLimit?: string
  /** Bounds as hours.minutes, which count over `timeLimit`. */
  startTime?: number
  endTime?: number
  /** When today's check-in was made. */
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

/** Days as eight digits: 20240505. */
export interface GoalLog {
  minClockDate?: number | string
  clockDate?: Array<number | string>
}
