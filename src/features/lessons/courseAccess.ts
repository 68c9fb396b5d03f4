import type { BuyStatus, CourseRecord } from '@/apis/records/lessons'

/** The `writerId` of the platform's own courses. All others are the ids of teachers. */
export const PLATFORM_WRITER_ID = 1

/** The ways to have bought a course that give a right. */
interface AccessRules {
  canGive: BuyStatus[]
  hasCourse: BuyStatus[]
  hasAll: BuyStatus[]
}

const PLATFORM_RULES: AccessRules = {
  canGive: ['VIP', 'UNION'],
  hasCourse: ['VIP', 'UNION', 'SINGLE', 'COLUMN'],
  hasAll: ['VIP', 'UNION'],
}
const TEACHER_RULES: AccessRules = {
  canGive: ['VIP', 'COLUMN'],
  hasCourse: ['UNION_MEMBER', 'SINGLE', 'COLUMN'],
  hasAll: ['UNION_MEMBER', 'COLUMN'],
}

/**
 * What the user may do with a course. The membership includes the platform's own courses, but not those of teachers.
 */
export function getCourseAccess({ userBuyStatus, writerId }: CourseRecord) {
  const isPlatformCourse = Number(writerId) === PLATFORM_WRITER_ID
  const rules = isPlatformCourse ? PLATFORM_RULES : TEACHER_RULES
  const isAllowed = (statuses: BuyStatus[]) => userBuyStatus !== undefined && statuses.includes(userBuyStatus)
  return {
    isPlatformCourse,
    /** The user may give the course to friends. */
    canGive: isAllowed(rules.canGive),
    hasCourse: isAllowed(rules.hasCourse),
    /** There is nothing left to buy: the user has the membership or, for a teacher's course, the whole column. */
    hasAll: isAllowed(rules.hasAll),
  }
}
