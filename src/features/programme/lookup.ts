import type { OwnHomework } from '@/apis/records/practice'
import type {
  ContentType,
  RecordType,
  ResourceType,
  ZarvicContent,
  ZarvicLearningOverview,
} from '@/apis/records/programme'
import { listOf } from '@/utils/lists'
import { programmeTime } from './clock'
import { hasHomework, isProgrammePeriod, isZarvicContentOpen } from './contents'
import { HOMEWORK_TYPES, LESSON_TYPES } from './routes'
import { idOf, idsOf, textOf } from './values'

/** A page trusts its query only once it has found that very content, open, in the student's own overview. */

export interface ZarvicRouteScope {
  activityId: number
  studentId: number
  contentId: number
  resourceId: number
  /** 0 when the query names none. */
  scheduleId: number
  resourceType: ResourceType
}
type Query = Record<string, unknown>
type Overview = ZarvicLearningOverview | null

function parse(query: Query, types: ResourceType[]): ZarvicRouteScope | null {
  const ids = idsOf(query, 'activityId', 'studentId', 'contentId', 'resourceId')
  const resourceType = types.find((type) => type === textOf(query.resourceType))
  return ids && resourceType ? { ...ids, scheduleId: idOf(query.scheduleId), resourceType } : null
}

export const parseZarvicCourseRoute = (query: Query) => parse(query, LESSON_TYPES)
export const parseZarvicMeetingRoute = (query: Query) => parse({ ...query, resourceType: 'MEETING' }, ['MEETING'])
export function parseZarvicHomeworkRoute(query: Query) {
  const scope = parse(query, Object.values(HOMEWORK_TYPES).flat())
  return scope?.scheduleId ? scope : null
}

/** Also the type of its homework's record. */
export function contentTypeOf({ resourceType }: ZarvicRouteScope): ContentType & RecordType {
  if (resourceType === 'REFRAME_TRAINING') return resourceType
  return resourceType === 'MEETING' ? 'LIVE_REMINDER' : 'COURSE'
}

const finder =
  (fits: (content: ZarvicContent, scope: ZarvicRouteScope) => boolean) =>
  (overview: Overview, scope: ZarvicRouteScope, now = programmeTime()): ZarvicContent | null => {
    if (!isProgrammePeriod(overview)) return null
    if (Number(overview.activityId) !== scope.activityId || Number(overview.studentId) !== scope.studentId) return null
    const content = listOf(overview.learningDays)
      .flatMap((day) => listOf(day.contents))
      .find(({ id }) => Number(id) === scope.contentId)
    if (content?.type !== contentTypeOf(scope) || content.resourceType !== scope.resourceType) return null
    const same = Number(content.resourceId) === scope.resourceId && fits(content, scope)
    return same && isZarvicContentOpen(content, now) ? content : null
  }

const sameSchedule = (content: ZarvicContent, scope: ZarvicRouteScope) =>
  idOf(content.legacyScheduleId) === scope.scheduleId

export const findZarvicCourseContent = finder(sameSchedule)
export const findZarvicHomeworkContent = finder(
  (content, scope) => sameSchedule(content, scope) && hasHomework(content),
)
export const findZarvicMeetingContent = finder((content, scope) => !scope.scheduleId || sameSchedule(content, scope))

const OLDER_NUMBERS: Partial<Record<ResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}

/** What the older practice endpoints call a resource. A film's number is 0. */
export const legacyResourceType = (type?: ResourceType) => (type && OLDER_NUMBERS[type]) ?? null

export function findMatchingHomework(rows: OwnHomework[] | undefined, scope: ZarvicRouteScope): OwnHomework | null {
  const fits = (row: OwnHomework) =>
    Number(row.courseId) === scope.resourceId &&
    Number(row.scheduleId) === scope.scheduleId &&
    Number(row.resourceType ?? NaN) === legacyResourceType(scope.resourceType) &&
    idOf(row.homeworkId)
  return listOf(rows).find(fits) ?? null
}
