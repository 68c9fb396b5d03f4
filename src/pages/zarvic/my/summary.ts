import { getGradeByStudent, getPracticeMainList, getZarvicLearningOverview } from '@/apis/practice'
import { isTargetContext } from '@/features/programme/contents'
import { displayClassName, displayGroupName } from '@/features/programme/display'
import {
  ACCESS_DENIED,
  AUTH_REQUIRED,
  errorCode,
  NOT_IN_PERIOD,
  SCOPE_REQUIRED,
  ZarvicError,
} from '@/features/programme/errors'
import { getZarvicLicense } from '@/features/programme/license'
import { isId } from '@/features/programme/values'

const QUIET = { ignoreToast: true }

/** The tab stands without the licence, unless the student is refused. */
const licenceIfKnown = (activityId: number) =>
  getZarvicLicense(activityId).catch((error) => {
    if ([AUTH_REQUIRED, ...NOT_IN_PERIOD].includes(errorCode(error))) throw error
    return undefined
  })

export async function getZarvicMy(activityId: number) {
  const overview = await getZarvicLearningOverview({ activityId }, QUIET)
  if (!isTargetContext(overview) || overview.activityId !== activityId) throw new ZarvicError(SCOPE_REQUIRED)
  const student = (await getPracticeMainList({ activiteId: activityId, type: 0, version: 2 }, QUIET))?.studentInfo
  if (student?.activiteId !== activityId || !isId(student.studentId)) throw new ZarvicError(ACCESS_DENIED)

  const { studentId, classId, name, userImg, team, integral } = student
  const [grade, license] = await Promise.all([
    Number(classId) > 0
      ? getGradeByStudent({ activiteId: activityId, studentId, currentPage: 1, pageSize: 1 }, QUIET)
      : null,
    licenceIfKnown(activityId),
  ])
  if (license && license.studentId !== studentId) throw new ZarvicError(ACCESS_DENIED)
  const standing = [
    grade?.activityName || overview.periodName,
    displayClassName(grade?.gradeName) || '暂未分班',
    displayGroupName(team),
  ]
  return {
    name,
    avatarUrl: userImg,
    standing: standing.filter(Boolean).join(' · '),
    points: String(integral ?? '') === '' ? undefined : Number(integral),
    licenseStatus: license?.status,
  }
}
