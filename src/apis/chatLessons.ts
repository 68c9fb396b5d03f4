/** Endpoints for chat lessons, which the server calls interactive learning. */

import { endpoint } from './endpoint'
import type { ChatLessonRow, InteractIntro, InteractStep, InteractUnlockState } from './records/chatLessons'
import type { Flag } from './records/common'

export const interactLearningList = endpoint<{ interactLearningList?: ChatLessonRow[] } | null>(
  '/vlmr/study/interactLearning/3.8.800/interactLearningList',
)
export const particulars = endpoint<InteractStep | null>('/vlmr/study/interactLearning/3.8.800/particulars')
export const batchFavourite = endpoint<Flag>('/vlmr/study/interactLearning/3.8.800/batchFavourite')
export const interactLearnClassifyList = endpoint<{
  interactClassifyList?: Array<{ id: number; name: string }>
} | null>('/vlmr/study/interactLearning/3.8.800/interactLearnClassifyList')
export const interactUnlock = endpoint<InteractUnlockState | null>(
  '/vlmr/study/interactLearning/3.8.900/interactUnlock',
)
export const addCompleteInteractLearning = endpoint('/vlmr/study/interactLearning/3.9.200/addCompleteInteractLearning')
export const introduceStudy = endpoint<InteractIntro | null>('/vlmr/study/interactLearning/3.8.800/introduce', {
  ignoreToast: true,
})
