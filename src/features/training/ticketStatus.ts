import { undefinedIfRejected } from '@/apis/http'
import type { TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainingTicketUserStatus } from '@/apis/study'

/** What the user has bought of a ticket. Empty if that is nothing. */
export async function loadTicketStatus(trainingTicketId: number): Promise<TrainingTicketUserStatus> {
  const status = await undefinedIfRejected(getTrainingTicketUserStatus({ trainingTicketId }))
  return status ?? {}
}
