import { getMyHomeworkList } from '@/apis/practice'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { listOf } from '@/utils/lists'
import { sameHomework } from '@/utils/homework'
import { getZarvicStudentRecord } from '../classServices'
import { EARLIER_STANDS } from '../errors'
import { contentTypeOf, findMatchingHomework, legacyResourceType, type ZarvicRouteScope } from '../lookup'
import { recordRoute } from '../routes'
import { idOf } from '../values'

/** How the older endpoints know a homework; they spell the period in two ways, so it isn't among these. */
export const homeworkParams = ({ resourceId, studentId, scheduleId, resourceType, contentId }: ZarvicRouteScope) => ({
  courseId: resourceId,
  studentId,
  scheduleId,
  type: legacyResourceType(resourceType),
  zarvicContentId: contentId,
})

const PAGE_SIZE = 50
const MOST_PAGES = 20

/** The homework's number; 0 when the student's own list doesn't hold it. */
async function findRecordId(scope: ZarvicRouteScope): Promise<number> {
  const { studentId, activityId: activiteId } = scope
  for (let currentPage = 1; currentPage <= MOST_PAGES; currentPage++) {
    const answer = await getMyHomeworkList({ studentId, activiteId, currentPage, pageSize: PAGE_SIZE })
    const rows = listOf(answer?.homeworkList)
    const found = findMatchingHomework(rows, scope)
    if (found) return idOf(found.homeworkId)
    if (rows.length < PAGE_SIZE || currentPage * PAGE_SIZE >= (answer?.total ?? Infinity)) break
  }
  return 0
}

/** The record of a homework that is handed in; nothing when there is none. */
export async function findRecord(scope: ZarvicRouteScope) {
  const { activityId, studentId } = scope
  const recordId = await findRecordId(scope)
  return recordId ? { activityId, studentId, recordId, recordType: contentTypeOf(scope) } : undefined
}

/** Whether the server has this very text. Another phone may have been first with another one. */
export async function hasArrived(scope: ZarvicRouteScope, text: string): Promise<boolean> {
  const record = await findRecord(scope)
  if (!record) return false
  const { activityId, studentId, recordId, recordType } = record
  return sameHomework((await getZarvicStudentRecord(activityId, studentId, recordId, recordType)).body, text)
}

/** A second one was refused: the first shows above the page, on which the second stays. */
export async function showHandedIn(scope: ZarvicRouteScope) {
  const record = await findRecord(scope).catch(() => undefined)
  if (!record) return
  toast(EARLIER_STANDS)
  await push(recordRoute(record))
}
