import { getHomeworkDraft, getMyHomeworkList } from '@/apis/practice'
import { localDraft } from '@/features/programme/localDraft'
import { findMatchingHomework, legacyResourceType, type ZarvicRouteScope } from '@/features/programme/lookup'
import { idOf } from '@/features/programme/values'
import { listOf } from '@/utils/lists'

export const SHORTEST = 100
export const LONGEST = 5000

/** How the older endpoints know a homework; they spell the period in two ways, so it isn't among these. */
export const homeworkParams = ({ resourceId, studentId, scheduleId, resourceType, contentId }: ZarvicRouteScope) => ({
  courseId: resourceId,
  studentId,
  scheduleId,
  type: legacyResourceType(resourceType),
  zarvicContentId: contentId,
})

export interface Draft {
  text: string
  /** What the last submission was refused for. */
  words: string[]
}

export async function serverDraft(scope: ZarvicRouteScope): Promise<Draft> {
  const answer = await getHomeworkDraft({ ...homeworkParams(scope), activiteId: scope.activityId })
  return {
    text: String(answer?.homeworkDraft ?? '').slice(0, LONGEST),
    words: listOf(answer?.sensitiveWord).filter((word) => word && typeof word === 'string'),
  }
}

export const unsentHomework = ({ activityId, studentId, contentId }: ZarvicRouteScope) =>
  localDraft<string>('homework', activityId, studentId, contentId)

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
