/**
 * Routes of pages about practical classes. The ids of activities are those in `OFFLINE_ACTIVITY_ID`. The app calls a
 * class a strategy, and the assistant who has invited the user a promoter.
 */

import { INTRO_STATUS } from '../../src/apis/records/classSignUp.ts'
import { INVITATION_TYPE } from '../../src/apis/records/ticketInvitations.ts'
import { ACTIVITY_TYPE, TICKET_TYPE } from '../../src/apis/records/tickets.ts'
import type { CodeOf } from '../../src/utils/codes.ts'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds.ts'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { profilePage } from '../support/routes.ts'

/** The introduction of the offline class before the date of its next activity is fixed. */
export const presaleIntroPage = (promoteId: number) =>
  profilePage(`offlineCombatClass/OfflineCombatClass?strategyId=${OFFLINE_STRATEGY_ID}&promoteId=${promoteId}`)

/** The introduction of an activity of the offline class. */
export const classIntroPage = (activityId: number, promoteId: number) =>
  profilePage(
    `offlineOpen/OfflineOpen?activityId=${activityId}&strategyId=${OFFLINE_STRATEGY_ID}&promoteId=${promoteId}`,
  )

/** The form to sign up for an activity. */
export const classSignUpPage = (activityId: number, payType: CodeOf<typeof INTRO_STATUS> = INTRO_STATUS.BUY_TICKET) =>
  profilePage(
    `offlineSignUp/OfflineSignUp?payType=${payType}&activityId=${activityId}&strategyId=${OFFLINE_STRATEGY_ID}`,
  )

/** The older form to sign up for an activity. On it, users buy a ticket to attend the class again. */
export const retrainPage = (activityId: number) => profilePage(`ticketSignUp/TicketSignUp?activityId=${activityId}`)

/** The older form, on which users exchange a voucher. It doesn't know `INTRO_STATUS`, and expects a `payType` of 6. */
export const oldVoucherPage = (activityId: number) => `${retrainPage(activityId)}&payType=6`

/** A regular ticket to an activity, as its holder sees it. */
export const ticketPage = (ticketId: number) =>
  profilePage(`offlineTicketDetail/OfflineTicketDetail?type=1&ticketId=${ticketId}&orderType=${TICKET_TYPE.REGULAR}`)

/** The order of a student, as the salesperson sees it. */
export const studentOrderPage = (orderId: number) => profilePage(`studentList/StudentList?orderId=${orderId}`)

/** The page that creates the poster with which a salesperson invites others to the activity in 杭州. */
export const invitationPage = () =>
  profilePage(
    `invitePractical/InvitePractical?type=${INVITATION_TYPE.ACTIVITY}&typeId=${OFFLINE_STRATEGY_ID}&activityId=${OFFLINE_ACTIVITY_ID.NEXT}&activityName=杭州站`,
  )

/** The page at the venue where students confirm that they have come. */
export const signInPage = (activityId: number) =>
  profilePage(`offlineSignIn/OfflineSignIn?activityId=${activityId}&activityType=${ACTIVITY_TYPE.OFFLINE}`)

/** The page on which the user adds a child to their ticket. The page expects the misspelled `activiteType`. */
export const childPage = (activityId: number) =>
  `/pages/practicalUser/addPassenger/AddPassenger?activityId=${activityId}&activiteType=${ACTIVITY_TYPE.OFFLINE}`
