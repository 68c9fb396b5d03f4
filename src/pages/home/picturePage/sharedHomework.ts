import { isRejection, RequestError } from '@/apis/http'
import { getZarvicStudentRecord, HOMEWORK_RECORD_TYPES } from '@/features/programme/recordServices'
import { ZarvicError } from '@/features/programme/errors'
import { reframeShareTitle } from '@/features/programme/reframe'
import { validStudentId } from '@/features/programme/values'
import { buildLink, type Query } from '@/navigation'

/** The user may not share the homework. The page offers no retry for this error. */
export class ForbiddenError extends RequestError {}

const NOT_ALLOWED = '暂无作业分享权限'

/**
 * Loads the learning record to which a homework post belongs. Rejects with a `ForbiddenError` if the post isn't its
 * homework.
 */
export async function loadSharedHomework(query: Query) {
  const { postId, recordType } = query
  const ids = [query.activityId, query.studentId, query.recordId].map(Number)
  const isHomework = HOMEWORK_RECORD_TYPES.some((type) => type === recordType)
  if (!ids.every(validStudentId) || !isHomework) throw new ForbiddenError('作业分享入口无效')

  const [activityId, studentId, recordId] = ids
  const record = await loadRecord(activityId, studentId, recordId, recordType)
  if (record.circlePostId !== Number(postId)) throw new ForbiddenError(NOT_ALLOWED)

  return {
    title: recordType === 'REFRAME_TRAINING' ? reframeShareTitle(record.title) : record.title || '课程主题暂不可用',
    date: record.learningDate,
    path: buildLink('pages/zarvic/record/Index', { activityId, studentId, recordId, recordType }),
  }
}

async function loadRecord(...ids: Parameters<typeof getZarvicStudentRecord>) {
  try {
    return await getZarvicStudentRecord(...ids)
  } catch (error) {
    const isForbidden = error instanceof ZarvicError || isRejection(error)
    throw isForbidden ? new ForbiddenError(NOT_ALLOWED) : error
  }
}
