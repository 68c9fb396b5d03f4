/**
 * Endpoints for training camps, whose lessons are unlocked one after the other. Some names contain the word Zarvic,
 * which the server also uses for the class programme. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type {
  CampIntro,
  CampLessonList,
  CampLessonDetail,
  CampQuiz,
  StageUnlockProgress,
  CampSummary,
  LessonUnlockStatus,
} from './records/camps'

/** All camps. */
export const getTrainingList = endpoint<{ trainingList?: CampSummary[] }>('/vlmr/web/study/zarvic/getTrainingList')
export const getZarvicTrainingIntroduction = endpoint<CampIntro>('/vlmr/web/study/v1.0/getZarvicTrainingIntroduction')
/** The lessons of a camp. */
export const getZarvicCourseList = endpoint<CampLessonList>('/vlmr/web/study/v1.0/getZarvicCourseList')
export const zarvicCourseDetail = endpoint<CampLessonDetail>('/vlmr/web/study/v1.0/zarvicCourseDetail')
/** Whether the user can open a lesson, or what they have to do first. */
export const judgeZarvicTrainingClickCourse = endpoint<LessonUnlockStatus>(
  '/vlmr/web/study/v1.0/judgeZarvicTrainingClickCourse',
)
/** How many friends still have to help the user to unlock a stage. */
export const getZarvicTrainingShareStageInfo = endpoint<StageUnlockProgress>(
  '/vlmr/web/study/v1.0/getZarvicTrainingShareStageInfo',
)
/** Loads the quiz that unlocks a lesson. */
export const unlockQuestion = endpoint<CampQuiz>('/vlmr/web/study/answer/unlockQuestion')
/** Reports that the user has passed the quiz. */
export const zarvicSubmitAnswer = endpoint('/vlmr/web/study/answer/submitAnswer')
