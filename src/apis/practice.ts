import { endpoint, endpointById } from './endpoint'
import type {
  LicenseResponse,
  PointsResponse,
  RankingResponse,
  ZarvicExamPaper,
  ZarvicExamResult,
  ZarvicExamStatus,
} from './records/achievements'
import type { CadrePage, CadreRole, ListedStudent, StudentGrade } from './records/cadres'
import type { Flag } from './records/common'
import type { Certificate, CircleMedalBoard } from './records/circle'
import type {
  Diploma,
  HomeworkDraft,
  HomeworkPage,
  OwnHomework,
  PracticeHome,
  PracticeLesson,
  PracticeQuestionnaire,
  ShareDetail,
  StrategyActivities,
  Topic,
} from './records/practice'
import type {
  ClassResponse,
  CompletionResponse,
  FishQuota,
  HandbookResponse,
  ProfileResponse,
  RecordResponse,
  StudentResponse,
  ZarvicLearningOverview,
  ZarvicMediaProgress,
  ZarvicTrainingScene,
} from './records/programme'
import type { Envelope } from './http'
import type { ProfessorItem } from './records/training'
import type { ClassReview } from './records/videos'
import type {
  ActivityProfit,
  ActivityProfitItem,
  PracticeShareItem,
  PracticeTypeItem,
  ProfitListPage,
} from './records/referral'
import type {
  ClassIntro,
  ClassOrderLog,
  FreeSignUp,
  Grade,
  InviteContents,
  InvitePoster,
  InviteTypes,
  OfflineOrderResult,
  OfflineSignInInfo,
  OfflineSignUpInfo,
  OfflineTicket,
  OfflineTicketApplyInfo,
  OfflineTicketOrderResult,
  OpenActivities,
  Strategies,
  StudentOrderDetail,
  StudentOrders,
  TicketList,
} from './records/tickets'

/** Endpoints for practical classes, and for the class programme with its branded pages. */

export const getMessageList = endpoint('/vlmr/study/practice/getMessageList')
export const getGradeByStudent = endpoint<StudentGrade | null>('/vlmr/study/practice/getGradeByStudent')
/** Students give each other "fish" for good homework. */
export const sendFish = endpoint<Envelope<{ flag?: Flag } | null> & { flag?: Flag }>('/vlmr/study/practice/sendFish')
export const geSendFishMessage = endpoint('/vlmr/study/practice/geSendFishMessage')
export const getPracticeMainList = endpoint<PracticeHome | null>('/vlmr/study/practice/getPracticeMainList')

export const practiceCourseDetail = endpoint<PracticeLesson | null>('/vlmr/study/practice/practiceCourseDetail')
export const courseHomeworkList = endpoint<HomeworkPage | null>('/vlmr/study/practice/courseHomeworkList')
export const getIntegralRule = endpoint('/vlmr/study/practice/getIntegralRule')
export const getPracticeShareList = endpoint<{ practiceShareList?: PracticeShareItem[] }>(
  '/vlmr/study/practice/getPracticeShareList',
)

export const getAssistantStudentTopic = endpoint('/vlmr/study/practice/getAssistantStudentTopic')
export const checkTopic = endpoint('/vlmr/study/practice/checkTopic')
export const saveTopicShareComment = endpoint('/vlmr/study/practice/saveTopicShareComment')
export const practiceShareComment = endpoint('/vlmr/study/practice/practiceShareComment')
export const practiceTopicMain = endpoint('/vlmr/study/practice/practiceTopicMain')
export const practiceTopicAnswer = endpoint('/vlmr/study/practice/practiceTopicAnswer')
export const practiceTopicAnswerComment = endpoint('/vlmr/study/practice/practiceTopicAnswerComment')
export const practiceShareMain = endpoint('/vlmr/study/practice/practiceShareMain')

export const getStudentRankList = endpoint('/vlmr/study/practice/getStudentRankList')
export const saveTopicResult = endpoint('/vlmr/study/practice/saveTopicResult')
export const saveOrUpdateShare = endpoint('/vlmr/study/practice/saveOrUpdateShare')
export const saveOrUpdateShareDraft = endpoint('/vlmr/study/practice/saveOrUpdateShareDraft')
export const saveHomework = endpoint<{ message?: string } | null>('/vlmr/study/practice/saveHomework')
export const saveFullStudy = endpoint('/vlmr/study/practice/saveFullStudy')
export const saveHomeworkDraft = endpoint('/vlmr/study/practice/saveHomeworkDraft')
export const getHomeworkDraft = endpoint<HomeworkDraft | null>('/vlmr/study/practice/getHomeworkDraft')

