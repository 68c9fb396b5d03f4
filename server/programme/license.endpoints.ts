/** The endpoint for the page of the "parenting license". `licenses.ts` decides which students get one. */

import { defineEndpoints } from '../core/endpoints'
import { formatChinaTime } from '../core/time'
import { registerCertificateAwarder } from '../database/circle/certificates'
import { getPoints } from '../database/programme/ledger'
import { isOpen } from '../database/programme/periods'
import { getStudyRecords } from '../database/programme/studyRecords'
import { requireEnrollment } from './access'
import { findExam, getExamAttempts, hasPassedExam } from './exam'
import { issueEarnedLicenses, updateLicense, LICENSE_ISSUER } from './licenses'

// Earned licenses are also issued when the user opens the list of certificates, so that they appear there right away.
registerCertificateAwarder(issueEarnedLicenses)

export default defineEndpoints({
  /**
   * The license, and how far the student has come with its requirements. Issues the license if the student has just
   * earned it.
   */
  zarvicLicense: (call) => {
    const { db } = call
    const { period, student } = requireEnrollment(call)
    const { status, license } = updateLicense(db, period, student)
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
        issuer: LICENSE_ISSUER,
        // These are missing so that the app draws the license itself.
        templateLayout: undefined,
        templateUrl: undefined,
        imageUrl: undefined,
      },
    }
  },
})
