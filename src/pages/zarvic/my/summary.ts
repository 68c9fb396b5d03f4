import { getGradeByStudent, getZarvicLearningOverview } from '@/apis/programme'
import { loadActivityHome } from '@/features/practice/loadActivityHome'
import { isTargetContext as hasValidPeriod } from '@/features/programme/period'
import { displayClassName, displayGroupName } from '@/features/programme/display'
import {
  PERIOD_ACCESS_DENIED,
  AUTH_REQUIRED,
  getProgrammeErrorCode,
  PERIOD_ACCESS_DENIED_CODES,
  NOT_A_PROGRAMME_PERIOD,
  ZarvicError,
} from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { isPositiveInteger } from '@/features/programme/values'

/** The page shows errors in place of its content. */
const NO_TOAST = { ignoreToast: true }

/**
 * Loads what the tab "我的" ("my") shows about the student. The class programme has no endpoint for this, so most of it
 * comes from the endpoints for practical classes.
 */
export async function loadStudentSummary(activityId: number) {
  const overview = await getZarvicLearningOverview({ activityId }, NO_TOAST)
  const isRequestedPeriod = hasValidPeriod(overview) && overview.activityId === activityId
  if (!isRequestedPeriod) throw new ZarvicError(NOT_A_PROGRAMME_PERIOD)

  const activityHome = await loadActivityHome(activityId, NO_TOAST)
  const student = activityHome?.studentInfo
  // `activiteId` is the server's spelling.
  if (student?.activiteId !== activityId || !isPositiveInteger(student.studentId)) {
    throw new ZarvicError(PERIOD_ACCESS_DENIED) // The user isn't a student of this period.
  }

  const { studentId, name, userImg, team, integral: points } = student
  const hasClass = Number(student.classId) > 0
  const [studentClass, license] = await Promise.all([
    hasClass ? loadStudentClass(activityId, studentId) : null,
    loadOptionalLicense(activityId),
  ])
  if (license && license.studentId !== studentId) throw new ZarvicError(PERIOD_ACCESS_DENIED)

  const membershipParts = [
    studentClass?.activityName || overview.periodName,
    displayClassName(studentClass?.gradeName) || '暂未分班',
    displayGroupName(team),
  ]
  // Both mean that the server has no points for the student, which isn't the same as 0 points.
  const hasPoints = points !== undefined && points !== ''
  return {
    name,
    avatarUrl: userImg,
    /** The period, the class and the group. */
    membership: membershipParts.filter(Boolean).join(' · '),
    points: hasPoints ? Number(points) : undefined,
    licenseStatus: license?.status,
  }
}

/**
 * Loads the names of the class and its period. The server calls a class a grade. The response also contains a list of
 * the students, which isn't needed here, so this requests only one row of it.
 */
const loadStudentClass = (activityId: number, studentId: number) =>
  getGradeByStudent({ activiteId: activityId, studentId, currentPage: 1, pageSize: 1 }, NO_TOAST)

/**
 * Loads the license. Rejects only if the student has no access to the period. After other errors, the tab shows no
 * license. The class isn't optional in this way, because without it the tab would tell the student "暂未分班" (no class
 * yet).
 */
async function loadOptionalLicense(activityId: number) {
  try {
    return await getZarvicLicense(activityId)
  } catch (error) {
    const lacksAccess = [AUTH_REQUIRED, ...PERIOD_ACCESS_DENIED_CODES].includes(getProgrammeErrorCode(error))
    if (lacksAccess) throw error
    return undefined
  }
}

// The platform's name for this function.
export { loadStudentSummary as getZarvicMy }
