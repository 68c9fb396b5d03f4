/**
 * Finds out what the student has already submitted, and opens it. The server accepts homework for a content item only
 * once.
 */

import { getMyHomeworkList } from '@/apis/programme'
import { push, topPage, type Page } from '@/navigation'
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
export const getHomeworkFields = ({
  resourceId,
  studentId,
  scheduleId,
  resourceType,
  contentId,
}: ZarvicRouteScope) => ({
  courseId: resourceId,
  studentId,
  scheduleId,
  type: legacyResourceType(resourceType),
  zarvicContentId: contentId,
})

/**
 * Finds the record of the student's homework for a content item. Returns the ids and the type that `getRecordRoute` and
 * `getZarvicStudentRecord` need, or `undefined` if there is no homework yet.
 */
export async function findHomeworkRecord(scope: ZarvicRouteScope) {
  const recordId = await findHomeworkId(scope)
  if (!recordId) return undefined
  const { activityId, studentId } = scope
  return { activityId, studentId, recordId, recordType: getContentType(scope) }
}

const PAGE_SIZE = 50

/** Ends the search if the server always sends full pages. No student has submitted that much homework. */
const MAX_PAGES = 20

/** Searches all pages of the student's homework, since the server has no endpoint for a single content item. */
async function findHomeworkId(scope: ZarvicRouteScope): Promise<number | undefined> {
  const { studentId, activityId } = scope
  for (let currentPage = 1; currentPage <= MAX_PAGES; currentPage++) {
    const response = await getMyHomeworkList({
      studentId,
      activiteId: activityId, // The server spells this field like that.
      currentPage,
      pageSize: PAGE_SIZE,
    })
    const rows = toList(response?.homeworkList)
    const homework = findMatchingHomework(rows, scope)
    if (homework) return parseId(homework.homeworkId)
    const total = response?.total ?? Infinity
    const isLastPage = rows.length < PAGE_SIZE || currentPage * PAGE_SIZE >= total
    if (isLastPage) break
  }
  return undefined
}

/** Whether the server has received exactly this text. The student may have submitted another one on another phone. */
export async function wasHomeworkReceived(scope: ZarvicRouteScope, text: string): Promise<boolean> {
  const record = await findHomeworkRecord(scope)
  if (!record) return false
  const { activityId, studentId, recordId, recordType } = record
  const { body } = await getZarvicStudentRecord(activityId, studentId, recordId, recordType)
  return isSameHomework(body, text)
}

/**
 * Call this after the server has rejected homework. If the reason may be that the student has already submitted
 * homework for this content item, this opens the earlier homework on top of `page`, which contains the rejected text.
 */
export async function openSubmittedHomework(scope: ZarvicRouteScope, page: Page) {
  // The user has already seen why the homework was rejected. If this request fails, a second message wouldn't help.
  const record = await findHomeworkRecord(scope).catch(() => undefined)
  const hasUserLeft = topPage.value !== page
  if (!record || hasUserLeft) return
  toast(ALREADY_SUBMITTED_MESSAGE)
  await push(getRecordRoute(record))
}

// The platform's name for this function.
export { getHomeworkFields as homeworkParams }
