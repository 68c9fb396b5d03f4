/** Endpoints for tickets to practical classes: signing up, signing in, rating the class. */

import { endpoint } from './endpoint'
import type {
  ClassIntro,
  ClassOrderLog,
  ClassRating,
  FreeSignUp,
  Grade,
  InviteContents,
  InvitePoster,
  InviteTypes,
  OfflineOrderResult,
  OfflineSignInInfo,
  OfflineSignUpInfo,
  OfflineTicket,
  OfflineTicketApplyInfo,
  OfflineTicketOrderResult,
  OpenActivities,
  Rating,
  Strategies,
  StudentOrderDetail,
  StudentOrders,
  TicketList,
} from './records/tickets'

export const currentActiviteOrderLog = endpoint<ClassOrderLog | null>('/practice/orderLog/currentActiviteOrderLog')
export const addOrEditCompanion = endpoint('/practice/orderLog/addOrEditCompanion')
export const getGradeList = endpoint<Grade[] | null>('/practice/grade/list', { method: 'GET' })

export const actualCombatClassOnlineActivityIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassOnlineActivityIntroducePage',
)
export const actualCombatClassPresellIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassPresellIntroducePage',
)
export const actualCombatClassOfflineActivityIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassOfflineActivityIntroducePage',
)

export const activityTypeList = endpoint<InviteTypes | null>('/vlmr/study/practice/3.8.400/activityTypeList')
export const activityContentList = endpoint<InviteContents | null>('/vlmr/study/practice/3.8.400/activityContentList')
export const inviteNewActualPoster = endpoint<InvitePoster | null>('/vlmr/study/practice/3.8.400/inviteActualPoster')

export const ticketManagementList = endpoint<TicketList | null>('/vlmr/study/practice/3.8.400/ticketManagementList')
export const formTicketDetail = endpoint<OfflineTicket | null>('/vlmr/study/practice/3.8.400/formTicketDetail')
export const payTicketDetail = endpoint<OfflineTicket | null>('/vlmr/study/practice/3.8.400/payTicketDetail')

export const submitAssistantScore = endpoint('/vlmr/member/v1.0/submitAssistantScore')
export const getAssistantScore = endpoint<Rating | null>('/vlmr/member/v1.0/getAssistantScore')
export const sumbitTicketScore = endpoint('/vlmr/member/v1.0/sumbitTicketScore')
export const getTicketScore = endpoint<ClassRating | null>('/vlmr/member/v1.0/getTicketScore')

export const offlineTicketApplyInfo = endpoint<OfflineTicketApplyInfo | null>(
  '/vlmr/study/practice/offlineTicketApplyInfo',
)
export const offlineTicketCreateOrder = endpoint<OfflineTicketOrderResult | null>(
  '/vlmr/study/practice/offlineTicketCreateOrder',
)
export const signUpForFree = endpoint<FreeSignUp | null>('/vlmr/study/practice/3.7.800/signUpForFree')

export const confirmOfflineSignIn = endpoint<OfflineSignInInfo | null>(
  '/vlmr/study/practice/3.8.400/confirmOfflineSignIn',
)
export const offlinePracticeSignIn = endpoint('/vlmr/study/practice/3.8.400/offlinePracticeSignIn')

export const actualCombatClassPresellWriteData = endpoint<OfflineSignUpInfo | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassPresellWriteData',
)
export const actualCombatClassActivityWriteData = endpoint<OfflineSignUpInfo | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassActivityWriteData',
)
export const actualCombatClassCreateOrder = endpoint<OfflineOrderResult | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassCreateOrder',
)
export const actualCombatClassFreeConvertibility = endpoint<OfflineOrderResult | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassFreeConvertibility',
)

export const strategyList = endpoint<Strategies | null>('/vlmr/study/practice/3.8.400/strategyList')
export const studentFromList = endpoint<StudentOrders | null>('/vlmr/study/practice/3.8.400/studentFromList')
export const studentDetail = endpoint<StudentOrderDetail | null>('/vlmr/study/practice/3.8.400/studentDetail')
export const adjournmentApplication = endpoint('/vlmr/study/practice/3.8.400/adjournmentApplication')
export const signUpActivityList = endpoint<OpenActivities | null>('/vlmr/study/practice/3.8.400/signUpActivityList')
export const helpOtherSignUp = endpoint('/vlmr/study/practice/3.8.400/helpOtherSignUp')
