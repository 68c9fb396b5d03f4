import { isRefusal, RequestError } from '@/apis/http'
import { getZarvicStudentRecord, HOMEWORK_RECORDS } from '@/features/programme/classServices'
import { ZarvicError } from '@/features/programme/errors'
import { reframeShareTitle } from '@/features/programme/reframe'
import { validStudentId } from '@/features/programme/values'
import { queryOf, routeText, type Query } from '@/navigation'

/** Why no poster is made of this record. Asking again wouldn't help. */
export class Forbidden extends RequestError {}

const NOT_ALLOWED = '暂无作业分享权限'

/** Proves that the query's post is the homework of its learning record; answers what the poster says of that record. */
export async function sharedHomework(query: Query) {
  const { postId, recordType } = query
  const ids = [query.activityId, query.studentId, query.recordId].map(Number)
  if (!ids.every(validStudentId) || !HOMEWORK_RECORDS.some((type) => type === recordType))
    throw new Forbidden('作业分享入口无效')

  const [activityId, studentId, recordId] = ids
  const record = await getZarvicStudentRecord(activityId, studentId, recordId, recordType).catch((error: unknown) => {
    throw error instanceof ZarvicError || isRefusal(error) ? new Forbidden(NOT_ALLOWED) : error
  })
  if (record.circlePostId !== Number(postId)) throw new Forbidden(NOT_ALLOWED)

  return {
    title: recordType === 'REFRAME_TRAINING' ? reframeShareTitle(record.title) : record.title || '课程主题暂不可用',
    date: record.learningDate,
    path: routeText({
      path: 'pages/zarvic/record/Index',
      query: queryOf({ activityId, studentId, recordId, recordType }),
    }),
  }
}
