/**
 * Endpoints for salespeople, who sell tickets to practical classes. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { OpenActivityList, PracticalClassList, StudentOrderDetail, StudentOrders } from './records/studentOrders'
import type { InviteContentList, InvitePoster, InviteTypeList } from './records/ticketInvitations'

// Invitations

/** The classes to which a salesperson can invite somebody. */
export const activityTypeList = endpoint<InviteTypeList | null>('/vlmr/study/practice/3.8.400/activityTypeList')
/** The activities of a class, and what is sold before the next date is fixed. */
export const activityContentList = endpoint<InviteContentList | null>(
  '/vlmr/study/practice/3.8.400/activityContentList',
)
/** The poster with the invitation. */
export const inviteNewActualPoster = endpoint<InvitePoster | null>('/vlmr/study/practice/3.8.400/inviteActualPoster')

// The students who have bought through a salesperson

/** The classes by which the salesperson can filter the students. */
export const strategyList = endpoint<PracticalClassList | null>('/vlmr/study/practice/3.8.400/strategyList')
/** The orders of these students. */
export const studentFromList = endpoint<StudentOrders | null>('/vlmr/study/practice/3.8.400/studentFromList')
/** One order with its tickets. */
export const studentDetail = endpoint<StudentOrderDetail | null>('/vlmr/study/practice/3.8.400/studentDetail')
/** The activities for which the student can be signed up. */
export const signUpActivityList = endpoint<OpenActivityList | null>('/vlmr/study/practice/3.8.400/signUpActivityList')
/** Exchanges a voucher of the student for a ticket. */
export const helpOtherSignUp = endpoint('/vlmr/study/practice/3.8.400/helpOtherSignUp')
/** Exchanges a ticket for a voucher, because the student can't come. */
export const adjournmentApplication = endpoint('/vlmr/study/practice/3.8.400/adjournmentApplication')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  activityContentList as loadOffers,
  activityTypeList as loadActivityTypes,
  adjournmentApplication as postponeTicket,
  helpOtherSignUp as exchangeVoucherForStudent,
  strategyList as loadStrategies,
  studentFromList as loadStudentOrders,
}
