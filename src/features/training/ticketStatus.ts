/** What the user has bought of a ticket, and of the lodging and meals ("accMeal") that belong to it. */

import { undefinedIfRejected } from '@/apis/http'
import { BUY_MESSAGE, type TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainingTicketUserStatus } from '@/apis/training'

/** Loads what the user has bought. If that is nothing, the server rejects the request, and the result is empty. */
export async function loadTicketStatus(trainingTicketId: number): Promise<TrainingTicketUserStatus> {
  const status = await undefinedIfRejected(getTrainingTicketUserStatus({ trainingTicketId }))
  return status ?? {}
}

/**
 * Whether there is nothing left to buy for the user but an upgrade. As long as users can add a companion to their
 * ticket, this is false.
 */
export const isBought = ({ buyMessage, canUpgrade }: TrainingTicketUserStatus) =>
  buyMessage === BUY_MESSAGE.BOUGHT || Boolean(canUpgrade)

export const hasTicket = (status: TrainingTicketUserStatus) => isBought(status) || Boolean(status.hasPaidTicket)

/** Whether the user has ordered lodging, paid or unpaid. */
export const hasLodgingOrder = ({ hasAccMealOrder, hasPendingAccMealOrder }: TrainingTicketUserStatus) =>
  Boolean(hasAccMealOrder || hasPendingAccMealOrder)
