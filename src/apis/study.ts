import { POST, type Fields, type RequestOptions } from '@/apis/http'
import { storage } from '@/platform/storage'

export const getAudioList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getAudioList', body)
export const getAudioDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getAudioDetail', body)
export const getUserLeaveMessage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getUserLeaveMessage', body)
export const praiseLesson = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/praiseLesson', body)
export const selectHomeworkStaging = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/selectHomeworkStaging', body)
export const saveOrUpdateHomeworkStaging = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/saveOrUpdateHomeworkStaging', body)
export const getArticleList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getArticleList', body)
export const getArticleDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getArticleDetail', body)
export const getVideoList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getVideoList', body)
export const getVideoDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getVideoDetail', body)

export const submitClock = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/submitClock', body)
export const getGoalList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getGoalList', body)
export const getGoalDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getGoalDetail', body)
export const addGoal = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/addGoal', body)
export const deleteGoal = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/deleteGoal', body)
export const getRankDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getRankDetail', body)
export const getRankList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getRankList', body)
export const getClockLog = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getClockLog', body)

/** Tells the server, too, how the member came to this item: from a search, by a gift. */
export function submitLesson<T = unknown>(body: Fields = {}) {
  const source = storage.get<{ subTypeOfResource?: number | string; pkId?: number | string }>('subTypeOfResource')
  const isSameItem = source?.pkId !== undefined && String(source.pkId) === String(body.pkId)
  const subTypeOfResource = isSameItem ? (source.subTypeOfResource ?? '') : ''
  return POST<T>('/vlmr/web/study/v1.0/submitLesson', { ...body, subTypeOfResource })
}

export const getCourseList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getCourseList', body)
export const getCourseDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getCourseDetail', body)
export const getPublicLectureList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getPublicLectureList', body)
export const getPublicLectureDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getPublicLectureDetail', body)
export const TeacherColumn = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/TeacherColumn', body)
export const getFamousTeacherCourseList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getFamousTeacherCourseList', body)
export const TeacherBrief = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/TeacherBrief', body)

export const getActivityLecturerList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getActivityLecturerList', body)
export const getActivityCommentList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getActivityCommentList', body)
export const addClickScore = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/vlmr/web/study/v1.0/addClickScore', body, options)
export const submitActivityComment = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/submitActivityComment', body)
export const addPlayAllScore = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/vlmr/web/study/v1.0/addPlayAllScore', body, options)
export const addPlayScore = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/addPlayScore', body)

export const getGivingCourseDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getGivingCourseDetail', body)
export const getTeacherDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getTeacherDetail', body)
export const generateOrderNO = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/generateOrderNO', body)
export const givingLesson = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/givingLesson', body)
export const searchForMain = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/searchForMain', body)
export const isReceive = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/isReceive', body)
export const collectGiftPackage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/collectGiftPackage', body)
export const getGiftPackageList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getGiftPackageList', body)
export const pushQRCode = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/pushQRCode', body)

export const checkUserPhoneNotExists = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/checkUserPhoneNotExists', body)
export const favoritesList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/favoritesList', body)
export const addFavorites = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/addFavorites', body)
export const removeFavorites = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/removeFavorites', body)
export const addPlayCounts = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/addPlayCounts', body)
export const lockFans = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/lockFans', body)

export const pushQRCodeIOS = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/pushQRCodeIOS', body)
export const getMyTicketDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getMyTicketDetail', body)
export const trainingGenerateOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/trainingGenerateOrder', body)
export const closeOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/closeOrder', body)
export const getUnpaidOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getUnpaidOrder', body)

export const getZarvicCourseList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getZarvicCourseList', body)
export const judgeZarvicTrainingClickCourse = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/judgeZarvicTrainingClickCourse', body)
export const getZarvicTrainingShareStageInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getZarvicTrainingShareStageInfo', body)
export const zarvicCourseDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/zarvicCourseDetail', body)
export const saveZarvicMessageLike = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/saveZarvicMessageLike', body)
export const getZarvicTrainingIntroduction = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getZarvicTrainingIntroduction', body)

export const pushQRCodeTeam = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/pushQRCodeTeam', body)
export const getMainListSecond = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/getMainListSecond', body)
export const getSpecialAudioDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v1.0/getSpecialAudioDetail', body)

export const reportPopupEvent = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/vlmr/web/study/4.4.397/reportPopupEvent', body, options)
export const getViewCount = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getViewCount', body)

