/** Endpoints for single lessons and courses, for what users write below them, and for training camps. */

import { contentSource } from './contentSource'
import { endpoint } from './endpoint'
import type { Fields } from './http'
import type {
  ArticleRecord,
  AudioRecord,
  CampIntro,
  CampLessonList,
  CampLessonRecord,
  CampQuiz,
  CampShareStage,
  CampSummary,
  CampUnlockVerdict,
  CourseRecord,
  HomeworkDraft,
  LectureRecord,
  LessonMessage,
  Ranking,
  VideoRecord,
} from './records/lessons'

export const getUserLeaveMessage = endpoint<{ userMessageList?: LessonMessage[] | null; homeworkAdmin?: boolean }>(
  '/vlmr/web/study/v1.0/getUserLeaveMessage',
)
export const praiseLesson = endpoint<boolean | null>('/vlmr/web/study/v1.0/praiseLesson')
export const selectHomeworkStaging = endpoint<HomeworkDraft | null>('/vlmr/web/study/v1.0/selectHomeworkStaging')
export const saveOrUpdateHomeworkStaging = endpoint('/vlmr/web/study/v1.0/saveOrUpdateHomeworkStaging')

/** Adds how the user found the item, for example by a search. */
function addSource(body: Fields): Fields {
  const source = contentSource.get()
  const isSameItem = source?.pkId !== undefined && String(source.pkId) === String(body.pkId)
  const subTypeOfResource = isSameItem ? (source.subTypeOfResource ?? '') : ''
  return { ...body, subTypeOfResource }
}

export const submitLesson = endpoint('/vlmr/web/study/v1.0/submitLesson', { fields: addSource })
export const saveZarvicMessageLike = endpoint<boolean | null>('/vlmr/web/study/v1.0/saveZarvicMessageLike')
export const getTeamHomeworkFunction = endpoint('/vlmr/web/study/v3.7.200/getTeamHomeworkFunction')

export const judgeZarvicTrainingClickCourse = endpoint<CampUnlockVerdict>(
  '/vlmr/web/study/v1.0/judgeZarvicTrainingClickCourse',
)
export const getZarvicTrainingShareStageInfo = endpoint<CampShareStage>(
  '/vlmr/web/study/v1.0/getZarvicTrainingShareStageInfo',
)
export const unlockQuestion = endpoint<CampQuiz>('/vlmr/web/study/answer/unlockQuestion')
export const zarvicSubmitAnswer = endpoint('/vlmr/web/study/answer/submitAnswer')

export const getZarvicCourseList = endpoint<CampLessonList>('/vlmr/web/study/v1.0/getZarvicCourseList')
export const zarvicCourseDetail = endpoint<CampLessonRecord>('/vlmr/web/study/v1.0/zarvicCourseDetail')
export const getZarvicTrainingIntroduction = endpoint<CampIntro>('/vlmr/web/study/v1.0/getZarvicTrainingIntroduction')
export const getTrainingList = endpoint<{ trainingList?: CampSummary[] }>('/vlmr/web/study/zarvic/getTrainingList')

export const getCourseDetail = endpoint<CourseRecord | null>('/vlmr/web/study/v1.0/getCourseDetail')

export const addFavorites = endpoint<boolean | null>('/vlmr/web/study/v1.0/addFavorites')
export const removeFavorites = endpoint<boolean | null>('/vlmr/web/study/v1.0/removeFavorites')

export const getAudioDetail = endpoint<AudioRecord>('/vlmr/web/study/v1.0/getAudioDetail')
export const getArticleDetail = endpoint<ArticleRecord>('/vlmr/web/study/v1.0/getArticleDetail')
export const getVideoDetail = endpoint<VideoRecord>('/vlmr/web/study/v1.0/getVideoDetail')
export const getPublicLectureDetail = endpoint<LectureRecord>('/vlmr/web/study/v1.0/getPublicLectureDetail')
export const getSpecialAudioDetail = endpoint<AudioRecord>('/vlmr/web/study/v1.0/getSpecialAudioDetail')

export const getMainRankList = endpoint<Ranking>('/vlmr/web/study/v4.0.400/getMainRankList')
