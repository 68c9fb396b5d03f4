import { getGradeByStudent, getPracticeMainList, getZarvicLearningOverview } from '@/apis/practice'
import { isTargetContext } from '@/features/programme/contents'
import { displayClassName, displayGroupName } from '@/features/programme/display'
import {
  ACCESS_DENIED,
  AUTH_REQUIRED,
  getErrorCode,
  PERIOD_ACCESS_CODES,
  SCOPE_REQUIRED,
  ZarvicError,
} from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { isNumericId } from '@/features/programme/values'

const SILENT = { ignoreToast: true }

/** Collects what the tab "我的" shows. The older endpoints of the practical class have most of it. */
export async function getZarvicMy(activityId: number) {
  const overview = await getZarvicLearningOverview({ activityId }, SILENT)
  if (!isTargetContext(overview) || overview.activityId !== activityId) throw new ZarvicError(SCOPE_REQUIRED)
  const practice = await getPracticeMainList({ activiteId: activityId, type: 0, version: 2 }, SILENT)
  const student = practice?.studentInfo
  if (student?.activiteId !== activityId || !isNumericId(student.studentId)) throw new ZarvicError(ACCESS_DENIED)

  const { studentId, name, userImg, team, integral } = student
  const hasClass = Number(student.classId) > 0
  const [studentClass, license] = await Promise.all([
    hasClass ? getGradeByStudent({ activiteId: activityId, studentId, currentPage: 1, pageSize: 1 }, SILENT) : null,
    loadLicenseIfPossible(activityId),
  ])
  if (license && license.studentId !== studentId) throw new ZarvicError(ACCESS_DENIED)

  const periodAndClass = [
    studentClass?.activityName || overview.periodName,
    displayClassName(studentClass?.gradeName) || '暂未分班',
    displayGroupName(team),
  ]
  const hasPoints = String(integral ?? '') !== ''
  return {
    name,
    avatarUrl: userImg,
    periodAndClass: periodAndClass.filter(Boolean).join(' · '),
    points: hasPoints ? Number(integral) : undefined,
    licenseStatus: license?.status,
  }
}

/** Without a licence the tab can still be shown, so this rejects only if the student has no access to the period. */
async function loadLicenseIfPossible(activityId: number) {
  try {
    return await getZarvicLicense(activityId)
  } catch (error) {
    if ([AUTH_REQUIRED, ...PERIOD_ACCESS_CODES].includes(getErrorCode(error))) throw error
    return undefined
  }
}
