import { getMyHomeworkList } from '@/apis/practice'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'
import { isSameHomework } from '@/utils/homework'
import { getZarvicStudentRecord } from '../recordServices'
import { ALREADY_SUBMITTED_MESSAGE } from '../errors'
import { findMatchingHomework, getContentType, legacyResourceType, type ZarvicRouteScope } from '../lookup'
import { getRecordRoute } from '../routes'
import { parseId } from '../values'

/**
 * The fields by which the older endpoints identify a homework. The id of the period is missing, because some call it
 * `activityId` and others `activiteId`.
 */
export const homeworkParams = ({ resourceId, studentId, scheduleId, resourceType, contentId }: ZarvicRouteScope) => ({
  courseId: resourceId,
  studentId,
  scheduleId,
  type: legacyResourceType(resourceType),
  zarvicContentId: contentId,
})

/** Finds the record of a homework that the student has submitted. Resolves with `undefined` if there is none. */
export async function findHomeworkRecord(scope: ZarvicRouteScope) {
  const { activityId, studentId } = scope
  const recordId = await findRecordId(scope)
  return recordId ? { activityId, studentId, recordId, recordType: getContentType(scope) } : undefined
}

const PAGE_SIZE = 50
const MAX_PAGES = 20

/** Searches the list of the student's homework. Resolves with 0 if the homework isn't there. */
async function findRecordId(scope: ZarvicRouteScope): Promise<number> {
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
  return 0
}

/** Whether the server has received this text. It may have received another one before, from another phone. */
export async function wasHomeworkReceived(scope: ZarvicRouteScope, text: string): Promise<boolean> {
  const record = await findHomeworkRecord(scope)
  if (!record) return false
  const { activityId, studentId, recordId, recordType } = record
  const { body } = await getZarvicStudentRecord(activityId, studentId, recordId, recordType)
  return isSameHomework(body, text)
}

/**
 * Call this after the server has rejected a homework. If that was because there is one already, this opens the earlier
 * one. The page with the rejected text stays open below it.
 */
export async function openSubmittedHomework(scope: ZarvicRouteScope) {
  const record = await findHomeworkRecord(scope).catch(() => undefined)
  if (!record) return
  toast(ALREADY_SUBMITTED_MESSAGE)
  await push(getRecordRoute(record))
}
