/** How the older endpoints for homework identify the content item to which the homework belongs. */

import type { OwnHomework } from '@/apis/records/practiceHomework'
import type { ZarvicResourceType } from '@/apis/records/programme'
import { toList } from '@/utils/lists'
import type { ZarvicRouteScope } from './lookup'
import { parseId } from './values'

/** These endpoints have numbers for the types. Meetings and reframe forms have the same number. */
const LEGACY_RESOURCE_TYPES: Partial<Record<ZarvicResourceType, number>> = {
  VIDEO: 0,
  IMG_TEXT: 2,
  COURSE: 3,
  MEETING: 5,
  REFRAME_TRAINING: 5,
}

/** Returns the number of a type, or `null` for types without one. 0 stands for videos. */
export const legacyResourceType = (type?: ZarvicResourceType) => (type && LEGACY_RESOURCE_TYPES[type]) ?? null

/** Finds the student's homework for the content item in a response. */
export function findMatchingHomework(rows: OwnHomework[] | undefined, scope: ZarvicRouteScope): OwnHomework | null {
  const legacyType = legacyResourceType(scope.resourceType)
  function isMatch({ homeworkId, courseId, scheduleId, resourceType }: OwnHomework): boolean {
    // A missing type must not be read as 0, which stands for videos.
    const hasType = resourceType !== undefined && resourceType !== null
    const hasSameType = hasType && Number(resourceType) === legacyType
    const isSameResource = hasSameType && Number(courseId) === scope.resourceId
    return isSameResource && Number(scheduleId) === scope.scheduleId && parseId(homeworkId) > 0
  }
  return toList(rows).find(isMatch) ?? null
}
