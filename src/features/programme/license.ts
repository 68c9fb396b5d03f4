import { zarvicLicense } from '@/apis/programme'
import type { LicenseContent, LicenseStatus } from '@/apis/records/achievements'
import { ACCESS_DENIED, ZarvicError } from './errors'
import { isNumericId, toTrimmedText } from './values'

/**
 * The "driver's license for parents", for which students of the class programme study. They get it after they have
 * passed the exam and have enough points.
 */

const STATUSES: LicenseStatus[] = ['ISSUED', 'NOT_ELIGIBLE', 'NOT_CONFIGURED', 'PENDING', 'REVOKED_BY_ADMIN']

/** Loads the student's license, or what the student has achieved so far. */
export async function getZarvicLicense(activityId: number) {
  if (!isNumericId(activityId)) throw new ZarvicError('ZV_REQUEST_INVALID')
  const response = await zarvicLicense({ activityId })
  if (response?.activityId !== activityId || !isNumericId(response.studentId)) throw new ZarvicError(ACCESS_DENIED)

  const { studentId, status, points, threshold, latestScore } = response
  const certificate = status === 'ISSUED' ? response.certificate : undefined
  const lacksCertificate = status === 'ISSUED' && !isNumericId(certificate?.diplomaId)
  if (!STATUSES.includes(status) || lacksCertificate) throw new ZarvicError('ZV_LICENSE_RESPONSE_INVALID')

  return {
    activityId,
    studentId,
    status,
    points,
    /** The number of points that the license requires. */
    threshold,
    latestScore,
    everPassed: response.everPassed === true,
    canAttempt: response.canAttempt === true,
    certificateId: certificate?.diplomaId ?? null,
    certificateNo: toTrimmedText(certificate?.certificateNo),
    certificate: certificate ? toCertificate(certificate) : null,
    imageUrl: toTrimmedText(certificate?.imageUrl),
  }
}
export type ZarvicLicense = Awaited<ReturnType<typeof getZarvicLicense>>

/** Returns the fields that the app needs to draw the license. */
const toCertificate = ({
  name,
  periodName,
  issuedAt,
  issuer,
  templateLayout,
  templateUrl,
}: LicenseContent): LicenseContent => ({
  name,
  periodName,
  issuedAt,
  issuer: issuer || 'VelmoraZarvic',
  ...(templateLayout && { templateLayout, templateUrl }),
})

/** Returns how many points the student still needs. `undefined` if the response doesn't contain the numbers for it. */
export function getMissingPoints({ points, threshold }: Partial<ZarvicLicense> = {}): number | undefined {
  if (!Number.isFinite(points) || !Number.isFinite(threshold)) return undefined
  const missingPoints = Math.max(0, threshold! - points!)
  return Math.round(missingPoints * 100) / 100
}
