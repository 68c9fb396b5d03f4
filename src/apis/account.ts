/**
 * Endpoints for the user's account: profile, settings, credits and deletion. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type { AccountSettings, BusinessCard, CoolingOff, Profile } from './records/account'
import type { CreditRecord, IntegralSumBySource } from './records/credits'
import type { FavoritesList } from './records/favorites'
import type { CountryCodeList } from './records/login'
import type { MineTab } from './records/mineTab'

// Profile and settings

/** The user, and who has invited them. */
export const memberIndex = endpoint<MineTab>('/memberIndex')
/** Reads the user's profile if `type` is 1. Otherwise changes the sex and the birthday. */
export const operationUserInfo = endpoint<Profile | null>('/vlmr/member/4.0.300/operationUserInfo')
/** The user's settings, in spite of the name. */
export const aboutus = endpoint<AccountSettings>('/aboutus')
/** Withdraws the consent to the privacy policy. */
export const withdrawPrivacyConsent = endpoint<boolean>('/vlmr/member/withdrawPrivacyConsent', { ignoreToast: true })

// Each of these switches one setting on or off.
/** Whether the referrer sees the user's phone number. */
export const otherCanSeeTelephone = endpoint('/otherCanSeeTelephone')
/** Whether the referrer sees the user's self-checks. */
export const selfCheckTabSetting = endpoint('/selfCheckTabSetting')
/** Whether the user sees the business card of their referrer. */
export const parentCardSetting = endpoint('/parentCardSetting')
/** Whether the user is notified of new courses. */
export const pushCourseSetup = endpoint('/pushCourseSetup')
/** Whether the user is notified of each new fan, or only once a day. */
export const pushFansSetup = endpoint('/pushFansSetup')

// Business card and favorites

/** The user's business card. */
export const buessinessShow = endpoint<BusinessCard>('/buessinessShow')
export const buessinessSetting = endpoint('/buessinessSetting')
export const favoritesList = endpoint<FavoritesList>('/vlmr/web/study/v1.0/favoritesList')

// Phone number and password

/** The phone number of the user's account. */
export const settings = endpoint<{ telephone?: string } | null>('/settings')
export const setUserTelephoneNumber = endpoint('/setUserTelephoneNumber')
/** Rejects if another account has the phone number. */
export const checkUserPhoneNotExists = endpoint('/vlmr/web/study/v1.0/checkUserPhoneNotExists')
/** Sets a new password. The field `checkCode` is the password, and `code` is the code from the SMS. */
export const forgetThePassword = endpoint('/vlmr/web/study/4.1.100/forgetThePassword')
/** The countries with their calling codes, from which the user chooses that of their phone number. */
export const getList = endpoint<CountryCodeList>('/vlmr/web/study/v1.0/countryCode')

// Deleting the account
// The server calls the deletion "logout", and the cooling-off period before it "calm". With `isRes`, the pages receive
// the whole envelope, because its code says which stage the deletion has reached.

/** Checks whether the account can be deleted. */
export const applyForLogoutVerify = endpoint<Envelope>('/vlmr/member/applyForLogoutVerify', { isRes: true })
/** Starts the cooling-off period. */
export const calmCreateOrder = endpoint('/vlmr/member/calmCreateOrder')
/** How long the cooling-off period still lasts. */
export const cancelCalmPage = endpoint<Envelope<CoolingOff | null>>('/vlmr/member/cancelCalmPage', { isRes: true })
/** Cancels the deletion. */
export const withdrawTheApplication = endpoint<Envelope>('/vlmr/member/withdrawTheApplication', { isRes: true })

// Study credits, which the server calls "integral"

export const getIntegralSumGroupBySource = endpoint<IntegralSumBySource>('/getIntegralSumGroupBySource')
/** The credits from one source. */
export const getIntegralList = endpoint<CreditRecord[]>('/getIntegralList')
/** How users earn credits. */
export const getRule = endpoint<{ content?: string }>('/4.1.405/getRule')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  aboutus as loadAccountSettings,
  applyForLogoutVerify as checkDeletionAllowed,
  buessinessSetting as saveBusinessCard,
  buessinessShow as loadBusinessCard,
  calmCreateOrder as startCoolingOffPeriod,
  cancelCalmPage as loadCoolingOffPeriod,
  forgetThePassword as sendPassword,
  getList as getCountryCodes,
  getRule as getCreditRules,
  memberIndex as loadOwnMember,
  operationUserInfo as getProfile,
  otherCanSeeTelephone as sendPhoneVisibility,
  parentCardSetting as sendReferrerCard,
  pushCourseSetup as sendCourseNotifications,
  pushFansSetup as sendFanNotifications,
  selfCheckTabSetting as sendSelfCheckVisibility,
  settings as fetchSettings,
  withdrawTheApplication as withdrawDeletion,
}
