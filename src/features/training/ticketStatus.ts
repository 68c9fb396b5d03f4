import { undefinedIfRejected } from '@/apis/http'
import type { TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainingTicketUserStatus } from '@/apis/training'

/** Loads what the user has bought of a ticket. The server rejects the request if that is nothing. The result is then empty. */
export async function loadTicketStatus(trainingTicketId: number): Promise<TrainingTicketUserStatus> {
  const status = await undefinedIfRejected(getTrainingTicketUserStatus({ trainingTicketId }))
  return status ?? {}
}
