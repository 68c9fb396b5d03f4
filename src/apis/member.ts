import { endpoint } from './endpoint'
import type { CoolingOff, Profile, UserTrainingRecord } from './records/account'
import type { FoundMember } from './records/circle'
import type { Envelope } from './http'
import type { MembershipIntroduction } from './records/membership'
import type { BankCard } from './records/payment'
import type { CourseBuyLogEntry, IncomeOverview } from './records/wallet'
import type { RecommendLearningPage, RecommendPoster } from './records/referral'
import type { ClassRating, Rating } from './records/tickets'

/** Endpoints for ratings, the deletion of accounts, bank cards, and what the user has bought. */

export const submitAssistantScore = endpoint('/vlmr/member/v1.0/submitAssistantScore')
export const getAssistantScore = endpoint<Rating | null>('/vlmr/member/v1.0/getAssistantScore')
export const sumbitTicketScore = endpoint('/vlmr/member/v1.0/sumbitTicketScore')
export const getTicketScore = endpoint<ClassRating | null>('/vlmr/member/v1.0/getTicketScore')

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

export const withdrawPrivacyConsent = endpoint('/vlmr/member/withdrawPrivacyConsent', { ignoreToast: true })

export const operationUserInfo = endpoint<Profile | null>('/vlmr/member/4.0.300/operationUserInfo')
/** Searches users by their nickname, in spite of the name. */
export const getTelephoneMember = endpoint<FoundMember[] | null>('/vlmr/member/4.1.300/getEsNameMember')

export const userTrainingDetail = endpoint<UserTrainingRecord[] | null>('/vlmr/web/member/v4.1.480/userTrainingDetail')
/** Whether a moderator has banned the user from writing posts and comments. */
export const writeHomeworkBlacklistCheck = endpoint('/vlmr/web/member/v4.4.100/checkHomework', { ignoreToast: true })

export const memberQueryCardList = endpoint<BankCard[] | null>('/vlmr/web/4.3.300/member/queryCardList')
export const memberSaveCardConfirm = endpoint('/vlmr/web/4.3.300/member/saveCardConfirm')
export const memberSaveCardSendSms = endpoint<string>('/vlmr/web/4.3.300/member/saveCardSendSms')
export const unBindCard = endpoint('/vlmr/web/4.3.300/member/unBindCard')

export const myBalance = endpoint<number | string>('/member/v1.0/myBalance')
/** Credits the coins that the user has bought from Apple. */
export const finance = endpoint('/member/v1.0/finance')
/** Buys content with coins. */
export const buyRightnow = endpoint('/member/v1.0/buyRightnow')

export const courseBuyLog = endpoint<{ resultList?: CourseBuyLogEntry[] }>('/member/4.1.200/newCourseBuyLog')

export const recommendLearning = endpoint<RecommendLearningPage>('/vlmr/memberIndex/3.8.600/recommendLearning')
export const rewardRule = endpoint<string>('/vlmr/memberIndex/3.8.600/rewardRule')
export const incomeDetails = endpoint<IncomeOverview>('/vlmr/memberIndex/3.8.600/incomeDetails')
export const posterQrCode = endpoint<RecommendPoster>('/vlmr/memberIndex/3.8.600/posterQrCode')
export const introduction = endpoint<MembershipIntroduction>('/vlmr/memberIndex/3.8.600/introduction')
