import { endpoint } from './endpoint'

export const memberIndex = endpoint('/memberIndex')
export const invitationUser = endpoint('/invitationUser')
export const aboutus = endpoint('/aboutus')
export const changeRecommond = endpoint('/changeRecommond')
export const otherCanSeeTelephone = endpoint('/otherCanSeeTelephone')
export const parentCardSetting = endpoint('/parentCardSetting')
export const pushCourseSetup = endpoint('/pushCourseSetup')
export const pushFansSetup = endpoint('/pushFansSetup')
export const selfCheckTabSetting = endpoint('/selfCheckTabSetting')

export const buessinessShow = endpoint('/buessinessShow')
export const buessinessSetting = endpoint('/buessinessSetting')
export const introduce = endpoint('/introduce')
export const settings = endpoint<{ telephone?: string } | null>('/settings')
export const setUserTelephoneNumber = endpoint('/setUserTelephoneNumber')

export const getuseGuideVideo = endpoint('/getuseGuideVideo')
export const getIntegralSumGroupBySource = endpoint('/getIntegralSumGroupBySource')
export const getIntegralList = endpoint('/getIntegralList')

export const getRule = endpoint('/4.1.405/getRule')
