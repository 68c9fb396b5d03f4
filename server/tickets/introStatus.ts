/**
 * What a user can do about a practical class, such as signing up or paying a deposit: one of `INTRO_STATUS`. It depends
 * on the user's tickets and credits, and on who has invited them. The API calls the class a strategy, and each run of
 * the class an activity.
 */

import { INTRO_STATUS } from '../../src/apis/records/classSignUp'
import { INVITATION_TYPE } from '../../src/apis/records/ticketInvitations'
import { TICKET_TYPE } from '../../src/apis/records/tickets'
import type { CodeOf } from '../../src/utils/codes'
import type { Call } from '../core/endpoints'
import type { Database } from '../core/database'
import { getCreditBalance } from '../database/account/credits'
import { hasRole } from '../database/account/roles'
import { findStudentByUser, getPracticeRecords, hasActivityEnded, type Activity } from '../database/practice/activities'
import {
  findTicketForActivity,
  findUnusedPrepayment,
  getPaidTickets,
  getPaidTicketsOfUser,
  isValidTicket,
} from '../database/tickets/classTickets'
import { getOffer, getRetrainCapacity, isActivityOpen } from '../database/tickets/offers'

const { DEPOSIT, RETRAIN, VOUCHER } = TICKET_TYPE

interface StatusOptions {
  /** Whether an assistant looks after the user. New users can't buy anything without one. */
  hasAssistant: boolean
}

/** Returns the user's status while the date of the next activity isn't fixed yet. */
export function getPresaleStatus(
  { db, user }: Call,
  strategyId: number,
  invitationType: CodeOf<typeof INVITATION_TYPE>,
  { hasAssistant }: StatusOptions,
): CodeOf<typeof INTRO_STATUS> {
  const userId = user?.userId
  const { presale } = getOffer(strategyId)
  const wantsDeposit = invitationType === INVITATION_TYPE.DEPOSIT
  // The first condition that is met decides. What the user has already paid for comes before new offers.
  if (!presale) return INTRO_STATUS.PRESALE_CLOSED
  if (hasAttended(db, userId, strategyId)) return INTRO_STATUS.ATTENDED
  if (findUnusedPrepayment(db, userId, strategyId, VOUCHER)) return INTRO_STATUS.VOUCHER_BOUGHT
  if (findUnusedPrepayment(db, userId, strategyId, DEPOSIT)) {
    return wantsDeposit ? INTRO_STATUS.DEPOSIT_PAID : INTRO_STATUS.PAY_VOUCHER_BALANCE
  }
  if (!hasAssistant) return INTRO_STATUS.PRESALE_NO_ASSISTANT
  if (!wantsDeposit) return INTRO_STATUS.BUY_VOUCHER
  return presale.deposit ? INTRO_STATUS.PAY_DEPOSIT : INTRO_STATUS.NO_DEPOSIT_NEEDED
}

/** Returns the user's status for an activity. */
export function getActivityStatus(
  { db, user }: Call,
  activity: Activity,
  { hasAssistant }: StatusOptions,
): CodeOf<typeof INTRO_STATUS> {
  const userId = user?.userId
  const { id: activityId, strategyId } = activity
  // The first condition that is met decides. What the user has already paid for comes before new offers.
  if (!isActivityOpen(db, activity)) return INTRO_STATUS.ACTIVITY_CLOSED
  const isSignedUp = findTicketForActivity(db, userId, activityId) || findStudentByUser(db, activityId, userId)
  if (isSignedUp) return INTRO_STATUS.SIGNED_UP
  // The account with which app stores review the app can't buy classes.
  if (hasRole(db, userId, 'reviewer')) return INTRO_STATUS.NOT_ELIGIBLE
  if (findUnusedPrepayment(db, userId, strategyId, VOUCHER)) return INTRO_STATUS.EXCHANGE_VOUCHER
  if (findUnusedPrepayment(db, userId, strategyId, DEPOSIT)) return INTRO_STATUS.PAY_TICKET_BALANCE
  const isFormerStudent = userId !== undefined && hasAttended(db, userId, strategyId)
  if (!isFormerStudent) return hasAssistant ? INTRO_STATUS.BUY_TICKET : INTRO_STATUS.NO_ASSISTANT

  // Former students can only retrain, which means to attend the class again with a cheaper ticket.
  if (countRetrainTicketsLeft(db, activity) <= 0) return INTRO_STATUS.RETRAIN_SOLD_OUT
  const hasEnoughCredits = getCreditBalance(db, userId) >= getOffer(strategyId).requiredCredits
  return hasEnoughCredits ? INTRO_STATUS.RETRAIN : INTRO_STATUS.TOO_FEW_CREDITS
}

export function countRetrainTicketsLeft(db: Database, activity: Activity): number {
  const retrainTickets = getPaidTickets(db).filter(
    (ticket) => ticket.activityId === activity.id && ticket.type === RETRAIN && isValidTicket(db, ticket),
  )
  return getRetrainCapacity(activity) - retrainTickets.length
}

/** Whether the user has signed in at the venue of an activity, or was a student of an activity that is over. */
function hasAttended(db: Database, userId: number | undefined, strategyId: number): boolean {
  const hasSignedIn = getPaidTicketsOfUser(db, userId).some(
    ({ order, signedInAt }) => order.productId === strategyId && signedInAt,
  )
  const pastActivities = getPracticeRecords(db).activities.filter(
    (activity) => activity.strategyId === strategyId && hasActivityEnded(db, activity),
  )
  return hasSignedIn || pastActivities.some(({ id }) => findStudentByUser(db, id, userId))
}
