import { isRejection } from '@/apis/http'
import type { TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainingTicketUserStatus } from '@/apis/study'

/** For requests that the server rejects if the user has no ticket or order. Other errors are thrown, since they say nothing about that. */
export async function undefinedIfRejected<T>(request: Promise<T>): Promise<T | undefined> {
  try {
    return await request
  } catch (error) {
    if (isRejection(error)) return undefined
    throw error
  }
}

/** What the user has bought of a ticket. Empty if that is nothing. */
export async function loadTicketStatus(trainingTicketId: number): Promise<TrainingTicketUserStatus> {
  const status = await undefinedIfRejected(getTrainingTicketUserStatus({ trainingTicketId }))
  return status ?? {}
}
