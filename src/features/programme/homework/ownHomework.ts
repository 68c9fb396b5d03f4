/**
 * Finds out what the student has already submitted, and opens it. The server accepts homework for a content item only
 * once.
 */

import { getMyHomeworkList } from '@/apis/programme'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isSameHomework } from '@/utils/homework'
import { toList } from '@/utils/lists'
import { ALREADY_SUBMITTED_MESSAGE } from '../errors'
import { findMatchingHomework, legacyResourceType } from '../legacyHomework'
import { getContentType, type ZarvicRouteScope } from '../lookup'
import { getZarvicStudentRecord } from '../recordServices'
import { getRecordRoute } from '../routes'
import { parseId } from '../values'

/**
 * Returns the fields by which the older endpoints identify homework. The caller has to add the id of the period, which
 * some endpoints call `activityId` and others `activiteId`.
 */
export const homeworkParams = ({ resourceId, studentId, scheduleId, resourceType, contentId }: ZarvicRouteScope) => ({
  courseId: resourceId,
  studentId,
  scheduleId,
  type: legacyResourceType(resourceType),
  zarvicContentId: contentId,
})

/**
 * Returns the ids with which `getRecordRoute` and `getZarvicStudentRecord` find the student's homework. `undefined` if
 * there is no homework yet.
 */
export async function findHomeworkRecord(scope: ZarvicRouteScope) {
  const recordId = await findHomeworkId(scope)
  if (!recordId) return undefined
  const { activityId, studentId } = scope
  return { activityId, studentId, recordId, recordType: getContentType(scope) }
}

const PAGE_SIZE = 50
/** Ends the search if the server goes on sending full pages. No student has submitted that much homework. */
const MAX_PAGES = 20

/** Searches all pages of the student's homework, since the server has no endpoint for a single content item. */
async function findHomeworkId(scope: ZarvicRouteScope): Promise<number | undefined> {
  const { studentId, activityId: activiteId } = scope
  for (let currentPage = 1; currentPage <= MAX_PAGES; currentPage++) {
    const response = await getMyHomeworkList({ studentId, activiteId, currentPage, pageSize: PAGE_SIZE })
    const rows = toList(response?.homeworkList)
    const homework = findMatchingHomework(rows, scope)
    if (homework) return parseId(homework.homeworkId)
    const total = response?.total ?? Infinity
    const isLastPage = rows.length < PAGE_SIZE || currentPage * PAGE_SIZE >= total
    if (isLastPage) break
  }
  return undefined
}

/** Whether the server has received this very text. The student may have submitted another one on another phone. */
export async function wasHomeworkReceived(scope: ZarvicRouteScope, text: string): Promise<boolean> {
  const record = await findHomeworkRecord(scope)
  if (!record) return false
  const { activityId, studentId, recordId, recordType } = record
  const { body } = await getZarvicStudentRecord(activityId, studentId, recordId, recordType)
  return isSameHomework(body, text)
}

/**
 * Call this after the server has rejected homework. If the student had already submitted some, this opens the earlier
 * homework. The page with the rejected text stays open below it.
 */
export async function openSubmittedHomework(scope: ZarvicRouteScope) {
  // If this request fails, the user still knows that the homework was rejected. A second error wouldn't help.
  const record = await findHomeworkRecord(scope).catch(() => undefined)
  if (!record) return
  toast(ALREADY_SUBMITTED_MESSAGE)
  await push(getRecordRoute(record))
}
