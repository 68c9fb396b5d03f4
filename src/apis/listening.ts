import { endpoint } from './endpoint'
import type { PlayNext } from './records/player'

/** Requests of the audio player: the next lesson, and how much the user has listened to. */

export const audioPlayNext = endpoint<PlayNext | null>('/vlmr/web/study/v1.0/audioPlayNext')
export const studyDuration = endpoint('/studyDuration')
export const completeLesson = endpoint('/vlmr/web/study/v1.0/complete')
export const addZarvicTrainingStudyLog = endpoint('/vlmr/web/study/v1.0/addZarvicTrainingStudyLog')
export const completeCampLesson = endpoint('/vlmr/web/study/zarvic/complete')
export const addPlayCounts = endpoint('/vlmr/web/study/v1.0/addPlayCounts')
export const completeCourse = endpoint('/vlmr/web/study/course/complete')
export const saveStudyTime = endpoint('/vlmr/study/practice/saveStudyTime')
