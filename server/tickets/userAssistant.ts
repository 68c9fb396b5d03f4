import type { Call } from '../core/endpoints'
import type { Activity } from '../database/practice/activities'
import { getPaidTicketsOfUser } from '../database/tickets/classTickets'
import { DEFAULT_ASSISTANT_ID, findAssistant } from '../database/training/assistants'

/**
 * Returns the assistant who sells the class to the user: the one who has invited them, or else the one of their latest
 * ticket, or else, for an online activity, the default assistant.
 */
export function findUserAssistant({ db, user, fields }: Call, activity?: Activity) {
  const { professorId: inviterId } = fields
  const previousId = getPaidTicketsOfUser(db, user?.userId).at(-1)?.assistantId
  const ownAssistant = findAssistant(inviterId) ?? findAssistant(previousId)
  const isOnline = activity !== undefined && activity.deliveryMode !== 'OFFLINE'
  return ownAssistant ?? (isOnline ? findAssistant(DEFAULT_ASSISTANT_ID) : undefined)
}
