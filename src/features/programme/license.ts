import { zarvicLicense } from '@/apis/practice'
import type { CertificateData, LicenseStatus } from '@/apis/records/achievements'
import { ACCESS_DENIED, ZarvicError } from './errors'
import { isNumericId, toTrimmedText } from './values'

const STATUSES: LicenseStatus[] = ['ISSUED', 'NOT_ELIGIBLE', 'NOT_CONFIGURED', 'PENDING', 'REVOKED_BY_ADMIN']

/** Loads the student's licence, or how far they are from getting one. */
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

/** What the picture of the licence is drawn from. */
const toCertificate = ({
  name,
  periodName,
  issuedAt,
  issuer,
  templateLayout,
  templateUrl,
}: CertificateData): CertificateData => ({
  name,
  periodName,
  issuedAt,
  issuer: issuer || 'VelmoraZarvic',
  ...(templateLayout && { templateLayout, templateUrl }),
})

/** How many points the student still needs. `undefined` if the server doesn't say how many they have or need. */
export function getMissingPoints({ points, threshold }: Partial<ZarvicLicense> = {}): number | undefined {
  if (!Number.isFinite(points) || !Number.isFinite(threshold)) return undefined
  return Math.max(0, Math.round((threshold! - points!) * 100) / 100)
}