export const getTrainingTicketDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/getTrainingTicketDetail', body)
export const getTrainingTicketUserStatus = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/getTrainingTicketUserStatus', body)
export const getBuyTicketExplain = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getBuyTicketExplain', body)
export const buyTicketCheck = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/buyTicketCheck', body)

export const getLotteryActivityDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/getLotteryActivityDetail', body)
export const getLotteryResultList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/getLotteryResultList', body)
export const getLotteryTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getLotteryTicket', body)
export const getYearReport = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getYearReport', body)

export const getAnswerActivityDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/getAnswerActivityDetail', body)
export const getAnswerTopicList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getAnswerTopicList', body)
export const getAnswerResultList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getAnswerResultList', body)
export const saveTopicStatus = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/saveTopicStatus', body)
export const getAnswerTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getAnswerTicket', body)

export const getTeamGivingCourseDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/getTeamGivingCourseDetail', body)
export const teamGivingLesson = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/teamGivingLesson', body)
export const addHomeworkBlacklist = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/addHomeworkBlacklist', body)
export const columnProfile = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/columnProfile', body)
export const getColumnRelative = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getColumnRelative', body)
export const getPromoteList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getPromoteList', body)
export const teamInvitePoster = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/teamInvitePoster', body)

export const buyFreeVip = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/buyFreeVip', body)
export const messageValid = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/messageValid', body)
export const getTrainingCampList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getTrainingCampList', body)

export const getTrainingList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/zarvic/getTrainingList', body)
export const unlockQuestion = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/answer/unlockQuestion', body)

export const getTeamColumnList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.200/getTeamColumnList', body)
export const getTeamColumnIntroduce = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.200/getTeamColumnIntroduce', body)
export const getTeamCourseList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.200/getTeamCourseList', body)
export const getTeamCourseDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.200/getTeamCourseDetail', body)
export const getTeamHomeworkFunction = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.200/getTeamHomeworkFunction', body)

export const generatePracticeOrderNo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.300/generatePracticeOrderNo', body)
export const getTeamVideoList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.600/getTeamVideoList', body)
export const getTeamVideoDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v3.7.600/getTeamVideoDetail', body)

export const getVideoRecommendList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/3.9.100/getVideoRecommendList', body)
export const videoPraise = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/3.9.100/videoPraise', body)
export const shortVideoResourceBanned = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/3.9.100/shortVideoResourceBanned', body)
export const videoCollectionList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/3.9.100/videoCollectionList', body)
export const videoShare = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/3.9.100/videoShare', body)

export const getCategoryList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/4.0.300/getCategoryList', body)
export const getVideoSearchList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.0.300/getVideoSearchList', body)
export const getMainRankList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v4.0.400/getMainRankList', body)
export const getQuickLinkList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.0.500/getQuickLinkList', body)
export const getStudentMainList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.0.800/getStudentMainList', body)
export const forgetThePassword = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.1.100/forgetThePassword', body)
export const getWeeklyUpdatesScreen = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.1.405/getWeeklyUpdatesScreen', body)
export const getWeeklyUpdates = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.1.405/getWeeklyUpdates', body)
export const getPopularVideos = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.1.500/getPopularVideos', body)
export const userFiring = <T = unknown>() => POST<T>('/vlmr/web/study/4.1.470/userFiring')
export const getTrainList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/4.1.440/getTrainList', body)

export const getLiveInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getBroadCastInfo', body)
export const getLiveCourse = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/getBroadcastPromotionList', body)
export const getList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/v1.0/countryCode', body)
export const zarvicSubmitAnswer = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/study/answer/submitAnswer', body)
export const examRegistrationReview = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/v4.3.700/getWonderfulList', body)
export const completeCourse = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/vlmr/web/study/course/complete', body, options)
export const getTrainAccMealConfig = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.4.360/accMeal/config', body)
export const createTrainAccMealOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.4.360/accMeal/order/create', body)
export const getTrainAccMealOrderDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.4.360/accMeal/order/detail', body)
export const cancelTrainAccMealOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/study/4.4.360/accMeal/order/cancel', body)

export const addVideoPlayCount = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/v1.0/addVideoPlayCount', body)

export const getSearchCourseList = <T = unknown>(body?: Fields) => POST<T>('/study/v1.0/getSearchCourseList', body)

export const loadCoachPermission = <T = unknown>(body?: Fields) => POST<T>('/study/train/loadCoachPermission', body)
