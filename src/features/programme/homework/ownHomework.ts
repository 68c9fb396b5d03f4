import { getMyHomeworkList } from '@/apis/practice'
import { listOf } from '@/utils/lists'
import { findMatchingHomework, legacyResourceType, type ZarvicRouteScope } from '../lookup'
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

/** The record of a homework that is handed in; 0 when the student's own list doesn't hold it. */
export async function findRecordId(scope: ZarvicRouteScope): Promise<number> {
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
export const isHandedInByNow = async (scope: ZarvicRouteScope) => (await findRecordId(scope)) > 0
