import { POST, type Fields, type RequestOptions } from '@/apis/http'

export const memberIndex = <T = unknown>(body?: Fields) => POST<T>('/memberIndex', body)
export const invitationUser = <T = unknown>(body?: Fields) => POST<T>('/invitationUser', body)
export const aboutus = <T = unknown>(body?: Fields) => POST<T>('/aboutus', body)
export const changeRecommond = <T = unknown>(body?: Fields) => POST<T>('/changeRecommond', body)
export const otherCanSeeTelephone = <T = unknown>(body?: Fields) => POST<T>('/otherCanSeeTelephone', body)
export const parentCardSetting = <T = unknown>(body?: Fields) => POST<T>('/parentCardSetting', body)
export const pushCourseSetup = <T = unknown>(body?: Fields) => POST<T>('/pushCourseSetup', body)
export const pushFansSetup = <T = unknown>(body?: Fields) => POST<T>('/pushFansSetup', body)
export const selfCheckTabSetting = <T = unknown>(body?: Fields) => POST<T>('/selfCheckTabSetting', body)

export const buessinessShow = <T = unknown>(body?: Fields) => POST<T>('/buessinessShow', body)
export const buessinessSetting = <T = unknown>(body?: Fields) => POST<T>('/buessinessSetting', body)
export const introduce = <T = unknown>(body?: Fields) => POST<T>('/introduce', body)
export const settings = <T = unknown>(body?: Fields, options?: RequestOptions) => POST<T>('/settings', body, options)
export const setUserTelephoneNumber = <T = unknown>(body?: Fields) => POST<T>('/setUserTelephoneNumber', body)

export const getuseGuideVideo = <T = unknown>(body?: Fields) => POST<T>('/getuseGuideVideo', body)
export const getIntegralSumGroupBySource = <T = unknown>(body?: Fields) => POST<T>('/getIntegralSumGroupBySource', body)
export const getIntegralList = <T = unknown>(body?: Fields) => POST<T>('/getIntegralList', body)

export const getRule = <T = unknown>(body?: Fields) => POST<T>('/4.1.405/getRule', body)
