/**
 * Finds the content item (a lesson, meeting or exercise of a learning day) for the query of a page. Since a link can
 * contain any ids, the pages of lessons, meetings and homework only show items that are in the student's learning
 * overview and already open.
 */

import type {
  ZarvicContentType,
  ZarvicRecordType,
  ZarvicResourceType,
  ZarvicContent,
  ZarvicLearningOverview,
} from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import { getProgrammeTime } from './clock'
import { hasHomework, HOMEWORK_RESOURCE_TYPES, isZarvicContentOpen } from './contents'
import { isProgrammePeriod } from './period'
import { parseId, parseIds, toTrimmedText } from './values'

/** The query of a page that shows a content item. Most code calls it the `scope` of the page. */
export interface ZarvicRouteScope {
  /** The id of the period, which is one run of the class programme. */
  activityId: number
  studentId: number
  contentId: number
  resourceId: number
  /** 0 if the query has none. */
  scheduleId: number
  resourceType: ZarvicResourceType
}
type Query = Record<string, unknown>

/** The server calls a lesson a course. `COURSE` is also one of the four types of lessons. */
const LESSON_RESOURCE_TYPES: ZarvicResourceType[] = ['COURSE', 'VIDEO', 'AUDIO', 'IMG_TEXT']

export const parseZarvicCourseRoute = (query: Query) => parseScope(query, LESSON_RESOURCE_TYPES)

export function parseZarvicMeetingRoute(query: Query) {
  // Links to meetings don't contain the type.
  return parseScope({ ...query, resourceType: 'MEETING' }, ['MEETING'])
}

export function parseZarvicHomeworkRoute(query: Query) {
  const scope = parseScope(query, Object.values(HOMEWORK_RESOURCE_TYPES).flat())
  return scope?.scheduleId ? scope : null
}

/** Returns `null` if an id is missing, or if the page doesn't show resources of this type. */
function parseScope(query: Query, allowedTypes: ZarvicResourceType[]): ZarvicRouteScope | null {
  const ids = parseIds(query, 'activityId', 'studentId', 'contentId', 'resourceId')
  const resourceType = allowedTypes.find((type) => type === toTrimmedText(query.resourceType))
  if (!ids || !resourceType) return null
  return { ...ids, scheduleId: parseId(query.scheduleId), resourceType }
}

/** Returns the type of the content item. The record of the student's homework for the item has the same type. */
export function getContentType({ resourceType }: ZarvicRouteScope): ZarvicContentType & ZarvicRecordType {
  if (resourceType === 'REFRAME_TRAINING') return resourceType
  return resourceType === 'MEETING' ? 'LIVE_REMINDER' : 'COURSE'
}

/** Returns `null` if the overview doesn't contain the content item, or if the item isn't open at the time `now`. */
export type FindContent = (
  overview: ZarvicLearningOverview | null,
  scope: ZarvicRouteScope,
  now?: number,
) => ZarvicContent | null

export const findZarvicCourseContent: FindContent = (overview, scope, now) => {
  const content = findOpenContent(overview, scope, now)
  return content && hasSameSchedule(content, scope) ? content : null
}

export const findZarvicHomeworkContent: FindContent = (overview, scope, now) => {
  const content = findOpenContent(overview, scope, now)
  return content && hasSameSchedule(content, scope) && hasHomework(content) ? content : null
}

export const findZarvicMeetingContent: FindContent = (overview, scope, now) => {
  const content = findOpenContent(overview, scope, now)
  // Links to meetings may lack the schedule. Then any schedule is right.
  const isSameMeeting = content !== null && (!scope.scheduleId || hasSameSchedule(content, scope))
  return isSameMeeting ? content : null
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