export const getStudentSendFishDetailed = endpoint('/vlmr/study/practice/getStudentSendFishDetailed')
export const getStudentIntegralDetailed = endpoint('/vlmr/study/practice/getStudentIntegralDetailed')
export const getMyHomeworkList = endpoint<{ homeworkList?: OwnHomework[]; total?: number } | null>(
  '/vlmr/study/practice/getMyHomeworkList',
)
export const getHonorList = endpoint<{ honorList?: Certificate[] | null } | null>('/vlmr/study/practice/getHonorList')
export const createDiploma = endpoint('/vlmr/study/practice/createDiploma')
export const getHonorDetail = endpoint<Diploma>('/vlmr/study/practice/getHonorDetail')
export const getMedalList = endpoint<CircleMedalBoard | null>('/vlmr/study/practice/getMedalList')

export const myFishConcern = endpoint<FishQuota | null>('/vlmr/study/practice/myFishConcern')
export const questionnaire = endpoint('/vlmr/study/practice/questionnaire')
export const submitRegister = endpoint('/vlmr/study/practice/submitRegister')
export const getMyHomeworkDetail = endpoint<{ collectFishCount?: number } | null>(
  '/vlmr/study/practice/getMyHomeworkDetail',
)
export const getProfessorList = endpoint<ProfessorItem[] | null>('/vlmr/study/practice/getProfessorList')
export const getPracticeMyShareList = endpoint('/vlmr/study/practice/getPracticeMyShareList')
export const getHomeworkStatisticsList = endpoint('/vlmr/study/practice/getHomeworkStatisticsList')
export const getPracticeManageShareList = endpoint('/vlmr/study/practice/getPracticeManageShareList')
export const getShareManageList = endpoint('/vlmr/study/practice/getShareManageList')

export const getApplyDetail = endpoint('/vlmr/study/practice/getApplyDetail')
export const getCurrentMedal = endpoint('/vlmr/study/practice/getCurrentMedal')
export const getPracticeApply = endpoint('/vlmr/study/practice/getPracticeApply')

export const offlineTicketApplyInfo = endpoint<OfflineTicketApplyInfo | null>(
  '/vlmr/study/practice/offlineTicketApplyInfo',
)
export const offlineTicketCreateOrder = endpoint<OfflineTicketOrderResult | null>(
  '/vlmr/study/practice/offlineTicketCreateOrder',
)
export const questionnaireStatistics = endpoint('/vlmr/study/practice/questionnaireStatistics')
export const getCertificateList = endpoint('/vlmr/study/practice/getCertificateList')

export const createOrder = endpoint('/vlmr/study/practice/3.7.800/createOrder')
export const signUpForFree = endpoint<FreeSignUp | null>('/vlmr/study/practice/3.7.800/signUpForFree')

export const actualCombatClassOnlineActivityIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassOnlineActivityIntroducePage',
)
export const actualCombatClassPresellIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassPresellIntroducePage',
)
export const actualCombatClassOfflineActivityIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassOfflineActivityIntroducePage',
)
export const actualCombatClassPresellWriteData = endpoint<OfflineSignUpInfo | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassPresellWriteData',
)
export const actualCombatClassActivityWriteData = endpoint<OfflineSignUpInfo | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassActivityWriteData',
)
export const actualCombatClassCreateOrder = endpoint<OfflineOrderResult | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassCreateOrder',
)

export const activityTypeList = endpoint<InviteTypes | null>('/vlmr/study/practice/3.8.400/activityTypeList')
export const activityContentList = endpoint<InviteContents | null>('/vlmr/study/practice/3.8.400/activityContentList')
export const strategyList = endpoint<Strategies | null>('/vlmr/study/practice/3.8.400/strategyList')
export const studentFromList = endpoint<StudentOrders | null>('/vlmr/study/practice/3.8.400/studentFromList')
export const studentDetail = endpoint<StudentOrderDetail | null>('/vlmr/study/practice/3.8.400/studentDetail')
export const adjournmentApplication = endpoint('/vlmr/study/practice/3.8.400/adjournmentApplication')
export const signUpActivityList = endpoint<OpenActivities | null>('/vlmr/study/practice/3.8.400/signUpActivityList')
export const ticketManagementList = endpoint<TicketList | null>('/vlmr/study/practice/3.8.400/ticketManagementList')

