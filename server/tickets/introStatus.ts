import { INTRO_STATUS, INVITATION_TYPE, TICKET_TYPE } from '../../src/apis/records/tickets'
import type { Call } from '../core/endpoints'
import type { Database } from '../core/database'
import { getCreditBalance } from '../database/account/credits'
import { hasRole } from '../database/account/roles'
import { getActivityEnd, getPracticeRecords, findStudentByUser, type Activity } from '../database/practice/activities'
import {
  getClassTickets,
  isValidTicket,
  findTicketForActivity,
  getUserClassTickets,
  findUnusedTicket,
} from '../database/tickets/classTickets'
import { isActivityOpen, getOffer, getRetrainCapacity } from '../database/tickets/offers'
import { findAssistant, DEFAULT_ASSISTANT_ID } from '../database/training/assistants'

/**
 * What a user can do about a practical class, such as signing up or paying a deposit: one of `INTRO_STATUS`. It depends
 * on the user's tickets and credits, and on who has invited them. An activity is one of the times at which the class
 * takes place.
 */

const { DEPOSIT, RETRAIN, VOUCHER } = TICKET_TYPE

/** The status before the date of the next activity is fixed. `presellType` is one of `INVITATION_TYPE`. */
export function getPresaleStatus(call: Call, strategyId: number, presellType: number): number {
  const { db, user } = call
  const userId = user?.userId
  const { presale } = getOffer(strategyId)
  const isForDeposit = presellType === INVITATION_TYPE.DEPOSIT
  if (!presale) return INTRO_STATUS.PRESALE_CLOSED
  if (hasAttended(db, userId, strategyId)) return INTRO_STATUS.ATTENDED
  if (findUnusedTicket(db, userId, strategyId, VOUCHER)) return INTRO_STATUS.VOUCHER_BOUGHT
  if (findUnusedTicket(db, userId, strategyId, DEPOSIT)) {
    return isForDeposit ? INTRO_STATUS.DEPOSIT_PAID : INTRO_STATUS.PAY_VOUCHER_BALANCE
  }
  if (!findUserAssistant(call)) return INTRO_STATUS.PRESALE_NO_ASSISTANT
  if (!isForDeposit) return INTRO_STATUS.BUY_VOUCHER
  return presale.deposit ? INTRO_STATUS.PAY_DEPOSIT : INTRO_STATUS.NO_DEPOSIT_NEEDED
}

/** The status for an activity. The caller has to check whether the user has an assistant. */
export function getActivityStatus({ db, user }: Call, activity: Activity): number {
  const userId = user?.userId
  const { id, strategyId } = activity
  if (!isActivityOpen(db, activity)) return INTRO_STATUS.ACTIVITY_CLOSED
  if (findTicketForActivity(db, userId, id) || findStudentByUser(db, id, userId)) return INTRO_STATUS.SIGNED_UP
  if (hasRole(db, userId, 'reviewer')) return INTRO_STATUS.NOT_ELIGIBLE
  if (findUnusedTicket(db, userId, strategyId, VOUCHER)) return INTRO_STATUS.EXCHANGE_VOUCHER
  if (findUnusedTicket(db, userId, strategyId, DEPOSIT)) return INTRO_STATUS.PAY_TICKET_BALANCE
  if (!userId || !hasAttended(db, userId, strategyId)) return INTRO_STATUS.BUY_TICKET
  if (countRetrainTicketsLeft(db, activity) <= 0) return INTRO_STATUS.RETRAIN_SOLD_OUT
  const hasEnoughCredits = getCreditBalance(db, userId) >= getOffer(strategyId).credits
  return hasEnoughCredits ? INTRO_STATUS.RETRAIN : INTRO_STATUS.TOO_FEW_CREDITS
}

/**
 * Assistants are staff who sell tickets and look after the buyers. Returns the assistant who has invited the user.
 * Without an invitation, returns the assistant who has looked after the user before. For online activities, all other
 * users get the default assistant.
 */
export function findUserAssistant({ db, user, fields }: Call, activity?: Activity) {
  const previousId = getUserClassTickets(db, user?.userId).at(-1)?.assistantId
  const isOnline = activity && activity.deliveryMode !== 'OFFLINE'
  const defaultId = isOnline ? DEFAULT_ASSISTANT_ID : undefined
  return findAssistant(fields.professorId) ?? findAssistant(previousId ?? defaultId)
}

export function countRetrainTicketsLeft(db: Database, activity: Activity): number {
  const retrainTickets = getClassTickets(db).filter(
    (ticket) => ticket.activityId === activity.id && ticket.type === RETRAIN && isValidTicket(db, ticket),
  )
  return getRetrainCapacity(activity) - retrainTickets.length
}

function hasAttended(db: Database, userId: number | undefined, strategyId: number): boolean {
  const hasSignedIn = getUserClassTickets(db, userId).some(
    ({ order, signedInAt }) => order.productId === strategyId && signedInAt,
  )
  const pastActivities = getPracticeRecords(db).activities.filter(
    (activity) => activity.strategyId === strategyId && getActivityEnd(activity) < db.now(),
  )
  return hasSignedIn || pastActivities.some(({ id }) => findStudentByUser(db, id, userId))
}
