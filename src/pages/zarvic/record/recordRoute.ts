import type { ZarvicRecordType } from '@/apis/records/programmeRecords'
import { HOMEWORK_RECORD_TYPES, isRecordType } from '@/features/programme/recordServices'
import { parseIds } from '@/features/programme/values'
import type { Query } from '@/navigation'

/** Identifies something that a student has submitted. */
export interface RecordKeys {
  activityId: number
  /** The author of the record, who may be a classmate. */
  studentId: number
  recordId: number
  recordType: ZarvicRecordType
}

export interface RecordRoute {
  keys: RecordKeys
  /** Set if the page shows a single comment with its replies. Only homework has comments. */
  commentId?: number
}

/** Reads the query of the page. Returns `null` if it is invalid. */
export function parseRecordRoute(query: Query): RecordRoute | null {
  const ids = parseIds(query, 'activityId', 'studentId', 'recordId')
  const { recordType } = query
  if (!ids || !isRecordType(recordType)) return null
  const keys = { ...ids, recordType }
  if (!query.commentId) return { keys }

  const commentIds = parseIds(query, 'commentId')
  const isHomework = HOMEWORK_RECORD_TYPES.includes(recordType)
  return commentIds && isHomework ? { keys, ...commentIds } : null
}
