import type { LicenseStatus } from '@/apis/records/achievements'
import { defineTable, type Database } from '../core/database'
import { getLicensePath } from '../core/pictures/certificates'
import { formatChinaTime } from '../core/time'
import { getUsers } from '../core/users'
import { awardCertificate, getHonors, type AwardedCertificate } from '../database/circle/honors'
import { findStudentByUser, getActivityEnd, type Student } from '../database/practice/activities'
import { getPoints } from '../database/programme/ledger'
import { getStudyPeriods, type Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'
import { getExamAttempts, hasPassedExam } from './exam'

/**
 * The "driver's license for parents", which is what students of the class programme study for. They get it
 * automatically once they have passed the exam and have enough points. It is stored as one of the user's certificates.
 */

const FINISHED_PERIOD = 403
/** The staff can set a status that differs from the student's results. Here they have done so for the users 4 and 5. */
const getStatusesSetByStaff = defineTable((db) => {
  const getStudent = (userIndex: number) => findStudentByUser(db, FINISHED_PERIOD, getUsers(db).all[userIndex].userId)!
  return new Map<Student, LicenseStatus>([
    [getStudent(4), 'PENDING'],
    [getStudent(5), 'REVOKED_BY_ADMIN'],
  ])
})

/** The staff revoke a student's license. */
export function revokeLicense(db: Database, student: Student) {
  getStatusesSetByStaff(db).set(student, 'REVOKED_BY_ADMIN')
  const honors = getHonors(db, student.userId)
  const license = findLicense(db, student)
  honors.certificates = honors.certificates.filter((certificate) => certificate !== license)
}

/**
 * Returns the status of the student's license, and the license itself if there is one. If the student has earned it in
 * the meantime, this issues it.
 */
export function getOrIssueLicense(
  db: Database,
  period: Period,
  student: Student,
): { status: LicenseStatus; license?: AwardedCertificate } {
  const statusSetByStaff = getStatusesSetByStaff(db).get(student)
  if (statusSetByStaff) return { status: statusSetByStaff }
  const hasPeriodStarted = period.activity.startsAt <= db.now()
  if (!hasPeriodStarted) return { status: 'NOT_CONFIGURED' }

  const existingLicense = findLicense(db, student)
  if (existingLicense) return { status: 'ISSUED', license: existingLicense }
  const { ledger, requiredPoints } = getStudyRecords(db)
  const hasEnoughPoints = getPoints(ledger, student) >= requiredPoints.get(period.activity.id)!
  if (!hasEnoughPoints || !hasPassedExam(db, student)) return { status: 'NOT_ELIGIBLE' }
  return { status: 'ISSUED', license: issueLicense(db, period, student) }
}

/** Issues all licenses that a user has earned, so that they appear among the user's certificates. */
export function issueEarnedLicenses(db: Database, userId: number) {
  for (const period of getStudyPeriods(db)) {
    const student = findStudentByUser(db, period.activity.id, userId)
    if (student) getOrIssueLicense(db, period, student)
  }
}

export const ISSUER = 'Velmora家庭教育'
const TITLE = 'Zarvic驾照'

const findLicense = (db: Database, student: Student) =>
  getHonors(db, student.userId).certificates.find(
    ({ activityId, title }) => activityId === student.activityId && title === TITLE,
  )

function issueLicense(db: Database, { activity }: Period, student: Student): AwardedCertificate {
  const issuedAt = getIssueTime(db, activity, student)
  const [year, month, day] = formatChinaTime(issuedAt).split(/[- ]/)
  return awardCertificate(db, student.userId, {
    title: TITLE,
    activityName: activity.name,
    picture: getLicensePath([
      `姓名：${student.name}`,
      `班级：${activity.name}`,
      `领证日期：${year}年${month}月${day}日`,
      `发证机关：${ISSUER}`,
    ]),
    awardedAt: issuedAt,
    claimedAt: issuedAt,
    activityId: activity.id,
    strategyId: activity.strategyId,
    deliveryMode: activity.deliveryMode,
  })
}

/** Licenses of a period that has ended are dated back to its end, or to the student's exam if that was later. */
function getIssueTime(db: Database, activity: Period['activity'], student: Student): number {
  const endsAt = getActivityEnd(activity)
  if (endsAt >= db.now()) return db.now()
  const [firstAttempt] = getExamAttempts(db, student)
  return Math.max(endsAt, firstAttempt.submittedAt)
}
