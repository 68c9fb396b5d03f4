import { POST, type Fields } from '@/apis/http'

export const interactLearningList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.800/interactLearningList', body)
export const particulars = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.800/particulars', body)
export const batchFavourite = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.800/batchFavourite', body)
export const shareTimesCount = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.800/shareTimesCount', body)
export const interactLearnClassifyList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.800/interactLearnClassifyList', body)

export const interactUnlock = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.900/interactUnlock', body)
export const interactRewardView = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.900/interactRewardView', body)
export const createGratitudeOrder = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.900/createGratitudeOrder', body)

export const addCompleteInteractLearning = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.9.200/addCompleteInteractLearning', body)
export const introduceStudy = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/study/interactLearning/3.8.800/introduce', body, { ignoreToast: true })
