/*
 * Declares one exported endpoint for each server route, by passing the path and, where a result is
 * expected, its type to `endpoint`. The routes cover food diaries, health archives and plans, with
 * a few for sharing and videos. The version is part of each path, so changing it for one route
 * leaves its neighbours as they are. The type arguments exist only at compile time: TypeScript
 * doesn't check that the server's reply has that shape. No declaration here depends on another, so
 * their order doesn't matter.
 */
import { endpoint } from './endpoint'
import type {
  ArchiveEntryDetail,
  ArchiveEntryRow,
  ArchiveList,
  ArchiveQuestionnaire,
  ArchiveSaved,
  Consultee,
  ConsulteeList,
  VolunteerList,
  VolunteerProfile,
  VolunteerStatus,
} from './records/archives'
import type { SharerInvitation } from './records/account'
import type { TextVerdict } from './records/common'
import type { FoodCategory, FoodDates, FoodDaySummary, FoodDetail, FoodItem } from './records/diet'
import type {
  CheckInDates,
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
import type { SelectionActivityShare } from './records/referral'

/** Endpoints for food diaries, health archives and plans. */

export const getSelectionActivityShare = endpoint<SelectionActivityShare>(
  '/vlmr/web/activity/v3.7/getSelectionActivityShare',
)

/**
 * Without a type argument, the default of `endpoint` decides the result type, here and in the
 * other bare declarations below.
 */
export const getFoodCollect = endpoint('/vlmr/web/activity/4.0.500/food/getFoodCollect')
/**
 * Typed as dates, in spite of "flag" in the name.
 */
export const getFoodDataFlag = endpoint<FoodDates>('/vlmr/web/activity/4.0.500/food/getFoodDataFlag')
export const getFoodDataType = endpoint<FoodCategory[]>('/vlmr/web/activity/4.0.500/food/getFoodDataType')
export const getFoodInfo = endpoint<FoodDetail>('/vlmr/web/activity/4.0.500/food/getFoodInfo')
export const getFoodList = endpoint<FoodItem[]>('/vlmr/web/activity/4.0.500/food/getFoodList')
export const selectFood = endpoint('/vlmr/web/activity/4.0.500/food/selectFood')
/**
 * Shares its result type with `submitPlan`, so a change to `TextVerdict` affects the callers of
 * both.
 */
export const publishWorks = endpoint<TextVerdict>('/vlmr/web/activity/4.0.500/food/publishWorks')
export const foodHomePage = endpoint<FoodDaySummary>('/vlmr/web/activity/4.0.500/food/foodHomePage')
/**
 * `image` is optional, so callers have to cope with a result that lacks it.
 */
export const foodGramCalculate = endpoint<{ image?: string }>('/vlmr/web/activity/4.0.500/food/foodGramCalculate')
export const foodHomePageList = endpoint<FoodItem[]>('/vlmr/web/activity/4.0.500/food/foodHomePageList')

/**
 * The routes from here to `getVolunteerList` are also declared in `archives.ts`, so a changed path
 * has to be changed in both. Where the type includes null, check for it before reading a field.
 */
export const getVolunteer = endpoint<VolunteerStatus | null>('/vlmr/web/activity/4.0.700/getVolunteer')
/**
 * `archives.ts` types the result of this same route as `SaveEntryResponse`, so the type a caller
 * sees depends on which module it imports.
 */
export const archivesAddOrUpdate = endpoint<ArchiveSaved | null>('/vlmr/web/activity/4.0.700/archivesAddOrUpdate')
export const fillInArchives = endpoint<ArchiveQuestionnaire | null>('/vlmr/web/activity/4.0.700/fillInArchives')
/**
 * One archive entry, whereas the similarly named `getConsultContent` returns a consultee.
 */
export const getConsultContentInfo = endpoint<ArchiveEntryDetail | null>(
  '/vlmr/web/activity/4.0.700/getConsultContentInfo',
)
export const getVolunteerInfo = endpoint<VolunteerProfile | null>('/vlmr/web/activity/4.0.700/getVolunteerInfo')
export const addOrUpdateVlVolunteerInfo = endpoint('/vlmr/web/activity/4.0.700/addOrUpdateVlVolunteerInfo')
export const getArchivesList = endpoint<ArchiveList | null>('/vlmr/web/activity/4.0.700/getArchivesList')
export const getConsultArchivesList = endpoint<ArchiveEntryRow[] | null>(
  '/vlmr/web/activity/4.0.700/getConsultArchivesList',
)
export const getConsultPersonnelList = endpoint<ConsulteeList | null>(
  '/vlmr/web/activity/4.0.700/getConsultPersonnelList',
)
export const getConsultContent = endpoint<Consultee | null>('/vlmr/web/activity/4.0.700/getConsultContent')
/**
 * The doubled "AddOrUpdate" is also in the route, so the path has to keep it.
 */
export const addOrUpdateAddOrUpdateConsult = endpoint('/vlmr/web/activity/4.0.700/addOrUpdateAddOrUpdateConsult')

export const getVolunteerList = endpoint<VolunteerList | null>('/vlmr/web/activity/4.0.800/getVolunteerList')

export const getCreationPlanList = endpoint<PlanTemplates>('/vlmr/web/activity/4.0.800/getCreationPlanList')
export const getUserPlanInfo = endpoint<PlanInfo>('/vlmr/web/activity/4.0.800/getUserPlanInfo')
export const addOrUpdatePlanInfo = endpoint('/vlmr/web/activity/4.0.800/addOrUpdatePlanInfo')
export const getPlanDetails = endpoint<PlanDetail>('/vlmr/web/activity/4.0.800/getPlanDetails')
export const getPlanLog = endpoint<PlanLogEntry[]>('/vlmr/web/activity/4.0.800/getPlanLog')
export const getUserPlanLog = endpoint<PlanLogEntry[]>('/vlmr/web/activity/4.0.800/getUserPlanLog')
export const getPlanExplain = endpoint<{ content?: string }>('/vlmr/web/activity/4.0.800/getPlanExplain')
/**
 * Has the same result type as `getDataRainList`, but the routes differ, so the two aren't
 * interchangeable.
 */
export const getPlanRainList = endpoint<PlanRanking>('/vlmr/web/activity/4.0.800/getPlanRainList')
/**
 * Three similar names differ in their results: this one gives a single roster, `getPlanDataDate`
 * an array of check-ins, and `getDataDate` a `CheckInDates` object.
 */
export const getPlanDate = endpoint<PlanDayRoster>('/vlmr/web/activity/4.0.800/getPlanDate')
export const getPlanDataDate = endpoint<MyDayCheckIn[]>('/vlmr/web/activity/4.0.800/getPlanDataDate')
export const getDataRainList = endpoint<PlanRanking>('/vlmr/web/activity/4.0.800/getDataRainList')
export const getDataDate = endpoint<CheckInDates>('/vlmr/web/activity/4.0.800/getDataDate')
/**
 * Yields plan summaries, not single check-ins, in spite of the name.
 */
export const getUserClockInList = endpoint<PlanSummary[]>('/vlmr/web/activity/4.0.800/getUserClockInList')
export const getUserPlanList = endpoint<UserPlans>('/vlmr/web/activity/4.0.800/getUserPlanList')
export const addPlan = endpoint('/vlmr/web/activity/4.0.800/addPlan')
export const deletePlan = endpoint('/vlmr/web/activity/4.0.800/deletePlan')
export const submitPlan = endpoint<TextVerdict>('/vlmr/web/activity/4.0.800/submitPlan')
export const planUserLogComment = endpoint('/vlmr/web/activity/4.0.800/planUserLogComment')
export const planUserLogLike = endpoint('/vlmr/web/activity/4.0.800/planUserLogLike')
export const verifyPlan = endpoint('/vlmr/web/activity/4.0.800/verifyPlan')

export const getVideoMarkQRCode = endpoint<SharerInvitation>('/vlmr/web/activity/4.0.900/getVideoMarkQRCode')
/**
 * The result is itself a boolean, so false is an ordinary answer and not a sign of a failed
 * request.
 */
export const getVideoMarkTwiceAffirm = endpoint<boolean>('/vlmr/web/activity/4.0.900/getVideoMarkTwiceAffirm')
