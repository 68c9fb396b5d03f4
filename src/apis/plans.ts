/** Endpoints for plans, in which users check in every day, and for the older goals. */

import { endpoint } from './endpoint'
import type { TextVerdict } from './records/common'
import type {
  CheckInDates,
  GoalLog,
  GoalProgress,
  GoalRanking,
  LegacyGoal,
  MyDayCheckIn,
  PlanDayRoster,
  PlanDetail,
  PlanInfo,
  PlanLogEntry,
  PlanRanking,
  PlanSummary,
  PlanTemplates,
  UserPlans,
} from './records/plans'

export const getPlanLog = endpoint<PlanLogEntry[]>('/vlmr/web/activity/4.0.800/getPlanLog')
export const getUserPlanLog = endpoint<PlanLogEntry[]>('/vlmr/web/activity/4.0.800/getUserPlanLog')
export const submitPlan = endpoint<TextVerdict>('/vlmr/web/activity/4.0.800/submitPlan')
export const planUserLogComment = endpoint('/vlmr/web/activity/4.0.800/planUserLogComment')
export const planUserLogLike = endpoint('/vlmr/web/activity/4.0.800/planUserLogLike')

/** Checks in for a goal. */
export const submitClock = endpoint('/vlmr/web/study/v1.0/submitClock')
export const getGoalList = endpoint<LegacyGoal[]>('/vlmr/web/study/v1.0/getGoalList')
export const getGoalDetail = endpoint<LegacyGoal>('/vlmr/web/study/v1.0/getGoalDetail')
export const addGoal = endpoint('/vlmr/web/study/v1.0/addGoal')
export const deleteGoal = endpoint('/vlmr/web/study/v1.0/deleteGoal')
export const getRankDetail = endpoint<GoalProgress>('/vlmr/web/study/v1.0/getRankDetail')
export const getRankList = endpoint<GoalRanking>('/vlmr/web/study/v1.0/getRankList')
export const getClockLog = endpoint<GoalLog>('/vlmr/web/study/v1.0/getClockLog')

export const getCreationPlanList = endpoint<PlanTemplates>('/vlmr/web/activity/4.0.800/getCreationPlanList')
export const getUserPlanInfo = endpoint<PlanInfo>('/vlmr/web/activity/4.0.800/getUserPlanInfo')
export const addOrUpdatePlanInfo = endpoint('/vlmr/web/activity/4.0.800/addOrUpdatePlanInfo')
export const getPlanDetails = endpoint<PlanDetail>('/vlmr/web/activity/4.0.800/getPlanDetails')
export const getPlanExplain = endpoint<{ content?: string }>('/vlmr/web/activity/4.0.800/getPlanExplain')
export const getUserClockInList = endpoint<PlanSummary[]>('/vlmr/web/activity/4.0.800/getUserClockInList')
export const getUserPlanList = endpoint<UserPlans>('/vlmr/web/activity/4.0.800/getUserPlanList')
export const addPlan = endpoint('/vlmr/web/activity/4.0.800/addPlan')
export const deletePlan = endpoint('/vlmr/web/activity/4.0.800/deletePlan')
export const verifyPlan = endpoint('/vlmr/web/activity/4.0.800/verifyPlan')

export const getPlanRainList = endpoint<PlanRanking>('/vlmr/web/activity/4.0.800/getPlanRainList')
export const getPlanDate = endpoint<PlanDayRoster>('/vlmr/web/activity/4.0.800/getPlanDate')
export const getPlanDataDate = endpoint<MyDayCheckIn[]>('/vlmr/web/activity/4.0.800/getPlanDataDate')
export const getDataRainList = endpoint<PlanRanking>('/vlmr/web/activity/4.0.800/getDataRainList')
export const getDataDate = endpoint<CheckInDates>('/vlmr/web/activity/4.0.800/getDataDate')
