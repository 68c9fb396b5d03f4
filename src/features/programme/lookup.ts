import type { OwnHomework } from '@/apis/records/practice'
import type {
  ZarvicContentType,
  ZarvicRecordType,
  ZarvicResourceType,
  ZarvicContent,
  ZarvicLearningOverview,
} from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { getProgrammeTime } from './clock'
import { HOMEWORK_TYPES, LESSON_TYPES } from './contentRoutes'
import { hasHomework, isProgrammePeriod, isZarvicContentOpen } from './contents'
import { parseId, parseIds, toTrimmedText } from './values'

/**
 * Finds the content item (a lesson, meeting or exercise of a learning day) for the query of a page. Since a link can
 * contain any ids, the pages of lessons, meetings and homework only show items that are in the student's learning
 * overview and already open.
 */

/** The query of a page that shows a content item. */
export interface ZarvicRouteScope {
  activityId: number
  studentId: number
  contentId: number
  resourceId: number
  /** 0 if the query has none. */
  scheduleId: number
  resourceType: ZarvicResourceType
}
type Query = Record<string, unknown>

export const parseZarvicCourseRoute = (query: Query) => parseScope(query, LESSON_TYPES)
export const parseZarvicMeetingRoute = (query: Query) => parseScope({ ...query, resourceType: 'MEETING' }, ['MEETING'])
export function parseZarvicHomeworkRoute(query: Query) {
  const scope = parseScope(query, Object.values(HOMEWORK_TYPES).flat())
  return scope?.scheduleId ? scope : null
}

function parseScope(query: Query, allowedTypes: ZarvicResourceType[]): ZarvicRouteScope | null {
  const ids = parseIds(query, 'activityId', 'studentId', 'contentId', 'resourceId')
  const resourceType = allowedTypes.find((type) => type === toTrimmedText(query.resourceType))
  if (!ids || !resourceType) return null
  return { ...ids, scheduleId: parseId(query.scheduleId), resourceType }
}

/** Returns the type of the content item. Homework for the item has a record of the same type. */
export function getContentType({ resourceType }: ZarvicRouteScope): ZarvicContentType & ZarvicRecordType {
  if (resourceType === 'REFRAME_TRAINING') return resourceType
  return resourceType === 'MEETING' ? 'LIVE_REMINDER' : 'COURSE'
}

type FindContent = (
  overview: ZarvicLearningOverview | null,
  scope: ZarvicRouteScope,
  now?: number,
) => ZarvicContent | null

export const findZarvicCourseContent: FindContent = (overview, scope, now) => {
  const content = findOpenContent(overview, scope, now)
  return content && hasSameSchedule(content, scope) ? content : null
}

export const findZarvicHomeworkContent: FindContent = (overview, scope, now) => {
  const content = findZarvicCourseContent(overview, scope, now)
  return content && hasHomework(content) ? content : null
}

/** The query of a meeting may lack the schedule. */
export const findZarvicMeetingContent: FindContent = (overview, scope, now) => {
  const content = findOpenContent(overview, scope, now)
  return content && (!scope.scheduleId || hasSameSchedule(content, scope)) ? content : null
}

/** Finds the content item, and compares it with everything in the query except for the schedule. */
function findOpenContent(
  overview: ZarvicLearningOverview | null,
  scope: ZarvicRouteScope,
  now = getProgrammeTime(),
): ZarvicContent | null {
  if (!isProgrammePeriod(overview)) return null
  const isOwnPeriod = Number(overview.activityId) === scope.activityId && Number(overview.studentId) === scope.studentId
  if (!isOwnPeriod) return null

  const contents = toList(overview.learningDays).flatMap((day) => toList(day.contents))
  const content = contents.find(({ id }) => Number(id) === scope.contentId)
  if (!content) return null
  const isSameResource =
    content.type === getContentType(scope) &&
    content.resourceType === scope.resourceType &&
    Number(content.resourceId) === scope.resourceId
  return isSameResource && isZarvicContentOpen(content, now) ? content : null
}

const hasSameSchedule = (content: ZarvicContent, scope: ZarvicRouteScope) =>
  parseId(content.legacyScheduleId) === scope.scheduleId

/** The numbers of resource types in the older endpoints. Meetings and reframe forms have the same number. */
const LEGACY_RESOURCE_TYPES: Partial<Record<ZarvicResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}

/** Returns `null` for types without a number. 0 stands for videos. */
export const legacyResourceType = (type?: ZarvicResourceType) => (type && LEGACY_RESOURCE_TYPES[type]) ?? null

/** Finds the student's homework for the content item in a response of an older endpoint. */
export function findMatchingHomework(rows: OwnHomework[] | undefined, scope: ZarvicRouteScope): OwnHomework | null {
  const isMatch = ({ homeworkId, courseId, scheduleId, resourceType }: OwnHomework) => {
    const isSameResource =
      Number(courseId) === scope.resourceId &&
      // A missing number must not be read as 0, which stands for videos.
      Number(resourceType ?? NaN) === legacyResourceType(scope.resourceType)
    return isSameResource && Number(scheduleId) === scope.scheduleId && parseId(homeworkId) > 0
  }
  return toList(rows).find(isMatch) ?? null
}
