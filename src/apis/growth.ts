import { POST, type Fields } from '@/apis/http'

export const getUserIntegralPayInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/v1.0/getUserIntegralPayInfo', body)
export const getIntegralConsume = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getIntegralConsume', body)

export const growUpIndex = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/growUpIndex', body)
export const submitCheckResult = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/submitCheckResult', body)
export const startCheckSelf = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/startCheckSelf', body)

export const getFansList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getFansList', body)
export const checkSelf = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/checkSelf', body)
export const cumulativeRewardList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/v1.0/cumulativeRewardList', body)
export const rewardHistory = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/rewardHistory', body)
export const getMoneyStatus = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getMoneyStatus', body)
export const myReward = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/myReward', body)
export const ifCanWithdrawal = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/ifCanWithdrawal', body)
export const submitPerfect = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/submitPerfect', body)
export const rewardSetting = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/rewardSetting', body)
export const applyWithdrawal = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/applyWithdrawal', body)

export const checkSelfInfoContrast = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/v1.0/checkSelfInfoContrast', body)

export const electronicTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/electronicTicket', body)
export const electronicTicketDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/v1.0/electronicTicketDetail', body)
export const payTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/payTicket', body)
export const getShareSetting = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getShareSetting', body)
export const refundTicket = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/refundTicket', body)
export const closeTicketOrder = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/closeTicketOrder', body)
export const getColumnPayInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getColumnPayInfo', body)
export const getShareDetails = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getShareDetails', body)
export const rewardRecommendCompanyPend = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/v1.0/rewardRecommendCompanyPend', body)

export const addOrUpdateMemberFriend = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/3.9.100/addOrUpdateMemberFriend', body)
export const getSelfCheckItem = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/3.9.100/getSelfCheckItem', body)
export const getSelfCheckUserInfo = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/3.9.100/getSelfCheckUserInfo', body)
export const getUserCheckList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/3.9.100/getUserCheckList', body)
export const selfCheckHabitList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/3.9.100/selfCheckHabitList', body)
export const submitSelfCheck = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/3.9.100/submitSelfCheck', body)
export const getSelfCheckInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/3.9.100/getSelfCheckInfo', body)
export const getUserFriendList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/3.9.100/getUserFriendList', body)
export const getSelfCheckInfoContrast = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/3.9.100/getSelfCheckInfoContrast', body)

export const invitationCheckList = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/4.0.300/invitationCheckList', body)

export const selfCheckIntroduce = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/4.0.800/selfCheckIntroduce', body)
export const selfCheckLearningCircle = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/growup/4.0.800/selfCheckLearningCircle', body)
export const selfCheckRecord = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/4.0.800/selfCheckRecord', body)

export const getSelfCheckList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/4.1.100/getSelfCheckList', body)
export const getDiseaseList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/4.1.100/getDiseaseList', body)
export const getSelfCheckInfoImg = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/getSelfCheckInfoImg', body)
export const getIntegralInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getIntegralCount', body)
export const getIncomeIntegralList = <T = unknown>(body?: Fields) => POST<T>('/vlmr/growup/v1.0/getIntegralShare', body)
