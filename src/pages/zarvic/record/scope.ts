import type { RecordType } from '@/apis/records/programme'
import { HOMEWORK_RECORDS, isRecordType } from '@/features/programme/classServices'
import { validIdsOf } from '@/features/programme/values'
import type { Query } from '@/navigation'

/** `studentId` is the record's author. */
export interface RecordKeys {
  activityId: number
  studentId: number
  recordId: number
  recordType: RecordType
}

/** With `commentId` the page shows that comment's thread, which only a homework has. */
export function parseRecordRoute(query: Query): { keys: RecordKeys; commentId?: number } | null {
  const ids = validIdsOf(query, 'activityId', 'studentId', 'recordId')
  const { recordType } = query
  if (!ids || !isRecordType(recordType)) return null
  const keys = { ...ids, recordType }
  if (!query.commentId) return { keys }
  const thread = validIdsOf(query, 'commentId')
  return thread && HOMEWORK_RECORDS.includes(recordType) ? { keys, ...thread } : null
}
