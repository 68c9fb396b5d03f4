import { endpoint } from './endpoint'
import type { AccountSettings, BusinessCard, MemberIndex, UsageGuideRecord } from './records/account'
import type { CreditRecord, IntegralSumBySource } from './records/credits'

/** Endpoints for the user's account: profile, settings and credits. */

export const memberIndex = endpoint<MemberIndex>('/memberIndex')
export const invitationUser = endpoint('/invitationUser')
export const aboutus = endpoint<AccountSettings>('/aboutus')
export const changeRecommond = endpoint('/changeRecommond')
export const otherCanSeeTelephone = endpoint('/otherCanSeeTelephone')
export const parentCardSetting = endpoint('/parentCardSetting')
export const pushCourseSetup = endpoint('/pushCourseSetup')
export const pushFansSetup = endpoint('/pushFansSetup')
export const selfCheckTabSetting = endpoint('/selfCheckTabSetting')

export const buessinessShow = endpoint<BusinessCard>('/buessinessShow')
export const buessinessSetting = endpoint('/buessinessSetting')
/** The platform's own phone number. */
export const introduce = endpoint<{ telephone?: string }>('/introduce')
/** The phone number of the user's account. */
export const settings = endpoint<{ telephone?: string } | null>('/settings')
export const setUserTelephoneNumber = endpoint('/setUserTelephoneNumber')

export const getuseGuideVideo = endpoint<UsageGuideRecord | null>('/getuseGuideVideo')
export const getIntegralSumGroupBySource = endpoint<IntegralSumBySource>('/getIntegralSumGroupBySource')
export const getIntegralList = endpoint<CreditRecord[]>('/getIntegralList')

export const getRule = endpoint<{ content?: string }>('/4.1.405/getRule')
