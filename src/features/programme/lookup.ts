/**
 * Finds the content item (a lesson, meeting or exercise of a learning day) for the query of a page. Since a link can
 * contain any ids, the pages of lessons, meetings and homework only show items that are in the student's learning
 * overview and already open.
 */

import type {
  ZarvicContentType,
  ZarvicResourceType,
  ZarvicContent,
  ZarvicLearningOverview,
} from '@/apis/records/programme'
import type { ZarvicRecordType } from '@/apis/records/programmeRecords'
import { toList } from '@/utils/lists'
import { getProgrammeTime } from './clock'
import { hasHomework, HOMEWORK_RESOURCE_TYPES, isContentOpen } from './contents'
import { isProgrammePeriod } from './period'
import { parseId, parseIds, toTrimmedText } from './values'

/**
 * The ids by which the query of a page refers to a content item. Other files call a value of this type `scope`.
 */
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

/**
 * The types of resources that a lesson can have. The server calls lessons courses, and also has a resource `COURSE`.
 */
const LESSON_RESOURCE_TYPES: ZarvicResourceType[] = ['COURSE', 'VIDEO', 'AUDIO', 'IMG_TEXT']

export const parseLessonQuery = (query: Query) => parseScope(query, LESSON_RESOURCE_TYPES)

export function parseMeetingQuery(query: Query) {
  // Links to meetings don't contain the type.
  return parseScope({ ...query, resourceType: 'MEETING' }, ['MEETING'])
}

export function parseHomeworkQuery(query: Query) {
  const allowedTypes = Object.values(HOMEWORK_RESOURCE_TYPES).flat()
  const scope = parseScope(query, allowedTypes)
  // The server's endpoints for homework need the schedule.
  return scope?.scheduleId ? scope : null
}

/**
 * Reads the scope from a query. Returns `null` if an id is invalid, or if the page doesn't show resources of this type.
 */
function parseScope(query: Query, allowedTypes: ZarvicResourceType[]): ZarvicRouteScope | null {
  const ids = parseIds(query, 'activityId', 'studentId', 'contentId', 'resourceId')
  const resourceType = allowedTypes.find((type) => type === toTrimmedText(query.resourceType))
  if (!ids || !resourceType) return null
  return { ...ids, scheduleId: parseId(query.scheduleId), resourceType }
}

/**
 * Returns the type of the content item. The record of the student's homework for the item has the same type.
 *
 * The functions above never return the type `REFRAME_TRAINING`. `useLegacyReframe` creates such a scope by itself.
 */
export function getContentType({ resourceType }: ZarvicRouteScope): ZarvicContentType & ZarvicRecordType {
  if (resourceType === 'REFRAME_TRAINING') return 'REFRAME_TRAINING'
  return resourceType === 'MEETING' ? 'LIVE_REMINDER' : 'COURSE'
}

/**
 * Finds a page's content item. Returns `null` if the overview doesn't contain it, or if it isn't open at the time
 * `now`.
 */
export type FindContent = (
  overview: ZarvicLearningOverview | null,
  scope: ZarvicRouteScope,
  now?: number,
) => ZarvicContent | null

export const findLessonContent: FindContent = (overview, scope, now) =>
  findOpenContent(overview, scope, now, hasSameSchedule)

export const findZarvicHomeworkContent: FindContent = (overview, scope, now) =>
  findOpenContent(overview, scope, now, (content) => hasSameSchedule(content, scope) && hasHomework(content))

export const findZarvicMeetingContent: FindContent = (overview, scope, now) =>
  // Links to meetings may lack the schedule. Then any schedule is right.
  findOpenContent(overview, scope, now, (content) => !scope.scheduleId || hasSameSchedule(content, scope))

const hasSameSchedule = (content: ZarvicContent, scope: ZarvicRouteScope) =>
  parseId(content.legacyScheduleId) === scope.scheduleId

/**
 * Finds an open content item by everything in the query but the schedule. `isMatch` checks what depends on the page.
 */
function findOpenContent(
  overview: ZarvicLearningOverview | null,
  scope: ZarvicRouteScope,
  now = getProgrammeTime(),
  isMatch: (content: ZarvicContent, scope: ZarvicRouteScope) => boolean,
): ZarvicContent | null {
  if (!isProgrammePeriod(overview)) return null
  const isSameStudent =
    parseId(overview.activityId) === scope.activityId && parseId(overview.studentId) === scope.studentId
  if (!isSameStudent) return null

  const contents = toList(overview.learningDays).flatMap((day) => toList(day.contents))
  const content = contents.find(({ id }) => parseId(id) === scope.contentId)
  if (!content) return null
  const isSameResource =
    content.type === getContentType(scope) &&
    content.resourceType === scope.resourceType &&
    parseId(content.resourceId) === scope.resourceId
  return isSameResource && isMatch(content, scope) && isContentOpen(content, now) ? content : null
}

// The platform's names for these functions.
export {
  parseLessonQuery as parseZarvicCourseRoute,
  parseMeetingQuery as parseZarvicMeetingRoute,
  parseHomeworkQuery as parseZarvicHomeworkRoute,
  findLessonContent as findZarvicCourseContent,
}