export const getOnlinePractice = endpoint<StrategyActivities>('/vlmr/study/practice/3.8.400/getOnlinePractice')
export const confirmOfflineSignIn = endpoint<OfflineSignInInfo | null>(
  '/vlmr/study/practice/3.8.400/confirmOfflineSignIn',
)
export const offlinePracticeSignIn = endpoint('/vlmr/study/practice/3.8.400/offlinePracticeSignIn')

export const actualCombatClassFreeConvertibility = endpoint<OfflineOrderResult | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassFreeConvertibility',
)
export const practiceProfitList = endpoint<ProfitListPage>('/vlmr/study/practice/3.8.400/practiceProfitList')
export const helpOtherSignUp = endpoint('/vlmr/study/practice/3.8.400/helpOtherSignUp')
export const getAllPracticeType = endpoint<PracticeTypeItem[]>('/vlmr/study/practice/3.8.400/getAllPracticeType')
export const formTicketDetail = endpoint<OfflineTicket | null>('/vlmr/study/practice/3.8.400/formTicketDetail')
export const payTicketDetail = endpoint<OfflineTicket | null>('/vlmr/study/practice/3.8.400/payTicketDetail')

export const getSystemMessageDetails = endpoint('/vlmr/study/practice/4.0.300/getSystemMessageDetails')
export const getAllTeamOfClass = endpoint('/vlmr/study/practice/4.0.300/getAllTeamOfClass')
export const getQuestionnaireCheck = endpoint<PracticeQuestionnaire | null>(
  '/vlmr/study/practice/4.0.300/getQuestionnaireCheck',
)
export const saveQuestionnaireAnswer = endpoint('/vlmr/study/practice/4.0.300/saveQuestionnaireAnswer')
export const getQuestionnaireAnswer = endpoint<{ content?: string } | null>(
  '/vlmr/study/practice/4.0.300/getQuestionnaireAnswer',
)

export const getPracticeNoticeBook = endpoint('/vlmr/study/practice/4.0.601/getPracticeNoticeBook')
export const onlinePracticeSignIn = endpoint('/vlmr/study/practice/4.0.601/onlinePracticeSignIn')

export const getPracticeExam = endpoint('/vlmr/study/practice/4.1.400/getPracticeExam')
export const savePracticeExamAnswer = endpoint('/vlmr/study/practice/4.1.400/savePracticeExamAnswer')
export const getPracticeExamAnswer = endpoint('/vlmr/study/practice/4.1.400/getPracticeExamAnswer')

export const getPracticeRankList = endpoint('/vlmr/study/practice/4.1.500/getPracticeRankList')

/**
 * Options for a request that finds out whether a class belongs to the branded programme. If not, the
 * server rejects it with this message.
 */
export const probeLegacyScope = { silentErrorMessages: ['ZV_SCOPE_REQUIRED'] }
export const getZarvicLearningOverview = endpoint<ZarvicLearningOverview | null>(
  '/vlmr/study/practice/zarvic/v1/learning/overview',
  // If the `subjectId` of a day is missing, the day belongs to the subject that lists
  // it. With `null` it belongs to none.
  { keepNulls: ['subjectId'] },
)

export const updateZarvicContentProgress = endpointById(
  '/vlmr/study/practice/zarvic/v1/learning/contents/{id}/progress',
)
export const recordZarvicMediaProgress = endpointById<ZarvicMediaProgress | null>(
  '/vlmr/study/practice/zarvic/v1/learning/contents/{id}/media-progress',
  { ignoreToast: true },
)

