import type { CheckReason, ReasonCourse } from '@/apis/records/selfCheck'

/** What a person should improve according to a health self-check, such as nutrition, and courses about it. */
export interface Direction {
  name?: string
  /** How much the person should improve, in percent. Missing if the direction only has courses. */
  value?: number
  /** In a comparison, the value of the earlier check. */
  earlierValue?: number
  courses: ReasonCourse[]
}

/** Directions with this `parentId` or a higher one only have courses. */
const FIRST_PARENT_ID_WITHOUT_VALUE = 7

/** Without `earlierReasons`, the directions belong to a single check. */
export const toDirections = (reasons: CheckReason[] = [], earlierReasons: CheckReason[] = []): Direction[] =>
  reasons.map((reason, index) => {
    // The server sends the directions of both checks in the same order.
    const earlierReason = earlierReasons.at(index)
    const hasValue = (reason.parentId ?? 0) < FIRST_PARENT_ID_WITHOUT_VALUE
    return {
      name: reason.name,
      value: hasValue ? (reason.value ?? 0) : undefined,
      earlierValue: hasValue && earlierReason ? (earlierReason.value ?? 0) : undefined,
      courses: reason.courseList?.length ? reason.courseList : (earlierReason?.courseList ?? []),
    }
  })
