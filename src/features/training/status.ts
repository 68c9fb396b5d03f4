import { isRefusal } from '@/apis/http'
import type { TrainingTicketUserStatus } from '@/apis/records/training'
import { getTrainingTicketUserStatus } from '@/apis/study'

/** A refusal means that the member has nothing there. Any other failure says nothing, and is thrown. */
export const orNone = <T>(asked: Promise<T>): Promise<T | undefined> =>
  asked.catch((error) => {
    if (isRefusal(error)) return undefined
    throw error
  })

export const statusOrNone = async (trainingTicketId: number): Promise<TrainingTicketUserStatus> =>
  (await orNone(getTrainingTicketUserStatus({ trainingTicketId }))) ?? {}
