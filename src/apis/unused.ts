/**
 * Endpoints of the platform for features that the app doesn't have, mostly of practical classes. When you build such a
 * feature, move its endpoints to the file of their subject. The build leaves the others out.
 *
 * The names are the platform's, with its spelling: see `endpoint.ts`. Students give each other points called "fish".
 */

import { endpoint } from './endpoint'
import type { Envelope } from './http'

// Practical classes: homework, topics and exams

export const getHomeworkStatisticsList = endpoint('/vlmr/study/practice/getHomeworkStatisticsList')
export const getHomeworkManage = endpoint('/vlmr/study/practice/getHomeworkManageList')
export const getUpdateHomework = endpoint('/vlmr/study/practice/updateHomeworkShield')
export const getAssistantStudentTopic = endpoint('/vlmr/study/practice/getAssistantStudentTopic')
export const checkTopic = endpoint('/vlmr/study/practice/checkTopic')
export const practiceTopicMain = endpoint('/vlmr/study/practice/practiceTopicMain')
export const practiceTopicAnswer = endpoint('/vlmr/study/practice/practiceTopicAnswer')
export const practiceTopicAnswerComment = endpoint('/vlmr/study/practice/practiceTopicAnswerComment')
export const saveTopicResult = endpoint('/vlmr/study/practice/saveTopicResult')
export const saveTopicShareComment = endpoint('/vlmr/study/practice/saveTopicShareComment')
export const getPracticeExam = endpoint('/vlmr/study/practice/4.1.400/getPracticeExam')
export const savePracticeExamAnswer = endpoint('/vlmr/study/practice/4.1.400/savePracticeExamAnswer')
export const getPracticeExamAnswer = endpoint('/vlmr/study/practice/4.1.400/getPracticeExamAnswer')
export const questionnaire = endpoint('/vlmr/study/practice/questionnaire')
export const questionnaireStatistics = endpoint('/vlmr/study/practice/questionnaireStatistics')

// Practical classes: what students write about their class

export const practiceShareMain = endpoint('/vlmr/study/practice/practiceShareMain')
export const practiceShareComment = endpoint('/vlmr/study/practice/practiceShareComment')
export const saveOrUpdateShare = endpoint('/vlmr/study/practice/saveOrUpdateShare')
export const saveOrUpdateShareDraft = endpoint('/vlmr/study/practice/saveOrUpdateShareDraft')
export const getPracticeMyShareList = endpoint('/vlmr/study/practice/getPracticeMyShareList')
export const getPracticeManageShareList = endpoint('/vlmr/study/practice/getPracticeManageShareList')
export const getShareManageList = endpoint('/vlmr/study/practice/getShareManageList')

// Practical classes: points, fish, rankings and honors

export const getIntegralRule = endpoint('/vlmr/study/practice/getIntegralRule')
export const getStudentIntegralDetailed = endpoint('/vlmr/study/practice/getStudentIntegralDetailed')
export const getStudentSendFishDetailed = endpoint('/vlmr/study/practice/getStudentSendFishDetailed')
/** The same as `sendFish`. */
export const getsendFish = endpoint<Envelope>('/vlmr/study/practice/sendFish')
export const getStudentRankList = endpoint('/vlmr/study/practice/getStudentRankList')
export const getPracticeRankList = endpoint('/vlmr/study/practice/4.1.500/getPracticeRankList')
export const getCurrentMedal = endpoint('/vlmr/study/practice/getCurrentMedal')
export const getCertificateList = endpoint('/vlmr/study/practice/getCertificateList')
export const honourWallPage = endpoint('/practice/honour/honourWallPage')
export const honourWallDetail = endpoint('/practice/honour/honourWallDetail')
export const userLike = endpoint('/practice/honour/user/like')

// Practical classes: enrollment, organization and messages

export const createOrder = endpoint('/vlmr/study/practice/3.7.800/createOrder')
export const generatePracticeOrderNo = endpoint('/vlmr/web/study/v3.7.300/generatePracticeOrderNo')
export const submitRegister = endpoint('/vlmr/study/practice/submitRegister')
export const getApplyDetail = endpoint('/vlmr/study/practice/getApplyDetail')
export const getPracticeNoticeBook = endpoint('/vlmr/study/practice/4.0.601/getPracticeNoticeBook')
/** The same as `getPracticeMainList`. */
export const getPracticeMain = endpoint('/vlmr/study/practice/getPracticeMainList')
export const getPracticeCourseManagement = endpoint('/vlmr/study/practice/getPracticeCourseManagementList')
export const getAllTeamOfClass = endpoint('/vlmr/study/practice/4.0.300/getAllTeamOfClass')
export const getMessageList = endpoint('/vlmr/study/practice/getMessageList')
export const getSystemMessageDetails = endpoint('/vlmr/study/practice/4.0.300/getSystemMessageDetails')
export const geSendFishMessage = endpoint('/vlmr/study/practice/geSendFishMessage')

// Other subjects

export const wxLogin = endpoint('/wxLogin', { isAnonymous: true })
export const exchange = endpoint('/slink/exchange')
export const invitationUser = endpoint('/invitationUser')
export const getQiniuToken = endpoint('/vlmr/web/getQiniuToken')
export const messageListCleanup = endpoint('/vlmr/learning/circle/messageListCleanup')
export const shortVideoResourceBanned = endpoint('/vlmr/web/study/3.9.100/shortVideoResourceBanned')
export const getMainListSecond = endpoint('/vlmr/web/study/v1.0/getMainListSecond')
export const pushQRCodeIOS = endpoint('/vlmr/web/study/v1.0/pushQRCodeIOS')
export const pushQRCodeTeam = endpoint('/vlmr/web/study/v1.0/pushQRCodeTeam')
