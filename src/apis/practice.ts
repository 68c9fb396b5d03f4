import { GET, POST, type Fields, type RequestOptions } from '@/apis/http'

export const getMessageList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getMessageList', body)
export const getGradeByStudent = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getGradeByStudent', body)
export const sendFish = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/sendFish', body)
export const geSendFishMessage = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/geSendFishMessage', body)
export const getPracticeMainList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPracticeMainList', body)

export const practiceCourseDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/practiceCourseDetail', body)
export const courseHomeworkList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/courseHomeworkList', body)
export const getIntegralRule = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getIntegralRule', body)
export const getPracticeShareList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPracticeShareList', body)

export const getAssistantStudentTopic = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getAssistantStudentTopic', body)
export const checkTopic = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/checkTopic', body)
export const saveTopicShareComment = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/saveTopicShareComment', body)
export const practiceShareComment = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/practiceShareComment', body)
export const practiceTopicMain = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/practiceTopicMain', body)
export const practiceTopicAnswer = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/practiceTopicAnswer', body)
export const practiceTopicAnswerComment = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/practiceTopicAnswerComment', body)
export const practiceShareMain = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/practiceShareMain', body)

export const getStudentRankList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getStudentRankList', body)
export const saveTopicResult = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/saveTopicResult', body)
export const saveOrUpdateShare = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/saveOrUpdateShare', body)
export const saveOrUpdateShareDraft = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/saveOrUpdateShareDraft', body)
export const saveHomework = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/saveHomework', body)
export const saveStudyTime = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/saveStudyTime', body)
export const saveFullStudy = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/saveFullStudy', body)
export const saveHomeworkDraft = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/saveHomeworkDraft', body)
export const getHomeworkDraft = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getHomeworkDraft', body)

export const getStudentSendFishDetailed = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getStudentSendFishDetailed', body)
export const getStudentIntegralDetailed = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getStudentIntegralDetailed', body)
export const getMyHomeworkList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getMyHomeworkList', body)
export const getHonorList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getHonorList', body)
export const createDiploma = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/createDiploma', body)
export const getHonorDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getHonorDetail', body)
export const getMedalList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getMedalList', body)

export const myFishConcern = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/myFishConcern', body)
export const questionnaire = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/questionnaire', body)
export const submitRegister = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/submitRegister', body)
export const getMyHomeworkDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getMyHomeworkDetail', body)
export const getProfessorList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getProfessorList', body)
export const getPracticeMyShareList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPracticeMyShareList', body)
export const getHomeworkStatisticsList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getHomeworkStatisticsList', body)
export const getPracticeManageShareList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPracticeManageShareList', body)
export const getShareManageList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getShareManageList', body)
export const addMemberShare = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/addMemberShare', body)

export const getApplyDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getApplyDetail', body)
export const getCurrentMedal = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getCurrentMedal', body)
export const getPracticeApply = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getPracticeApply', body)

export const offlineTicketApplyInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/offlineTicketApplyInfo', body)
export const offlineTicketCreateOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/offlineTicketCreateOrder', body)
export const questionnaireStatistics = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/questionnaireStatistics', body)
export const getCertificateList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getCertificateList', body)

export const createOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/3.7.800/createOrder', body)
export const signUpForFree = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/3.7.800/signUpForFree', body)

export const actualCombatClassOnlineActivityIntroducePage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassOnlineActivityIntroducePage', body)
export const actualCombatClassPresellIntroducePage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassPresellIntroducePage', body)
export const actualCombatClassOfflineActivityIntroducePage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassOfflineActivityIntroducePage', body)
export const actualCombatClassPresellWriteData = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassPresellWriteData', body)
export const actualCombatClassActivityWriteData = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassActivityWriteData', body)
export const actualCombatClassCreateOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassCreateOrder', body)

export const activityTypeList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/activityTypeList', body)
export const activityContentList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/activityContentList', body)
export const strategyList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/3.8.400/strategyList', body)
export const studentFromList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/studentFromList', body)
export const studentDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/3.8.400/studentDetail', body)
export const adjournmentApplication = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/adjournmentApplication', body)
export const signUpActivityList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/signUpActivityList', body)
export const ticketManagementList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/ticketManagementList', body)

