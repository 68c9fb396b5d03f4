/** Endpoints for the user's account: profile, settings, credits, and the deletion of the account. */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type {
  AccountSettings,
  BusinessCard,
  BusinessIntroductionRecord,
  CoachPermission,
  CoolingOff,
  CountryCodeList,
  FavoritesList,
  MemberIndex,
  Profile,
  SharerInvitation,
  TrainUserPage,
  UsageGuideRecord,
  UserTrainingRecord,
} from './records/account'
import type { CreditRecord, IntegralSumBySource } from './records/credits'

// Deleting an account, which begins with a cooling-off period. The response's code says how far the deletion is, so the
// pages need the whole response (`isRes`).
/** Checks whether the account can be deleted. */
export const applyForLogoutVerify = endpoint<Envelope>('/vlmr/member/applyForLogoutVerify', { isRes: true })
/** Begins the cooling-off period. */
export const calmCreateOrder = endpoint('/vlmr/member/calmCreateOrder')
/** Tells how long the cooling-off period lasts. */
export const cancelCalmPage = endpoint<Envelope<CoolingOff | null>>('/vlmr/member/cancelCalmPage', { isRes: true })
/** Keeps the account after all. */
export const withdrawTheApplication = endpoint<Envelope>('/vlmr/member/withdrawTheApplication', { isRes: true })

export const agreementSetting = endpoint<{ agreementVo?: { content?: string } | null } | null>(
  '/vlmr/base/agreementSetting',
)
export const withdrawPrivacyConsent = endpoint('/vlmr/member/withdrawPrivacyConsent', { ignoreToast: true })

export const buessinessShow = endpoint<BusinessCard>('/buessinessShow')
export const buessinessSetting = endpoint('/buessinessSetting')

export const getIntegralSumGroupBySource = endpoint<IntegralSumBySource>('/getIntegralSumGroupBySource')
export const getIntegralList = endpoint<CreditRecord[]>('/getIntegralList')
export const getRule = endpoint<{ content?: string }>('/4.1.405/getRule')

export const userTrainingDetail = endpoint<UserTrainingRecord[] | null>('/vlmr/web/member/v4.1.480/userTrainingDetail')
export const getTrainList = endpoint<TrainUserPage>('/vlmr/web/study/4.1.440/getTrainList')
export const loadCoachPermission = endpoint<CoachPermission>('/study/train/loadCoachPermission')

export const favoritesList = endpoint<FavoritesList>('/vlmr/web/study/v1.0/favoritesList')

export const getuseGuideVideo = endpoint<UsageGuideRecord | null>('/getuseGuideVideo')
export const businessIntroductionPage = endpoint<{ records?: BusinessIntroductionRecord[] }>(
  '/vlmr/business/introduction/page',
)
export const businessIntroductionDetail = endpoint<BusinessIntroductionRecord>('/vlmr/business/introduction/detail')

export const memberIndex = endpoint<MemberIndex>('/memberIndex')
export const getVideoMarkQRCode = endpoint<SharerInvitation>('/vlmr/web/activity/4.0.900/getVideoMarkQRCode')

/** The phone number of the user's account. */
export const settings = endpoint<{ telephone?: string } | null>('/settings')
export const setUserTelephoneNumber = endpoint('/setUserTelephoneNumber')
export const checkUserPhoneNotExists = endpoint('/vlmr/web/study/v1.0/checkUserPhoneNotExists')
export const forgetThePassword = endpoint('/vlmr/web/study/4.1.100/forgetThePassword')
/** The countries with their calling codes. */
export const getList = endpoint<CountryCodeList>('/vlmr/web/study/v1.0/countryCode')

export const aboutus = endpoint<AccountSettings>('/aboutus')
export const otherCanSeeTelephone = endpoint('/otherCanSeeTelephone')
export const parentCardSetting = endpoint('/parentCardSetting')
export const pushCourseSetup = endpoint('/pushCourseSetup')
export const pushFansSetup = endpoint('/pushFansSetup')
export const selfCheckTabSetting = endpoint('/selfCheckTabSetting')
/** The platform's own phone number. */
export const introduce = endpoint<{ telephone?: string }>('/introduce')
export const operationUserInfo = endpoint<Profile | null>('/vlmr/member/4.0.300/operationUserInfo')

export const getVideoMarkTwiceAffirm = endpoint<boolean>('/vlmr/web/activity/4.0.900/getVideoMarkTwiceAffirm')
