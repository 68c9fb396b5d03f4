/**
 * The "driver's license for parents", for which students of the class programme study. They get it after they have
 * passed the exam and have enough points. An issued license has a certificate, which the server also calls a diploma.
 */

import { zarvicLicense } from '@/apis/programme'
import type { LicenseContent, LicenseStatus } from '@/apis/records/achievements'
import { PERIOD_ACCESS_DENIED, INVALID_REQUEST, ZarvicError } from './errors'
import { isPositiveInteger, toTrimmedText } from './values'

const INVALID_LICENSE = 'ZV_LICENSE_RESPONSE_INVALID'
const STATUSES: LicenseStatus[] = ['ISSUED', 'NOT_ELIGIBLE', 'NOT_CONFIGURED', 'PENDING', 'REVOKED_BY_ADMIN']

/** Loads the student's license, or what the student has achieved so far. */
export async function getZarvicLicense(activityId: number) {
  if (!isPositiveInteger(activityId)) throw new ZarvicError(INVALID_REQUEST)
  const response = await zarvicLicense({ activityId })
  // Without these ids, the user isn't a student of the period.
  const isStudentOfPeriod = response?.activityId === activityId && isPositiveInteger(response.studentId)
  if (!isStudentOfPeriod) throw new ZarvicError(PERIOD_ACCESS_DENIED)

  const { studentId, status, points, threshold, latestScore } = response
  if (!STATUSES.includes(status)) throw new ZarvicError(INVALID_LICENSE)
  const isIssued = status === 'ISSUED'
  const certificate = isIssued ? response.certificate : undefined
  if (isIssued && !isPositiveInteger(certificate?.diplomaId)) throw new ZarvicError(INVALID_LICENSE)

  return {
    activityId,
    studentId,
    status,
    points,
    /** The number of points that the license requires. */
    threshold,
    /** The score of the latest exam. */
    latestScore,
    /** Whether the student has passed any exam of the period. */
    everPassed: response.everPassed === true,
    /** Whether the student can take the exam now. */
    canAttempt: response.canAttempt === true,
    certificateId: certificate?.diplomaId ?? null,
    certificateNo: toTrimmedText(certificate?.certificateNo),
    /** What the app needs to draw the certificate. */
    certificate: certificate ? toDrawingData(certificate) : null,
    /** A finished picture of the certificate. Empty if the server has none. */
    imageUrl: toTrimmedText(certificate?.imageUrl),
  }
}
export type ZarvicLicense = Awaited<ReturnType<typeof getZarvicLicense>>

function toDrawingData(certificate: LicenseContent): LicenseContent {
  const { name, periodName, issuedAt, issuer, templateLayout, templateUrl } = certificate
  return {
    name,
    periodName,
    issuedAt,
    issuer: issuer || 'VelmoraZarvic',
    // Without a layout from the server, the app draws the certificate with its built-in one.
    ...(templateLayout ? { templateLayout, templateUrl } : {}),
  }
}

/** Returns how many points the student still needs. `undefined` if the response lacks `points` or `threshold`. */
export function getMissingPoints(license?: Partial<ZarvicLicense>): number | undefined {
  const { points, threshold } = license ?? {}
  if (typeof points !== 'number' || typeof threshold !== 'number') return undefined
  // Rounding removes errors such as 0.30000000000000004.
  return Math.round(Math.max(0, threshold - points) * 100) / 100
}