/** The pages of the programme show errors themselves. */
const noToast = { ignoreToast: true }
export const getZarvicTraining = endpoint<ZarvicTrainingScene | null>(
  '/vlmr/study/practice/zarvic/v1/content/training/detail',
  noToast,
)
export const submitZarvicTraining = endpoint('/vlmr/study/practice/zarvic/v1/content/training/submit', noToast)
export const getZarvicProfile = endpoint<ProfileResponse | null>('/vlmr/study/practice/zarvic/v1/profile', noToast)
export const saveZarvicProfile = endpoint<ProfileResponse | null>(
  '/vlmr/study/practice/zarvic/v1/profile/save',
  noToast,
)
export const zarvicCompletion = endpoint<CompletionResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/completion',
  noToast,
)
export const zarvicHandbook = endpoint<HandbookResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/handbook',
  noToast,
)
export const getZarvicExamStatus = endpoint<ZarvicExamStatus | null>(
  '/vlmr/study/practice/zarvic/v1/exam/status',
  noToast,
)
export const openZarvicExam = endpoint<ZarvicExamPaper | null>('/vlmr/study/practice/zarvic/v1/exam/open', noToast)
export const submitZarvicExam = endpoint<ZarvicExamResult | null>('/vlmr/study/practice/zarvic/v1/exam/submit', noToast)
export const zarvicLicense = endpoint<LicenseResponse | null>('/vlmr/study/practice/zarvic/v1/license', noToast)
export const zarvicPoints = endpoint<PointsResponse | null>('/vlmr/study/practice/zarvic/v1/points', noToast)
export const zarvicRanking = endpoint<RankingResponse | null>('/vlmr/study/practice/zarvic/v1/ranking', noToast)
export const zarvicClass = endpoint<ClassResponse | null>('/vlmr/study/practice/zarvic/v1/class', noToast)
export const zarvicStudent = endpoint<StudentResponse | null>('/vlmr/study/practice/zarvic/v1/class/student', noToast)
export const zarvicStudentProfile = endpoint<ProfileResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/student/profile',
  noToast,
)
export const zarvicRecord = endpoint<RecordResponse | null>('/vlmr/study/practice/zarvic/v1/class/record', noToast)
export const zarvicTrainingShare = endpoint<RecordResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/record/training-share',
  noToast,
)

export const getPersonnelManagement = endpoint<CadrePage | null>('/vlmr/study/practice/getPersonnelManagementList')
export const getPracticeStudent = endpoint<{ studentListBeanList?: ListedStudent[] } | null>(
  '/vlmr/study/practice/getPracticeStudentList',
)
export const getAllClassCadreRole = endpoint<{ allClassCadreBeanList?: CadreRole[] } | null>(
  '/vlmr/study/practice/getAllClassCadreRoleList_V2',
)
export const getupdateStud = endpoint<Envelope>('/vlmr/study/practice/updateStudentRole')
export const getPracticeCourseManagement = endpoint('/vlmr/study/practice/getPracticeCourseManagementList')
export const getHomeworkManage = endpoint('/vlmr/study/practice/getHomeworkManageList')
export const getUpdateHomework = endpoint('/vlmr/study/practice/updateHomeworkShield')
export const getsendFish = endpoint<Envelope>('/vlmr/study/practice/sendFish')
export const getPracticeMain = endpoint('/vlmr/study/practice/getPracticeMainList')
export const getShareDetailData = endpoint<ShareDetail>('/vlmr/study/practice/getMyShare')
export const activityProfitList = endpoint<ActivityProfitItem[]>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitList',
)
export const activityProfitDetails = endpoint<ActivityProfit & ProfitListPage>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitDetails',
)
export const inviteNewActualPoster = endpoint<InvitePoster | null>('/vlmr/study/practice/3.8.400/inviteActualPoster')
export const getTrainDetail = endpoint<ClassReview | null>(
  '/vlmr/study/practice/3.8.400/onlinePractice/memoryLiveDataDetail',
)
export const generatePracticeExamDiploma = endpoint('/vlmr/study/practice/generateExamDiploma')
export const getPracticeExamDetail = endpoint<Diploma>('/vlmr/study/practice/getExamDetail')
export const practiceLiveSaveStudyTime = endpoint('/vlmr/study/practice/live/saveStudyTime')

export const publicityDetail = endpoint<Topic | null>('/vlmr/study/v1.0/publicityDetail')

export const currentActiviteOrderLog = endpoint<ClassOrderLog | null>('/practice/orderLog/currentActiviteOrderLog')
export const addOrEditCompanion = endpoint('/practice/orderLog/addOrEditCompanion')

export const getGradeList = endpoint<Grade[] | null>('/practice/grade/list', { method: 'GET' })
