import { POST, type Fields, type RequestOptions } from '@/apis/http'

export const submitAssistantScore = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/member/v1.0/submitAssistantScore', body)
export const getAssistantScore = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/vlmr/member/v1.0/getAssistantScore', body, options)
export const sumbitTicketScore = <T = unknown>(body?: Fields) => POST<T>('/vlmr/member/v1.0/sumbitTicketScore', body)
export const getTicketScore = <T = unknown>(body?: Fields) => POST<T>('/vlmr/member/v1.0/getTicketScore', body)

export const applyForLogoutVerify = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/member/applyForLogoutVerify', body, { isRes: true })
export const calmCreateOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/member/calmCreateOrder', body)
export const cancelCalmPage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/member/cancelCalmPage', body, { isRes: true })
export const withdrawTheApplication = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/member/withdrawTheApplication', body, { isRes: true })
export const withdrawPrivacyConsent = <T = unknown>() =>
  POST<T>('/vlmr/member/withdrawPrivacyConsent', {}, { ignoreToast: true })

export const operationUserInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/member/4.0.300/operationUserInfo', body)
export const getTelephoneMember = <T = unknown>(body?: Fields) => POST<T>('/vlmr/member/4.1.300/getEsNameMember', body)

export const userTrainingDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/member/v4.1.480/userTrainingDetail', body)
export const writeHomeworkBlacklistCheck = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/member/v4.4.100/checkHomework', body, { ignoreToast: true })

export const memberQueryCardList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/4.3.300/member/queryCardList', body)
export const memberSaveCardConfirm = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/4.3.300/member/saveCardConfirm', body)
export const memberSaveCardSendSms = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/web/4.3.300/member/saveCardSendSms', body)
export const unBindCard = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/4.3.300/member/unBindCard', body)

export const myBalance = <T = unknown>(body?: Fields) => POST<T>('/member/v1.0/myBalance', body)
export const finance = <T = unknown>(body?: Fields, options?: RequestOptions) =>
  POST<T>('/member/v1.0/finance', body, options)
export const buyRightnow = <T = unknown>(body?: Fields) => POST<T>('/member/v1.0/buyRightnow', body)

export const courseBuyLog = <T = unknown>(body?: Fields) => POST<T>('/member/4.1.200/newCourseBuyLog', body)

export const recommendLearning = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/memberIndex/3.8.600/recommendLearning', body)
export const rewardRule = <T = unknown>(body?: Fields) => POST<T>('/vlmr/memberIndex/3.8.600/rewardRule', body)
export const incomeDetails = <T = unknown>(body?: Fields) => POST<T>('/vlmr/memberIndex/3.8.600/incomeDetails', body)
export const posterQrCode = <T = unknown>(body?: Fields) => POST<T>('/vlmr/memberIndex/3.8.600/posterQrCode', body)
export const introduction = <T = unknown>(body?: Fields) => POST<T>('/vlmr/memberIndex/3.8.600/introduction', body)
