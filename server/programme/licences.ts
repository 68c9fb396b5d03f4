import type { LicenseStatus } from '@/apis/records/achievements'
import { studyRecords } from '../database/programme/books'
import { getAttempts, hasPassed } from './exam'
import { getPoints } from '../database/programme/ledger'
import { periods, type Period } from '../database/programme/periods'
import { awardCertificate, getHonours, type AwardedCertificate } from '../database/circle/honours'
import { users } from '../core/users'
import { formatChinaTime } from '../core/time'
import { defineTable, type Database } from '../core/database'
import { getLicencePath } from '../core/pictures/posters'
import { getActivityEnd, findStudentByUser, type Student } from '../database/practice/runs'

/**
 * The licence is one of the user's certificates. Students get it automatically once they have passed the exam and have
 * enough points.
 */

const FINISHED_PERIOD = 403
/** The staff can set another status than the one that would follow from the student's results. */
const statusesSetByStaff = defineTable((db) => {
  const getStudent = (userIndex: number) => findStudentByUser(db, FINISHED_PERIOD, users(db).all[userIndex].userId)!
  return new Map<Student, LicenseStatus>([
    [getStudent(4), 'PENDING'],
    [getStudent(5), 'REVOKED_BY_ADMIN'],
  ])
})

/** The staff revoke the licence of a student. */
export function revokeLicence(db: Database, student: Student) {
  statusesSetByStaff(db).set(student, 'REVOKED_BY_ADMIN')
  const honours = getHonours(db, student.userId)
  const licence = findDiploma(db, student)
  honours.certificates = honours.certificates.filter((certificate) => certificate !== licence)
}

export const ISSUER = 'Velmora家庭教育'
const TITLE = 'Zarvic驾照'
const findDiploma = (db: Database, { userId, activityId: runId }: Student) =>
  getHonours(db, userId).certificates.find(({ activityId, title }) => activityId === runId && title === TITLE)

function issueLicence(db: Database, { run }: Period, student: Student): AwardedCertificate {
  const hasEnded = getActivityEnd(run) < db.now()
  const awarded = hasEnded ? Math.max(getActivityEnd(run), getAttempts(db, student)[0].time) : db.now()
  const [year, month, day] = formatChinaTime(awarded).split(/[- ]/)
  return awardCertificate(db, student.userId, {
    title: TITLE,
    activity: run.name,
    picture: getLicencePath([
      `姓名：${student.name}`,
      `班级：${run.name}`,
      `领证日期：${year}年${month}月${day}日`,
      `发证机关：${ISSUER}`,
    ]),
    awarded,
    claimed: awarded,
    activityId: run.id,
    strategyId: run.strategyId,
    deliveryMode: run.deliveryMode,
  })
}

/** Issues the licence if the student has earned it. Before the first day of a period, there is no licence for it. */
export function getLicence(
  db: Database,
  period: Period,
  student: Student,
): { status: LicenseStatus; diploma?: AwardedCertificate } {
  const statusSetByStaff = statusesSetByStaff(db).get(student)
  if (statusSetByStaff) return { status: statusSetByStaff }
  if (period.run.startsAt > db.now()) return { status: 'NOT_CONFIGURED' }
  const existingDiploma = findDiploma(db, student)
  if (existingDiploma) return { status: 'ISSUED', diploma: existingDiploma }
  const isEarned = hasPassed(db, student) && getPoints(studyRecords(db).ledger, student) >= period.threshold
  return isEarned ? { status: 'ISSUED', diploma: issueLicence(db, period, student) } : { status: 'NOT_ELIGIBLE' }
}

/** Issues all licences that a user has earned, so that they appear among the user's certificates. */
export function issueLicences(db: Database, userId: number) {
  for (const period of periods(db)) {
    const student = findStudentByUser(db, period.run.id, userId)
    if (student) getLicence(db, period, student)
  }
}
