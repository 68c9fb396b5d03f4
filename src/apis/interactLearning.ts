import { endpoint } from './endpoint'
import type { GratitudeRewardView } from './records/circle'

export const interactLearningList = endpoint('/vlmr/study/interactLearning/3.8.800/interactLearningList')
export const particulars = endpoint('/vlmr/study/interactLearning/3.8.800/particulars')
export const batchFavourite = endpoint('/vlmr/study/interactLearning/3.8.800/batchFavourite')
export const shareTimesCount = endpoint('/vlmr/study/interactLearning/3.8.800/shareTimesCount')
export const interactLearnClassifyList = endpoint('/vlmr/study/interactLearning/3.8.800/interactLearnClassifyList')

export const interactUnlock = endpoint('/vlmr/study/interactLearning/3.8.900/interactUnlock')
export const interactRewardView = endpoint<GratitudeRewardView>(
  '/vlmr/study/interactLearning/3.8.900/interactRewardView',
)
export const createGratitudeOrder = endpoint<{ orderId?: number; orderCode?: string } | null>(
  '/vlmr/study/interactLearning/3.8.900/createGratitudeOrder',
)

export const addCompleteInteractLearning = endpoint('/vlmr/study/interactLearning/3.9.200/addCompleteInteractLearning')
export const introduceStudy = endpoint('/vlmr/study/interactLearning/3.8.800/introduce', { ignoreToast: true })
