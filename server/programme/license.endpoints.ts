import { defineEndpoints } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { registerCertificateAwarder } from '../database/circle/honors'
import { getPoints } from '../database/programme/ledger'
import { isOpen } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireStudent } from './access'
import { findExam, getExamAttempts, hasPassedExam } from './exam'
import { getOrIssueLicense, issueEarnedLicenses, ISSUER } from './licenses'

/** The "driver's license for parents", which students of the class programme get at its end. */

// So a license that the user has earned also appears among the certificates if the user hasn't opened its page yet.
registerCertificateAwarder(issueEarnedLicenses)

export default defineEndpoints({
  zarvicLicense: (call) => {
    const { db } = call
    const { period, student } = requireStudent(call)
    const { status, license } = getOrIssueLicense(db, period, student)
    const { ledger, requiredPoints } = getStudyRecords(db)
    const exam = findExam(period)
    return {
      activityId: period.activity.id,
      studentId: student.id,
      status,
      points: getPoints(ledger, student),
      threshold: requiredPoints.get(period.activity.id),
      latestScore: getExamAttempts(db, student).at(-1)?.score,
      everPassed: hasPassedExam(db, student),
      canAttempt: exam !== undefined && isOpen(db, exam),
      certificate: license && {
        diplomaId: license.id,
        certificateNo: `ZV-${student.id}-${license.id}`,
        name: student.name,
        periodName: period.activity.name,
        issuedAt: formatChinaTime(license.awardedAt),
        issuer: ISSUER,
        // Without a picture from the server, the app draws the license itself.
        templateLayout: undefined,
        templateUrl: undefined,
        imageUrl: undefined,
      },
    }
  },
})
