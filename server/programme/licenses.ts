/**
 * The "parenting license", which is what students of the class programme study for. They get it automatically once they
 * have passed the exam and have enough points. It is stored as one of the user's certificates.
 */

import type { LicenseStatus } from '@/apis/records/achievements'
import { defineTable, type Database } from '../core/database'
import { getLicensePath } from '../core/pictures/certificates'
import { getSeedUser, type SeedUserKey } from '../core/users'
import {
  awardCertificate,
  getAwardedCertificates,
  removeCertificate,
  type AwardedCertificate,
} from '../database/circle/certificates'
import { findStudentByUser, getActivityEnd, type Activity, type Student } from '../database/practice/activities'
import { GRANDMOTHER_OF_DOUDOU, PROGRAMME_ACTIVITY_ID } from '../database/practice/activitySeeds'
import { getPoints } from '../database/programme/ledger'
import { getStudyPeriods, type Period } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'
import { getExamAttempts, hasPassedExam, isPassedAttempt } from './exam'
import { formatDate } from './timeFormats'

export const LICENSE_ISSUER = 'Velmora家庭教育'

/** Distinguishes the license from other certificates that the user has got for the same period. */
const LICENSE_TITLE = 'Zarvic驾照'

/**
 * The statuses that the staff have set by hand. They take precedence over the students' results. In the seed data, two
 * students of the finished period have such a status.
 */
const getStatusesSetByStaff = defineTable((db) => {
  const getStudent = (userKey: SeedUserKey) =>
    findStudentByUser(db, PROGRAMME_ACTIVITY_ID.PAST, getSeedUser(db, userKey).userId)!
  return new Map<Student, LicenseStatus>([
    [getStudent(GRANDMOTHER_OF_DOUDOU), 'PENDING'],
    [getStudent('salesperson'), 'REVOKED_BY_ADMIN'],
  ])
})

/** Takes the license away for good: the student can't earn it again. */
export function revokeLicense(db: Database, student: Student) {
  getStatusesSetByStaff(db).set(student, 'REVOKED_BY_ADMIN')
  const license = findLicense(db, student)
  if (license) removeCertificate(db, student.userId, license)
}

/** Issues the license if the student has just earned it. Returns its status, and the license itself if there is one. */
export function updateLicense(
  db: Database,
  period: Period,
  student: Student,
): { status: LicenseStatus; license?: AwardedCertificate } {
  const statusSetByStaff = getStatusesSetByStaff(db).get(student)
  if (statusSetByStaff) return { status: statusSetByStaff }
  // Upcoming periods are the mock server's example of periods whose license hasn't been configured yet.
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
    if (student) updateLicense(db, period, student)
  }
}

const findLicense = (db: Database, student: Student) =>
  getAwardedCertificates(db, student.userId).find(
    ({ activityId, title }) => activityId === student.activityId && title === LICENSE_TITLE,
  )

function issueLicense(db: Database, { activity }: Period, student: Student): AwardedCertificate {
  const issuedAt = getIssueTime(db, activity, student)
  const [year, month, day] = formatDate(issuedAt).split('-')
  return awardCertificate(db, student.userId, {
    title: LICENSE_TITLE,
    activityName: activity.name,
    picture: getLicensePath([
      `姓名：${student.name}`,
      `班级：${activity.name}`,
      `领证日期：${year}年${month}月${day}日`,
      `发证机关：${LICENSE_ISSUER}`,
    ]),
    awardedAt: issuedAt,
    claimedAt: issuedAt,
    activityId: activity.id,
    strategyId: activity.strategyId,
    deliveryMode: activity.deliveryMode,
  })
}

function getIssueTime(db: Database, activity: Activity, student: Student): number {
  const endsAt = getActivityEnd(activity)
  const hasPeriodEnded = endsAt < db.now()
  if (!hasPeriodEnded) return db.now()
  // Once the period has ended, the license has the date of this end, or of the first passed exam if that was later.
  const passedAttempt = getExamAttempts(db, student).find(isPassedAttempt)!
  return Math.max(endsAt, passedAttempt.submittedAt)
}
