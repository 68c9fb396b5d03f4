/** Endpoints for lessons, and for homework about them. The names are the platform's: see `endpoint.ts`. */

import { getItemSource } from './contentSource'
import { endpoint } from './endpoint'
import type { LessonMessageDraft, LessonMessage } from './records/lessonMessages'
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
/** Submits homework. */
export const submitLesson = endpoint('/vlmr/web/study/v1.0/submitLesson', {
  // The server also learns how the user found the lesson, for example by a search.
  prepareFields: (fields) => ({ ...fields, subTypeOfResource: getItemSource(fields.pkId) }),
})
/** The draft of the user's homework. */
export const selectHomeworkStaging = endpoint<LessonMessageDraft | null>('/vlmr/web/study/v1.0/selectHomeworkStaging')
/** Saves this draft. */
export const saveOrUpdateHomeworkStaging = endpoint('/vlmr/web/study/v1.0/saveOrUpdateHomeworkStaging')
/** Likes homework. */
export const praiseLesson = endpoint<boolean | null>('/vlmr/web/study/v1.0/praiseLesson')
/** Likes homework about a lesson of a training camp. */
export const saveZarvicMessageLike = endpoint<boolean | null>('/vlmr/web/study/v1.0/saveZarvicMessageLike')
/** For moderators: comments on homework, features it or hides it, depending on `type`. */
export const getTeamHomeworkFunction = endpoint('/vlmr/web/study/v3.7.200/getTeamHomeworkFunction')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { getTeamHomeworkFunction as moderateMessage, getUserLeaveMessage as loadMessages, submitLesson as sendMessage }
