/**
 * Endpoints to which the app reports what users study and share. It loads this file at every start, so keep the file
 * small. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'

// Playback

/** Counts that somebody has started a recording. */
export const addPlayCounts = endpoint('/vlmr/web/study/v1.0/addPlayCounts')
/** Adds to the time that the user has studied. */
export const studyDuration = endpoint('/studyDuration')

// Lessons

export const completeLesson = endpoint('/vlmr/web/study/v1.0/complete')
/** How long the user has studied a course of a column. */
export const completeCourse = endpoint('/vlmr/web/study/course/complete')
/** How long the user has studied a lesson of a practical class. */
export const saveStudyTime = endpoint('/vlmr/study/practice/saveStudyTime')

// Training camps

/** The user has started a lesson. */
export const addZarvicTrainingStudyLog = endpoint('/vlmr/web/study/v1.0/addZarvicTrainingStudyLog')
/** The user has finished a lesson. This unlocks the next one. */
export const completeCampLesson = endpoint('/vlmr/web/study/zarvic/complete')
export const countCampShare = endpoint('/vlmr/web/study/v1.0/addZarvicTrainingShareCount')

// Campaigns

/** The user has fulfilled one of the tasks. */
export const fulfilTask = endpoint('/vlmr/web/study/fulfilTask', { ignoreToast: true })

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  addZarvicTrainingStudyLog as reportCampLessonStart,
  completeCourse as reportCourseProgress,
  saveStudyTime as reportClassStudyTime,
  studyDuration as addToTotalStudyTime,
}
