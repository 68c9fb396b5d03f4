/**
 * The directions (调理方向) in a health self-check: areas of health in which the person should improve, such as nutrition.
 * The server calls a direction a "reason".
 */

import type { FocusArea, FocusAreaCourse } from '@/apis/records/selfCheckResults'
import { toList } from '@/utils/lists'

export interface Direction {
  name?: string
  /** How much the person should improve, in percent. Missing if the direction only has courses. */
  value?: number
  /** In a comparison, the value of the earlier check. */
  earlierValue?: number
  courses: FocusAreaCourse[]
}

/**
 * `parentId` is the number of the direction. From 7 on, directions only have courses, and their value means nothing.
 */
const FIRST_PARENT_ID_WITHOUT_VALUE = 7

/** Converts the directions of a check. In a comparison of two checks, `earlierReasons` are those of the earlier one. */
export const toDirections = (reasons?: FocusArea[], earlierReasons?: FocusArea[]): Direction[] =>
  toList(reasons).map((reason, index) => {
    // The server sends the directions of both checks in the same order.
    const earlierReason = toList(earlierReasons).at(index)
    const hasValue = (reason.parentId ?? 0) < FIRST_PARENT_ID_WITHOUT_VALUE
    return {
      name: reason.name,
      value: hasValue ? (reason.value ?? 0) : undefined,
      earlierValue: hasValue && earlierReason ? (earlierReason.value ?? 0) : undefined,
      courses: reason.courseList?.length ? reason.courseList : (earlierReason?.courseList ?? []),
    }
  })
