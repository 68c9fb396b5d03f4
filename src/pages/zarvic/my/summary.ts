import { getGradeByStudent, getZarvicLearningOverview } from '@/apis/programme'
import { loadActivityHome } from '@/features/practice/loadActivityHome'
import { isTargetContext } from '@/features/programme/period'
import { displayClassName, displayGroupName } from '@/features/programme/display'
import {
  ACCESS_DENIED,
  AUTH_REQUIRED,
  getProgrammeErrorCode,
  PERIOD_ACCESS_DENIED_CODES,
  NOT_A_PROGRAMME_PERIOD,
  ZarvicError,
} from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { isPositiveInteger } from '@/features/programme/values'

/** The page shows errors in place of its content, so they need no toast. */
const SILENT = { ignoreToast: true }

/**
 * Loads what the tab "我的" shows. The programme has no endpoint for this, so most of it comes from those of practical
 * classes.
 */
export async function getZarvicMy(activityId: number) {
  const overview = await getZarvicLearningOverview({ activityId }, SILENT)
  if (!isTargetContext(overview) || overview.activityId !== activityId) throw new ZarvicError(NOT_A_PROGRAMME_PERIOD)
  const activityHome = await loadActivityHome(activityId, SILENT)
  const student = activityHome?.studentInfo
  if (student?.activiteId !== activityId || !isPositiveInteger(student.studentId)) throw new ZarvicError(ACCESS_DENIED)

  const { studentId, name, userImg, team, integral: points } = student
  const hasClass = Number(student.classId) > 0
  const [studentClass, license] = await Promise.all([
    hasClass ? loadStudentClass(activityId, studentId) : null,
    loadLicenseIfPossible(activityId),
  ])
  if (license && license.studentId !== studentId) throw new ZarvicError(ACCESS_DENIED)

  const periodAndClass = [
    studentClass?.activityName || overview.periodName,
    displayClassName(studentClass?.gradeName) || '暂未分班',
    displayGroupName(team),
  ]
  const hasPoints = String(points ?? '') !== ''
  return {
    name,
    avatarUrl: userImg,
    periodAndClass: periodAndClass.filter(Boolean).join(' · '),
    points: hasPoints ? Number(points) : undefined,
    licenseStatus: license?.status,
  }
}

/**
 * The server calls a class a grade. The response also contains a list of the students. The tab doesn't show them, so it
 * requests only one row.
 */
const loadStudentClass = (activityId: number, studentId: number) =>
  getGradeByStudent({ activiteId: activityId, studentId, currentPage: 1, pageSize: 1 }, SILENT)

/** The tab can be shown without the license. So this rejects only if the student has no access to the period. */
async function loadLicenseIfPossible(activityId: number) {
  try {
    return await getZarvicLicense(activityId)
  } catch (error) {
    const lacksAccess = [AUTH_REQUIRED, ...PERIOD_ACCESS_DENIED_CODES].includes(getProgrammeErrorCode(error))
    if (lacksAccess) throw error
    return undefined
  }
}