export const getOnlinePractice = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/getOnlinePractice', body)
export const confirmOfflineSignIn = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/confirmOfflineSignIn', body)
export const offlinePracticeSignIn = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/offlinePracticeSignIn', body)
export const callWeixinPractice = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/callWeixinPractice', body)

export const actualCombatClassFreeConvertibility = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/actualCombatClassFreeConvertibility', body)
export const practiceProfitList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/practiceProfitList', body)
export const helpOtherSignUp = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/helpOtherSignUp', body)
export const getAllPracticeType = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/getAllPracticeType', body)
export const formTicketDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/formTicketDetail', body)
export const payTicketDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/payTicketDetail', body)

export const getSystemMessageDetails = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.300/getSystemMessageDetails', body)
export const getAllTeamOfClass = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.300/getAllTeamOfClass', body)
export const getQuestionnaireCheck = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.300/getQuestionnaireCheck', body)
export const saveQuestionnaireAnswer = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.300/saveQuestionnaireAnswer', body)
export const getQuestionnaireAnswer = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.300/getQuestionnaireAnswer', body)

export const getPracticeNoticeBook = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.601/getPracticeNoticeBook', body)
export const onlinePracticeSignIn = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.0.601/onlinePracticeSignIn', body)

export const getPracticeExam = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.1.400/getPracticeExam', body)
export const savePracticeExamAnswer = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.1.400/savePracticeExamAnswer', body)
export const getPracticeExamAnswer = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.1.400/getPracticeExamAnswer', body)

export const getPracticeRankList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/4.1.500/getPracticeRankList', body)

/** With `probeLegacyScope` a class outside the branded programme is an expected answer, not an error to show. */
export const getZarvicLearningOverview = <T = unknown>(body?: Fields, flags: { probeLegacyScope?: boolean } = {}) => {
  const options = flags.probeLegacyScope ? { silentErrorMessages: ['ZV_SCOPE_REQUIRED'] } : undefined
  return POST<T>('/vlmr/study/practice/zarvic/v1/learning/overview', body, options)
}

export const updateZarvicContentProgress = <T = unknown>(contentId: string | number, body?: Fields) =>
  POST<T>(`/vlmr/study/practice/zarvic/v1/learning/contents/${encodeURIComponent(contentId)}/progress`, body)
export const recordZarvicMediaProgress = <T = unknown>(contentId: string | number, body?: Fields) =>
  POST<T>(`/vlmr/study/practice/zarvic/v1/learning/contents/${encodeURIComponent(contentId)}/media-progress`, body, {
    ignoreToast: true,
  })
export const getPersonnelManagement = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPersonnelManagementList', body)
export const getPracticeStudent = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPracticeStudentList', body)
export const getAllClassCadreRole = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getAllClassCadreRoleList_V2', body)
export const getupdateStud = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/updateStudentRole', body)
export const getPracticeCourseManagement = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getPracticeCourseManagementList', body)
export const getHomeworkManage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/getHomeworkManageList', body)
export const getUpdateHomework = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/updateHomeworkShield', body)
export const getsendFish = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/sendFish', body)
export const getPracticeMain = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getPracticeMainList', body)
export const getShareDetailData = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getMyShare', body)
export const inviteNewActualPoster = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/inviteActualPoster', body)
export const activityProfitList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/practiceActivityProfitList', body)
export const activityProfitDetails = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/practiceActivityProfitDetails', body)
export const getTrainDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/3.8.400/onlinePractice/memoryLiveDataDetail', body)
export const generatePracticeExamDiploma = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/generateExamDiploma', body)
export const getPracticeExamDetail = <T = unknown>(body?: Fields) => POST<T>('/vlmr/study/practice/getExamDetail', body)
export const practiceLiveSaveStudyTime = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/practice/live/saveStudyTime', body)

export const publicityDetail = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/vlmr/study/v1.0/publicityDetail', body, options)

export const currentActiviteOrderLog = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/orderLog/currentActiviteOrderLog', body)
export const addOrEditCompanion = <T = unknown>(body?: Fields) => POST<T>('/practice/orderLog/addOrEditCompanion', body)

export const getGradeList = <T = unknown>(body?: Fields) => GET<T>('/practice/grade/list', body)
