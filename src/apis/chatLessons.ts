/**
 * Endpoints for chat lessons, which the server calls "interactive learning". The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { ChatLessonRow, ChatLessonIntro, ChatStep, ChatLessonLock } from './records/chatLessons'
import type { Flag } from './records/common'

/** The categories of chat lessons. */
export const interactLearnClassifyList = endpoint<{
  interactClassifyList?: Array<{ id: number; name: string }>
} | null>('/vlmr/study/interactLearning/3.8.800/interactLearnClassifyList')
export const interactLearningList = endpoint<{ interactLearningList?: ChatLessonRow[] } | null>(
  '/vlmr/study/interactLearning/3.8.800/interactLearningList',
)
/** The introduction of a lesson. Also counts the visit. */
export const introduceStudy = endpoint<ChatLessonIntro | null>('/vlmr/study/interactLearning/3.8.800/introduce', {
  ignoreToast: true,
})
/** Whether friends have to help the user to unlock the lesson, and how many have done so. */
export const interactUnlock = endpoint<ChatLessonLock | null>('/vlmr/study/interactLearning/3.8.900/interactUnlock')
/** One step of a lesson: what the app shows in the chat next. */
export const particulars = endpoint<ChatStep | null>('/vlmr/study/interactLearning/3.8.800/particulars')
/** Reports that the user has finished the lesson. */
export const addCompleteInteractLearning = endpoint('/vlmr/study/interactLearning/3.9.200/addCompleteInteractLearning')
/** Adds a whole list of lessons to the user's favorites. */
export const batchFavourite = endpoint<Flag>('/vlmr/study/interactLearning/3.8.800/batchFavourite')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { particulars as fetchStep }
