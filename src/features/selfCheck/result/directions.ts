import type { CheckReason, ReasonCourse } from '@/apis/records/selfCheck'

/** Something to improve, such as nutrition, with courses about it. */
export interface Direction {
  name?: string
  /**
   * In percent: that of this check and, in a comparison, that of the earlier one. Empty if the direction only has courses.
   */
  bars: number[]
  courses: ReasonCourse[]
}

/** Directions with this `parentId` or a higher one only have courses. */
const FIRST_PARENT_WITHOUT_BAR = 7

/** The server sends the directions of both checks in the same order, so each is combined with the one at the same index. */
export const toDirections = (reasons: CheckReason[] = [], earlierReasons: CheckReason[] = []): Direction[] =>
  reasons.map((reason, index) => {
    const pair = [reason, ...earlierReasons.slice(index, index + 1)]
    const hasBars = (reason.parentId ?? 0) < FIRST_PARENT_WITHOUT_BAR
    return {
      name: reason.name,
      bars: hasBars ? pair.map(({ value = 0 }) => value) : [],
      courses: pair.find(({ courseList }) => courseList?.length)?.courseList ?? [],
    }
  })
