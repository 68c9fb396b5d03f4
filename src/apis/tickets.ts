/**
 * Endpoints for the tickets to practical classes, which the server calls "actual combat classes". A class is held again
 * and again, and each run is an activity with its own dates. A voucher can be exchanged for a ticket to an activity.
 * The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type {
  ClassIntro,
  ClassOrder,
  VoucherExchangeResult,
  Grade,
  OfflineOrderResult,
  OfflineSignUpInfo,
  OfflineTicketApplyInfo,
  OfflineTicketOrderResult,
} from './records/classSignUp'
import type { ClassRating, OfflineSignInInfo, OfflineTicket, Rating, TicketList } from './records/tickets'

// The page on which a user signs up

export const actualCombatClassOnlineActivityIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassOnlineActivityIntroducePage',
)
export const actualCombatClassOfflineActivityIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassOfflineActivityIntroducePage',
)
/** For a class whose next date isn't fixed yet. */
export const actualCombatClassPresellIntroducePage = endpoint<ClassIntro | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassPresellIntroducePage',
)

// Signing up

/** What the form shows. */
export const actualCombatClassActivityWriteData = endpoint<OfflineSignUpInfo | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassActivityWriteData',
)
/** What the form shows if the date isn't fixed yet. */
export const actualCombatClassPresellWriteData = endpoint<OfflineSignUpInfo | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassPresellWriteData',
)
export const actualCombatClassCreateOrder = endpoint<OfflineOrderResult | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassCreateOrder',
)
/** Exchanges a voucher for a ticket. */
export const actualCombatClassFreeConvertibility = endpoint<OfflineOrderResult | null>(
  '/vlmr/study/practice/3.8.400/actualCombatClassFreeConvertibility',
)

// The older form, for users who attend a class again

/** What the form shows. */
export const offlineTicketApplyInfo = endpoint<OfflineTicketApplyInfo | null>(
  '/vlmr/study/practice/offlineTicketApplyInfo',
)
export const offlineTicketCreateOrder = endpoint<OfflineTicketOrderResult | null>(
  '/vlmr/study/practice/offlineTicketCreateOrder',
)
/** Exchanges the voucher of such a user for a ticket. */
export const signUpForFree = endpoint<VoucherExchangeResult | null>('/vlmr/study/practice/3.7.800/signUpForFree')

// The user's tickets

export const ticketManagementList = endpoint<TicketList | null>('/vlmr/study/practice/3.8.400/ticketManagementList')
/** One ticket, by its id. */
export const formTicketDetail = endpoint<OfflineTicket | null>('/vlmr/study/practice/3.8.400/formTicketDetail')
/** One ticket, by the id of its order. */
export const payTicketDetail = endpoint<OfflineTicket | null>('/vlmr/study/practice/3.8.400/payTicketDetail')

// The child whom a user brings to a class

/** The user's order for an activity, and the child in it. */
export const currentActiviteOrderLog = endpoint<ClassOrder | null>('/practice/orderLog/currentActiviteOrderLog')
export const addOrEditCompanion = endpoint('/practice/orderLog/addOrEditCompanion')
/** The school grades. */
export const getGradeList = endpoint<Grade[] | null>('/practice/grade/list', { method: 'GET' })

// At the class and after it

/** What a student sees before they sign in. */
export const confirmOfflineSignIn = endpoint<OfflineSignInInfo | null>(
  '/vlmr/study/practice/3.8.400/confirmOfflineSignIn',
)
export const offlinePracticeSignIn = endpoint('/vlmr/study/practice/3.8.400/offlinePracticeSignIn')
/** The user's rating of the class. */
export const getTicketScore = endpoint<ClassRating | null>('/vlmr/member/v1.0/getTicketScore')
/** Rates the class. The name is misspelled on the server, too. */
export const sumbitTicketScore = endpoint('/vlmr/member/v1.0/sumbitTicketScore')
/** The user's rating of their assistant. */
export const getAssistantScore = endpoint<Rating | null>('/vlmr/member/v1.0/getAssistantScore')
export const submitAssistantScore = endpoint('/vlmr/member/v1.0/submitAssistantScore')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  actualCombatClassActivityWriteData as loadActivityForm,
  actualCombatClassCreateOrder as createClassOrder,
  actualCombatClassFreeConvertibility as exchangeVoucherForTicket,
  actualCombatClassOfflineActivityIntroducePage as loadOfflineIntro,
  actualCombatClassOnlineActivityIntroducePage as loadOnlineIntro,
  actualCombatClassPresellWriteData as loadPresaleForm,
  confirmOfflineSignIn as loadTicketHolder,
  formTicketDetail as loadTicket,
  offlinePracticeSignIn as sendSignIn,
  sumbitTicketScore as submitClassScore,
}
