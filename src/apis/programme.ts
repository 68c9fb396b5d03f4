/** Endpoints for the Zarvic programme, whose classes have pages of their own. */

import { endpoint, endpointById } from './endpoint'
import type { Envelope } from './http'
import type {
  LicenseResponse,
  PointsResponse,
  RankingResponse,
  ZarvicExamPaper,
  ZarvicExamResult,
  ZarvicExamStatus,
} from './records/achievements'
import type { StudentGrade } from './records/cadres'
import type { Flag } from './records/common'
import type { HomeworkDraft, HomeworkPage, OwnHomework, PracticeQuestionnaire } from './records/practice'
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

/** The pages of the programme show errors themselves. */
const noToast = { ignoreToast: true }

export const getGradeByStudent = endpoint<StudentGrade | null>('/vlmr/study/practice/getGradeByStudent')
export const zarvicHandbook = endpoint<HandbookResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/handbook',
  noToast,
)
export const zarvicClass = endpoint<ClassResponse | null>('/vlmr/study/practice/zarvic/v1/class', noToast)

export const zarvicCompletion = endpoint<CompletionResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/completion',
  noToast,
)

export const getZarvicExamStatus = endpoint<ZarvicExamStatus | null>(
  '/vlmr/study/practice/zarvic/v1/exam/status',
  noToast,
)
export const openZarvicExam = endpoint<ZarvicExamPaper | null>('/vlmr/study/practice/zarvic/v1/exam/open', noToast)
export const submitZarvicExam = endpoint<ZarvicExamResult | null>('/vlmr/study/practice/zarvic/v1/exam/submit', noToast)

/** Students give each other "fish" for good homework. */
export const sendFish = endpoint<Envelope<{ flag?: Flag } | null> & { flag?: Flag }>('/vlmr/study/practice/sendFish')
export const myFishConcern = endpoint<FishQuota | null>('/vlmr/study/practice/myFishConcern')
export const getMyHomeworkDetail = endpoint<{ collectFishCount?: number } | null>(
  '/vlmr/study/practice/getMyHomeworkDetail',
)

export const courseHomeworkList = endpoint<HomeworkPage | null>('/vlmr/study/practice/courseHomeworkList')
export const saveHomework = endpoint<{ message?: string } | null>('/vlmr/study/practice/saveHomework')
export const saveHomeworkDraft = endpoint('/vlmr/study/practice/saveHomeworkDraft')
export const getHomeworkDraft = endpoint<HomeworkDraft | null>('/vlmr/study/practice/getHomeworkDraft')
export const getMyHomeworkList = endpoint<{ homeworkList?: OwnHomework[]; total?: number } | null>(
  '/vlmr/study/practice/getMyHomeworkList',
)

export const zarvicLicense = endpoint<LicenseResponse | null>('/vlmr/study/practice/zarvic/v1/license', noToast)

export const onlinePracticeSignIn = endpoint('/vlmr/study/practice/4.0.601/onlinePracticeSignIn')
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

export const zarvicPoints = endpoint<PointsResponse | null>('/vlmr/study/practice/zarvic/v1/points', noToast)
export const zarvicRanking = endpoint<RankingResponse | null>('/vlmr/study/practice/zarvic/v1/ranking', noToast)

export const getZarvicProfile = endpoint<ProfileResponse | null>('/vlmr/study/practice/zarvic/v1/profile', noToast)
export const saveZarvicProfile = endpoint<ProfileResponse | null>(
  '/vlmr/study/practice/zarvic/v1/profile/save',
  noToast,
)

export const saveFullStudy = endpoint('/vlmr/study/practice/saveFullStudy')
export const updateZarvicContentProgress = endpointById(
  '/vlmr/study/practice/zarvic/v1/learning/contents/{id}/progress',
)
export const recordZarvicMediaProgress = endpointById<ZarvicMediaProgress | null>(
  '/vlmr/study/practice/zarvic/v1/learning/contents/{id}/media-progress',
  { ignoreToast: true },
)

export const getQuestionnaireCheck = endpoint<PracticeQuestionnaire | null>(
  '/vlmr/study/practice/4.0.300/getQuestionnaireCheck',
)
export const saveQuestionnaireAnswer = endpoint('/vlmr/study/practice/4.0.300/saveQuestionnaireAnswer')
export const getQuestionnaireAnswer = endpoint<{ content?: string } | null>(
  '/vlmr/study/practice/4.0.300/getQuestionnaireAnswer',
)

export const getZarvicTraining = endpoint<ZarvicTrainingScene | null>(
  '/vlmr/study/practice/zarvic/v1/content/training/detail',
  noToast,
)
export const submitZarvicTraining = endpoint('/vlmr/study/practice/zarvic/v1/content/training/submit', noToast)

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
