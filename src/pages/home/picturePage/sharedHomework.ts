import { isRejection, RequestError } from '@/apis/http'
import { ZarvicError } from '@/features/programme/errors'
import { getZarvicStudentRecord, HOMEWORK_RECORD_TYPES } from '@/features/programme/recordServices'
import { createReframeTitle } from '@/features/programme/reframe'
import { getRecordRoute } from '@/features/programme/routes'
import { parseIds } from '@/features/programme/values'
import type { Query } from '@/navigation'

/** The homework can't be shared. Trying again wouldn't help, so the page offers no retry. */
export class HomeworkUnavailableError extends RequestError {}

const NOT_ALLOWED = '暂无作业分享权限'

/**
 * Loads the homework that belongs to a post of the learning circle. The query names the homework and the post. Rejects
 * with a `HomeworkUnavailableError` if the query is invalid, if the user has no access to the homework, or if the
 * homework belongs to another post.
 */
export async function loadSharedHomework(query: Query) {
  const ids = parseIds(query, 'activityId', 'studentId', 'recordId')
  const recordType = HOMEWORK_RECORD_TYPES.find((type) => type === query.recordType)
  if (!ids || !recordType) throw new HomeworkUnavailableError('作业分享入口无效')

  const { activityId, studentId, recordId } = ids
  const record = await getZarvicStudentRecord(activityId, studentId, recordId, recordType).catch((error) => {
    throw isHomeworkUnavailable(error) ? new HomeworkUnavailableError(NOT_ALLOWED) : error
  })
  if (record.circlePostId !== Number(query.postId)) throw new HomeworkUnavailableError(NOT_ALLOWED)

  return {
    title: recordType === 'REFRAME_TRAINING' ? createReframeTitle(record.title) : getCourseTitle(record.title),
    date: record.learningDate,
    /** Leads to the homework. */
    path: getRecordRoute({ ...ids, recordType }),
  }
}

const getCourseTitle = (title?: string) => title || '课程主题暂不可用'

/**
 * Whether the server has refused access, or has sent another record than the requested one, which causes a
 * `ZarvicError`. After any other error, such as a lost connection, the user can try again.
 */
const isHomeworkUnavailable = (error: unknown) => isRejection(error) || error instanceof ZarvicError
