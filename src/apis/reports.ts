/** Endpoints to which the app reports what users study and share. */

import { endpoint } from './endpoint'

export const fulfilTask = endpoint('/vlmr/web/study/fulfilTask', { ignoreToast: true })

export const addZarvicTrainingStudyLog = endpoint('/vlmr/web/study/v1.0/addZarvicTrainingStudyLog')
export const completeCampLesson = endpoint('/vlmr/web/study/zarvic/complete')

export const addPlayCounts = endpoint('/vlmr/web/study/v1.0/addPlayCounts')
export const completeCourse = endpoint('/vlmr/web/study/course/complete')
export const saveStudyTime = endpoint('/vlmr/study/practice/saveStudyTime')

export const countCampShare = endpoint('/vlmr/web/study/v1.0/addZarvicTrainingShareCount')
export const studyDuration = endpoint('/studyDuration')
export const completeLesson = endpoint('/vlmr/web/study/v1.0/complete')
