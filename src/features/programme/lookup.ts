import type { OwnHomework } from '@/apis/records/practice'
import type {
  ContentType,
  RecordType,
  ResourceType,
  ZarvicContent,
  ZarvicLearningOverview,
} from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { getProgrammeTime } from './clock'
import { hasHomework, isProgrammePeriod, isZarvicContentOpen } from './contents'
import { HOMEWORK_TYPES, LESSON_TYPES } from './routes'
import { parseId, parseIds, toTrimmedText } from './values'

/**
 * Anybody can type the address of a page. So the pages of lessons, meetings and homework look for the content of their
 * query in the student's learning overview, and show it only if it is there and open.
 */

export interface ZarvicRouteScope {
  activityId: number
  studentId: number
  contentId: number
  resourceId: number
  /** 0 if the query has none. */
  scheduleId: number
  resourceType: ResourceType
}
type Query = Record<string, unknown>

export const parseZarvicCourseRoute = (query: Query) => parseScope(query, LESSON_TYPES)
export const parseZarvicMeetingRoute = (query: Query) => parseScope({ ...query, resourceType: 'MEETING' }, ['MEETING'])
export function parseZarvicHomeworkRoute(query: Query) {
  const scope = parseScope(query, Object.values(HOMEWORK_TYPES).flat())
  return scope?.scheduleId ? scope : null
}

function parseScope(query: Query, allowedTypes: ResourceType[]): ZarvicRouteScope | null {
  const ids = parseIds(query, 'activityId', 'studentId', 'contentId', 'resourceId')
  const resourceType = allowedTypes.find((type) => type === toTrimmedText(query.resourceType))
  if (!ids || !resourceType) return null
  return { ...ids, scheduleId: parseId(query.scheduleId), resourceType }
}

/** The type of the content, which is also the type of its homework's record. */
export function getContentType({ resourceType }: ZarvicRouteScope): ContentType & RecordType {
  if (resourceType === 'REFRAME_TRAINING') return resourceType
  return resourceType === 'MEETING' ? 'LIVE_REMINDER' : 'COURSE'
}

export const findZarvicCourseContent = createFinder(hasSameSchedule)
export const findZarvicHomeworkContent = createFinder(
  (content, scope) => hasSameSchedule(content, scope) && hasHomework(content),
)
export const findZarvicMeetingContent = createFinder(
  (content, scope) => !scope.scheduleId || hasSameSchedule(content, scope),
)

/** Returns a function that finds the content of a query, if it is open and `isMatch` accepts it. */
function createFinder(isMatch: (content: ZarvicContent, scope: ZarvicRouteScope) => boolean) {
  return (
    overview: ZarvicLearningOverview | null,
    scope: ZarvicRouteScope,
    now = getProgrammeTime(),
  ): ZarvicContent | null => {
    if (!isProgrammePeriod(overview)) return null
    if (Number(overview.activityId) !== scope.activityId || Number(overview.studentId) !== scope.studentId) return null
    const content = toList(overview.learningDays)
      .flatMap((day) => toList(day.contents))
      .find(({ id }) => Number(id) === scope.contentId)
    if (content?.type !== getContentType(scope) || content.resourceType !== scope.resourceType) return null
    if (Number(content.resourceId) !== scope.resourceId || !isMatch(content, scope)) return null
    return isZarvicContentOpen(content, now) ? content : null
  }
}

function hasSameSchedule(content: ZarvicContent, scope: ZarvicRouteScope) {
  return parseId(content.legacyScheduleId) === scope.scheduleId
}

const LEGACY_TYPES: Partial<Record<ResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}

/** The number of a resource type in the older practice endpoints. `null` if there is none; 0 stands for videos. */
export const legacyResourceType = (type?: ResourceType) => (type && LEGACY_TYPES[type]) ?? null

export function findMatchingHomework(rows: OwnHomework[] | undefined, scope: ZarvicRouteScope): OwnHomework | null {
  const isMatch = (row: OwnHomework) =>
    Number(row.courseId) === scope.resourceId &&
    Number(row.scheduleId) === scope.scheduleId &&
    Number(row.resourceType ?? NaN) === legacyResourceType(scope.resourceType) &&
    parseId(row.homeworkId)
  return toList(rows).find(isMatch) ?? null
}
