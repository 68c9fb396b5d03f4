import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'

/**
 * The `writerId` of the platform's own courses. For all others, it is the id of the teacher who has published the
 * course. Links call the same id `teacher`.
 */
export const PLATFORM_WRITER_ID = 1

/** For each right, the purchase statuses with which the user has this right. */
interface AccessRules {
  /** Users who have bought only this course can't give it, although the server would accept that. */
  canGive: BuyStatus[]
  hasCourse: BuyStatus[]
  hasColumn: BuyStatus[]
  hasNothingLeftToBuy: BuyStatus[]
}

/** `VIP`, the membership, includes all courses of the platform. So does `UNION`. */
const PLATFORM_RULES: AccessRules = {
  canGive: ['VIP', 'UNION'],
  hasCourse: ['VIP', 'UNION', 'SINGLE', 'COLUMN'],
  hasColumn: ['VIP', 'UNION', 'COLUMN'],
  hasNothingLeftToBuy: ['VIP', 'UNION'],
}

/**
 * `UNION_MEMBER` includes the courses of teachers. The membership doesn't, but members can still give them to friends.
 */
const TEACHER_RULES: AccessRules = {
  canGive: ['VIP', 'COLUMN'],
  hasCourse: ['UNION_MEMBER', 'SINGLE', 'COLUMN'],
  hasColumn: ['UNION_MEMBER', 'COLUMN'],
  hasNothingLeftToBuy: ['UNION_MEMBER', 'COLUMN'],
}

/** Returns what the user may do with a course. */
export function getCourseAccess({ userBuyStatus, writerId }: CourseRecord) {
  const isPlatformCourse = Number(writerId) === PLATFORM_WRITER_ID
  const rules = isPlatformCourse ? PLATFORM_RULES : TEACHER_RULES
  const hasStatusIn = (statuses: BuyStatus[]) => userBuyStatus !== undefined && statuses.includes(userBuyStatus)
  return {
    isPlatformCourse,
    /** Whether the user may give the course to friends. */
    canGive: hasStatusIn(rules.canGive),
    hasCourse: hasStatusIn(rules.hasCourse),
    /** Whether the user has the whole column to which the course belongs. */
    hasColumn: hasStatusIn(rules.hasColumn),
    /** Whether the user has the membership or, for a teacher's course, the whole column. */
    hasNothingLeftToBuy: hasStatusIn(rules.hasNothingLeftToBuy),
  }
}
