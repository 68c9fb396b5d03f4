import { isRefusal } from '@/apis/http'
import type { TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainingTicketUserStatus } from '@/apis/study'

/** A refusal means that the member has nothing there. Any other failure says nothing, and is thrown. */
export async function statusOrNone(trainingTicketId: number): Promise<TrainingTicketUserStatus> {
  try {
    return (await getTrainingTicketUserStatus({ trainingTicketId })) ?? {}
  } catch (error) {
    if (isRefusal(error)) return {}
    throw error
  }
}
