import type { CheckReason, ReasonCourse } from '@/apis/records/selfCheck'

export interface Direction {
  name?: string
  /** In percent: this check's, then the earlier one's where there is one. None for a direction that only has courses. */
  bars: number[]
  courses: ReasonCourse[]
}

const FIRST_WITHOUT_BAR = 7

/** The server sends both checks' directions in the same order, so they pair by their place. */
export const directionsOf = (reasons: CheckReason[] = [], earlier: CheckReason[] = []): Direction[] =>
  reasons.map((reason, i) => {
    const pair = [reason, ...earlier.slice(i, i + 1)]
    return {
      name: reason.name,
      bars: (reason.parentId ?? 0) < FIRST_WITHOUT_BAR ? pair.map(({ value = 0 }) => value) : [],
      courses: pair.find(({ courseList }) => courseList?.length)?.courseList ?? [],
    }
  })
