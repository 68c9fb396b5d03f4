import { POST, type Fields } from '@/apis/http'

export const getSelectionActivityShare = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/v3.7/getSelectionActivityShare', body)

export const getFoodCollect = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/getFoodCollect', body)
export const getFoodDataFlag = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/getFoodDataFlag', body)
export const getFoodDataType = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/getFoodDataType', body)
export const getFoodInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.500/food/getFoodInfo', body)
export const getFoodList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.500/food/getFoodList', body)
export const selectFood = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.500/food/selectFood', body)
export const publishWorks = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/publishWorks', body)
export const foodHomePage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/foodHomePage', body)
export const foodGramCalculate = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/foodGramCalculate', body)
export const foodHomePageList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.500/food/foodHomePageList', body)

export const getVolunteer = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.700/getVolunteer', body)
export const archivesAddOrUpdate = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/archivesAddOrUpdate', body)
export const fillInArchives = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.700/fillInArchives', body)
export const getConsultContentInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/getConsultContentInfo', body)
export const getVolunteerInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/getVolunteerInfo', body)
export const addOrUpdateVlVolunteerInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/addOrUpdateVlVolunteerInfo', body)
export const getArchivesList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/getArchivesList', body)
export const getConsultArchivesList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/getConsultArchivesList', body)
export const getConsultPersonnelList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/getConsultPersonnelList', body)
export const getConsultContent = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/getConsultContent', body)
export const addOrUpdateAddOrUpdateConsult = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.700/addOrUpdateAddOrUpdateConsult', body)

export const getVolunteerList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getVolunteerList', body)

export const getCreationPlanList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getCreationPlanList', body)
export const getUserPlanInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getUserPlanInfo', body)
export const addOrUpdatePlanInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/addOrUpdatePlanInfo', body)
export const getPlanDetails = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/getPlanDetails', body)
export const getPlanLog = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/getPlanLog', body)
export const getUserPlanLog = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/getUserPlanLog', body)
export const getPlanExplain = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/getPlanExplain', body)
export const getPlanRainList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getPlanRainList', body)
export const getPlanDate = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/getPlanDate', body)
export const getPlanDataDate = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getPlanDataDate', body)
export const getDataRainList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getDataRainList', body)
export const getDataDate = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/getDataDate', body)
export const getUserClockInList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getUserClockInList', body)
export const getUserPlanList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/getUserPlanList', body)
export const addPlan = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/addPlan', body)
export const deletePlan = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/deletePlan', body)
export const submitPlan = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/submitPlan', body)
export const planUserLogComment = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/planUserLogComment', body)
export const planUserLogLike = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.800/planUserLogLike', body)
export const verifyPlan = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/activity/4.0.800/verifyPlan', body)

export const getVideoMarkQRCode = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.900/getVideoMarkQRCode', body)
export const getVideoMarkTwiceAffirm = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/activity/4.0.900/getVideoMarkTwiceAffirm', body)
