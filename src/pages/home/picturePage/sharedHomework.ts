import { isRejection, RequestError } from '@/apis/http'
import type { ZarvicRecordType } from '@/apis/records/programme'
import { ZarvicError } from '@/features/programme/errors'
import {
  getZarvicStudentRecord,
  HOMEWORK_RECORD_TYPES,
  type ZarvicRecordDetail,
} from '@/features/programme/recordServices'
import { reframeShareTitle } from '@/features/programme/reframe'
import { getRecordRoute } from '@/features/programme/routes'
import { parseStorableIds } from '@/features/programme/values'
import type { Query } from '@/navigation'

/** The user may not share the homework. The page offers no retry for this error. */
export class ForbiddenError extends RequestError {}

const NOT_ALLOWED = '暂无作业分享权限'

/**
 * Loads the homework of the class programme that a post of the learning circle contains. Rejects with a
 * `ForbiddenError` if the post doesn't contain the homework in the query.
 */
export async function loadSharedHomework(query: Query) {
  const ids = parseStorableIds(query, 'activityId', 'studentId', 'recordId')
  const recordType = HOMEWORK_RECORD_TYPES.find((type) => type === query.recordType)
  if (!ids || !recordType) throw new ForbiddenError('作业分享入口无效')

  const record = await loadRecord({ ...ids, recordType })
  if (record.circlePostId !== Number(query.postId)) throw new ForbiddenError(NOT_ALLOWED)
  return {
    title: recordType === 'REFRAME_TRAINING' ? reframeShareTitle(record.title) : record.title || '课程主题暂不可用',
    date: record.learningDate,
    /** Leads to the homework. */
    path: getRecordRoute({ ...ids, recordType }),
  }
}

interface RecordKeys {
  activityId: number
  studentId: number
  recordId: number
  recordType: ZarvicRecordType
}
async function loadRecord({ activityId, studentId, recordId, recordType }: RecordKeys): Promise<ZarvicRecordDetail> {
  try {
    return await getZarvicStudentRecord(activityId, studentId, recordId, recordType)
  } catch (error) {
    const isForbidden = error instanceof ZarvicError || isRejection(error)
    throw isForbidden ? new ForbiddenError(NOT_ALLOWED) : error
  }
}
