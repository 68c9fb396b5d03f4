import type { ZarvicCompletionResponse } from '@/apis/records/programmeClass'

/** Returns how many students the requested list has on all its pages together. */
export function getStudentCount(response: ZarvicCompletionResponse): number {
  const { emptyReason, status, completed = 0, incomplete = 0 } = response
  if (emptyReason) return 0
  return status === 'COMPLETED' ? completed : incomplete
}
