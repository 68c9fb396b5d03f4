/**
 * Endpoints for the class programme, which the server calls Zarvic. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint, endpointById } from './endpoint'
import type { Envelope } from './http'
import type {
  ZarvicLicenseResponse,
  ZarvicPointsResponse,
  ZarvicRankingResponse,
  ZarvicExamPaper,
  ZarvicExamResult,
  ZarvicExamStatus,
} from './records/achievements'
import type { StudentClass } from './records/classOfficers'
import type { Flag } from './records/common'
import type { PracticeQuestionnaire } from './records/practice'
import type { PracticeHomeworkDraft, HomeworkPage, OwnHomework } from './records/practiceHomework'
import type {
  ZarvicHandbookResponse,
  ZarvicProfileResponse,
  ZarvicLearningOverview,
  ZarvicMediaProgress,
  ZarvicTrainingScene,
} from './records/programme'
import type { ZarvicClassResponse, ZarvicCompletionResponse } from './records/programmeClass'
import type { FishQuota, ZarvicRecordResponse, ZarvicStudentResponse } from './records/programmeRecords'

/** For requests whose errors the pages of the programme show themselves. */
const noToast = { ignoreToast: true }

// Learning

/**
 * Options for a request that only finds out whether a class belongs to the programme. If it doesn't, the server rejects
 * the request with this message, which the user must not see.
 */
export const probeLegacyScope = { silentErrorMessages: ['ZV_SCOPE_REQUIRED'] }
export const getZarvicLearningOverview = endpoint<ZarvicLearningOverview | null>(
  '/vlmr/study/practice/zarvic/v1/learning/overview',
  // A day whose `subjectId` is `null` belongs to no subject. Without the field it belongs to the subject that lists it.
  { keepNulls: ['subjectId'] },
)
/** Reports that the student has opened the class today. */
export const onlinePracticeSignIn = endpoint('/vlmr/study/practice/4.0.601/onlinePracticeSignIn')
/** Reports that the student has begun or completed a content item. */
export const updateZarvicContentProgress = endpointById(
  '/vlmr/study/practice/zarvic/v1/learning/contents/{id}/progress',
)
/** Reports that the student has listened to or watched a whole lesson. */
export const saveFullStudy = endpoint('/vlmr/study/practice/saveFullStudy')
/** Reports the position in a recording every few seconds, and returns the progress. */
export const recordZarvicMediaProgress = endpointById<ZarvicMediaProgress | null>(
  '/vlmr/study/practice/zarvic/v1/learning/contents/{id}/media-progress',
  noToast,
)

// Homework. Students give each other "fish" for good homework.

/** The homework that the class has written for a lesson. */
export const courseHomeworkList = endpoint<HomeworkPage | null>('/vlmr/study/practice/courseHomeworkList')
/** All homework of the user. */
export const getMyHomeworkList = endpoint<{ homeworkList?: OwnHomework[]; total?: number } | null>(
  '/vlmr/study/practice/getMyHomeworkList',
)
export const getHomeworkDraft = endpoint<PracticeHomeworkDraft | null>('/vlmr/study/practice/getHomeworkDraft')
export const saveHomeworkDraft = endpoint('/vlmr/study/practice/saveHomeworkDraft')
/** Submits homework. If the response has a `message`, the server has rejected it. */
export const saveHomework = endpoint<{ message?: string } | null>('/vlmr/study/practice/saveHomework')
/** How many fish a homework has received. */
export const getMyHomeworkDetail = endpoint<{ collectFishCount?: number } | null>(
  '/vlmr/study/practice/getMyHomeworkDetail',
)
/** How many more fish the user can give. */
export const myFishConcern = endpoint<FishQuota | null>('/vlmr/study/practice/myFishConcern')
/** Gives fish to the author. `flag` says whether that has worked. The server sends it inside or outside of `data`. */
export const sendFish = endpoint<Envelope<{ flag?: Flag } | null> & { flag?: Flag }>('/vlmr/study/practice/sendFish')

// Reframes: the student reads about a conflict in a family, and writes down another explanation and better words. The
// server also calls this exercise "training".

export const getZarvicTraining = endpoint<ZarvicTrainingScene | null>(
  '/vlmr/study/practice/zarvic/v1/content/training/detail',
  noToast,
)
export const submitZarvicTraining = endpoint('/vlmr/study/practice/zarvic/v1/content/training/submit', noToast)

// Questionnaires

/** The questions. */
export const getQuestionnaireCheck = endpoint<PracticeQuestionnaire | null>(
  '/vlmr/study/practice/4.0.300/getQuestionnaireCheck',
)
/** The user's answers. */
export const getQuestionnaireAnswer = endpoint<{ content?: string } | null>(
  '/vlmr/study/practice/4.0.300/getQuestionnaireAnswer',
)
export const saveQuestionnaireAnswer = endpoint('/vlmr/study/practice/4.0.300/saveQuestionnaireAnswer')

// The user's profile, exam and results

export const getZarvicProfile = endpoint<ZarvicProfileResponse | null>(
  '/vlmr/study/practice/zarvic/v1/profile',
  noToast,
)
export const saveZarvicProfile = endpoint<ZarvicProfileResponse | null>(
  '/vlmr/study/practice/zarvic/v1/profile/save',
  noToast,
)
export const getZarvicExamStatus = endpoint<ZarvicExamStatus | null>(
  '/vlmr/study/practice/zarvic/v1/exam/status',
  noToast,
)
export const openZarvicExam = endpoint<ZarvicExamPaper | null>('/vlmr/study/practice/zarvic/v1/exam/open', noToast)
export const submitZarvicExam = endpoint<ZarvicExamResult | null>('/vlmr/study/practice/zarvic/v1/exam/submit', noToast)
/** The certificate at the end of the programme. */
export const zarvicLicense = endpoint<ZarvicLicenseResponse | null>('/vlmr/study/practice/zarvic/v1/license', noToast)
export const zarvicPoints = endpoint<ZarvicPointsResponse | null>('/vlmr/study/practice/zarvic/v1/points', noToast)
export const zarvicRanking = endpoint<ZarvicRankingResponse | null>('/vlmr/study/practice/zarvic/v1/ranking', noToast)

// The class and its students

export const zarvicClass = endpoint<ZarvicClassResponse | null>('/vlmr/study/practice/zarvic/v1/class', noToast)
/** The name of the user's class. */
export const getGradeByStudent = endpoint<StudentClass | null>('/vlmr/study/practice/getGradeByStudent')
export const zarvicStudent = endpoint<ZarvicStudentResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/student',
  noToast,
)
export const zarvicStudentProfile = endpoint<ZarvicProfileResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/student/profile',
  noToast,
)
/** One text of a student. */
export const zarvicRecord = endpoint<ZarvicRecordResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/record',
  noToast,
)
/** Shares one of the user's own reframes with the class, or stops sharing it. */
export const zarvicTrainingShare = endpoint<ZarvicRecordResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/record/training-share',
  noToast,
)
/** For class officers: who has completed an assignment. */
export const zarvicCompletion = endpoint<ZarvicCompletionResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/completion',
  noToast,
)
/** For class officers: their handbook. */
export const zarvicHandbook = endpoint<ZarvicHandbookResponse | null>(
  '/vlmr/study/practice/zarvic/v1/class/handbook',
  noToast,
)
