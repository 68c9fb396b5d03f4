/**
 * Endpoints for plans: habits that users practice with regular check-ins. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { TextVerdict } from './records/common'
import type {
  CheckInDates,
  OwnCheckIn,
  PlanDayRoster,
  PlanDetail,
  PlanTemplateDetail,
  PlanCheckIn,
  PlanRanking,
  PlanSummary,
  PlanTemplates,
  UserPlans,
} from './records/plans'
import type { GoalLog, GoalProgress, GoalRanking, LegacyGoal } from './records/goals'

// Plans

/** All plans of the user. */
export const getUserPlanList = endpoint<UserPlans>('/vlmr/web/activity/4.0.800/getUserPlanList')
/** The plans in which the user can check in today, or has already done so. */
export const getUserClockInList = endpoint<PlanSummary[]>('/vlmr/web/activity/4.0.800/getUserClockInList')
export const getPlanDetails = endpoint<PlanDetail>('/vlmr/web/activity/4.0.800/getPlanDetails')
/** How plans work. */
export const getPlanExplain = endpoint<{ content?: string }>('/vlmr/web/activity/4.0.800/getPlanExplain')
/** The templates for a new plan. */
export const getCreationPlanList = endpoint<PlanTemplates>('/vlmr/web/activity/4.0.800/getCreationPlanList')
/** A template, with the settings of the user's plan if there is one. */
export const getUserPlanInfo = endpoint<PlanTemplateDetail>('/vlmr/web/activity/4.0.800/getUserPlanInfo')
/** Creates a plan, or changes its settings. Returns the id of the plan. */
export const addOrUpdatePlanInfo = endpoint<number | null>('/vlmr/web/activity/4.0.800/addOrUpdatePlanInfo')
/** Joins the plan of another user. */
export const addPlan = endpoint('/vlmr/web/activity/4.0.800/addPlan')
/** Rejects if the user isn't a member of the plan. */
export const verifyPlan = endpoint('/vlmr/web/activity/4.0.800/verifyPlan')
/**
 * With a `userCode`, removes this member from the plan. Without one, deletes the plan if the user has created it, and
 * otherwise leaves it.
 */
export const deletePlan = endpoint('/vlmr/web/activity/4.0.800/deletePlan')

// Check-ins, which the server calls "log" and "clock"

/** Checks in. */
export const submitPlan = endpoint<TextVerdict>('/vlmr/web/activity/4.0.800/submitPlan')
/** The check-ins of all members. */
export const getPlanLog = endpoint<PlanCheckIn[]>('/vlmr/web/activity/4.0.800/getPlanLog')
/** The user's own check-ins on a day. */
export const getUserPlanLog = endpoint<PlanCheckIn[]>('/vlmr/web/activity/4.0.800/getUserPlanLog')
/** Writes a comment on a check-in. */
export const planUserLogComment = endpoint('/vlmr/web/activity/4.0.800/planUserLogComment')
/** Likes a check-in, or takes the like back. */
export const planUserLogLike = endpoint('/vlmr/web/activity/4.0.800/planUserLogLike')

// Statistics. In two names, "rain" stands for "ranking".

/** The members of a plan, and who has checked in on a day. */
export const getPlanDate = endpoint<PlanDayRoster>('/vlmr/web/activity/4.0.800/getPlanDate')
/** The user's check-ins in all plans on a day. */
export const getPlanDataDate = endpoint<OwnCheckIn[]>('/vlmr/web/activity/4.0.800/getPlanDataDate')
/** The days that a calendar marks, because they have a check-in. */
export const getDataDate = endpoint<CheckInDates>('/vlmr/web/activity/4.0.800/getDataDate')
/** The ranking in one plan. */
export const getPlanRainList = endpoint<PlanRanking>('/vlmr/web/activity/4.0.800/getPlanRainList')
/** The ranking in all plans. */
export const getDataRainList = endpoint<PlanRanking>('/vlmr/web/activity/4.0.800/getDataRainList')

// Goals, the older version of plans

/** All goals that the platform offers. */
export const getGoalList = endpoint<LegacyGoal[]>('/vlmr/web/study/v1.0/getGoalList')
export const getGoalDetail = endpoint<LegacyGoal>('/vlmr/web/study/v1.0/getGoalDetail')
/** The user begins with a goal. */
export const addGoal = endpoint('/vlmr/web/study/v1.0/addGoal')
/** The user gives a goal up. */
export const deleteGoal = endpoint('/vlmr/web/study/v1.0/deleteGoal')
/** Checks in. */
export const submitClock = endpoint('/vlmr/web/study/v1.0/submitClock')
/** The user's progress with a goal. */
export const getRankDetail = endpoint<GoalProgress>('/vlmr/web/study/v1.0/getRankDetail')
/** The days on which the user has checked in. */
export const getClockLog = endpoint<GoalLog>('/vlmr/web/study/v1.0/getClockLog')
export const getRankList = endpoint<GoalRanking>('/vlmr/web/study/v1.0/getRankList')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  getDataRainList as getOverallRanking,
  getPlanRainList as getPlanRanking,
  getUserPlanInfo as getPlanTemplate,
  submitClock as checkInForGoal,
  verifyPlan as checkMembership,
}
