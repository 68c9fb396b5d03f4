/** Endpoints for lessons, for homework about them, and for training camps. `endpoint.ts` explains the names. */

import { contentSource } from './contentSource'
import { endpoint } from './endpoint'
import type { Fields } from './http'
import type {
  CampIntro,
  CampLessonList,
  CampLessonDetail,
  CampQuiz,
  CampShareStage,
  CampSummary,
  CampUnlockVerdict,
} from './records/camps'
import type { HomeworkDraft, LessonMessage } from './records/lessonMessages'
import type { ArticleRecord, AudioRecord, CourseRecord, LectureRecord, VideoRecord } from './records/lessons'
import type { Ranking } from './records/rankings'

// Lessons

export const getAudioDetail = endpoint<AudioRecord>('/vlmr/web/study/v1.0/getAudioDetail')
/** The same for the audio lessons of the learning zone. */
export const getSpecialAudioDetail = endpoint<AudioRecord>('/vlmr/web/study/v1.0/getSpecialAudioDetail')
export const getArticleDetail = endpoint<ArticleRecord>('/vlmr/web/study/v1.0/getArticleDetail')
export const getVideoDetail = endpoint<VideoRecord>('/vlmr/web/study/v1.0/getVideoDetail')
export const getPublicLectureDetail = endpoint<LectureRecord>('/vlmr/web/study/v1.0/getPublicLectureDetail')
export const getCourseDetail = endpoint<CourseRecord | null>('/vlmr/web/study/v1.0/getCourseDetail')
/** The lessons that were studied most. */
export const getMainRankList = endpoint<Ranking>('/vlmr/web/study/v4.0.400/getMainRankList')
export const addFavorites = endpoint<boolean | null>('/vlmr/web/study/v1.0/addFavorites')
export const removeFavorites = endpoint<boolean | null>('/vlmr/web/study/v1.0/removeFavorites')

// Homework: what users write about a lesson. Some names call it "message" or even "lesson".

/** The homework about a lesson. */
export const getUserLeaveMessage = endpoint<{ userMessageList?: LessonMessage[] | null; homeworkAdmin?: boolean }>(
  '/vlmr/web/study/v1.0/getUserLeaveMessage',
)

/** Adds how the user found the lesson, for example by a search. */
function addContentSource(fields: Fields): Fields {
  const source = contentSource.get()
  // The stored source may belong to a lesson that the user opened earlier.
  const isSameLesson = source?.pkId !== undefined && String(source.pkId) === String(fields.pkId)
  const subTypeOfResource = isSameLesson ? (source.subTypeOfResource ?? '') : ''
  return { ...fields, subTypeOfResource }
}

/** Submits homework. */
export const submitLesson = endpoint('/vlmr/web/study/v1.0/submitLesson', { prepareFields: addContentSource })
/** The user's draft. */
export const selectHomeworkStaging = endpoint<HomeworkDraft | null>('/vlmr/web/study/v1.0/selectHomeworkStaging')
/** Saves the draft. */
export const saveOrUpdateHomeworkStaging = endpoint('/vlmr/web/study/v1.0/saveOrUpdateHomeworkStaging')
/** Likes homework. */
export const praiseLesson = endpoint<boolean | null>('/vlmr/web/study/v1.0/praiseLesson')
/** Likes homework about a lesson of a training camp. */
export const saveZarvicMessageLike = endpoint<boolean | null>('/vlmr/web/study/v1.0/saveZarvicMessageLike')
/** For moderators: comments on homework, features it or hides it. */
export const getTeamHomeworkFunction = endpoint('/vlmr/web/study/v3.7.200/getTeamHomeworkFunction')

// Training camps, whose lessons are unlocked one after the other

/** All camps. */
export const getTrainingList = endpoint<{ trainingList?: CampSummary[] }>('/vlmr/web/study/zarvic/getTrainingList')
export const getZarvicTrainingIntroduction = endpoint<CampIntro>('/vlmr/web/study/v1.0/getZarvicTrainingIntroduction')
/** The lessons of a camp. */
export const getZarvicCourseList = endpoint<CampLessonList>('/vlmr/web/study/v1.0/getZarvicCourseList')
export const zarvicCourseDetail = endpoint<CampLessonDetail>('/vlmr/web/study/v1.0/zarvicCourseDetail')
/** Whether the user can open a lesson, or what they have to do first. */
export const judgeZarvicTrainingClickCourse = endpoint<CampUnlockVerdict>(
  '/vlmr/web/study/v1.0/judgeZarvicTrainingClickCourse',
)
/** How many friends still have to help the user to unlock a stage. */
export const getZarvicTrainingShareStageInfo = endpoint<CampShareStage>(
  '/vlmr/web/study/v1.0/getZarvicTrainingShareStageInfo',
)
/** The quiz that unlocks a lesson. */
export const unlockQuestion = endpoint<CampQuiz>('/vlmr/web/study/answer/unlockQuestion')
/** Reports that the user has passed the quiz. */
export const zarvicSubmitAnswer = endpoint('/vlmr/web/study/answer/submitAnswer')
