import { zarvicLicense } from '@/apis/practice'
import type { CertificateData, LicenseStatus } from '@/apis/records/achievements'
import { ACCESS_DENIED, ZarvicError } from './errors'
import { isId, textOf } from './values'

const STATUSES: LicenseStatus[] = ['ISSUED', 'NOT_ELIGIBLE', 'NOT_CONFIGURED', 'PENDING', 'REVOKED_BY_ADMIN']

const drawable = ({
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

export async function getZarvicLicense(activityId: number) {
  if (!isId(activityId)) throw new ZarvicError('ZV_REQUEST_INVALID')
  const answer = await zarvicLicense({ activityId })
  if (answer?.activityId !== activityId || !isId(answer.studentId)) throw new ZarvicError(ACCESS_DENIED)
  const { studentId, status, points, threshold, latestScore } = answer
  const issued = status === 'ISSUED' ? answer.certificate : undefined
  if (!STATUSES.includes(status) || (status === 'ISSUED' && !isId(issued?.diplomaId)))
    throw new ZarvicError('ZV_LICENSE_RESPONSE_INVALID')
  return {
    activityId,
    studentId,
    status,
    points,
    threshold,
    latestScore,
    everPassed: answer.everPassed === true,
    canAttempt: answer.canAttempt === true,
    certificateId: issued?.diplomaId ?? null,
    certificateNo: textOf(issued?.certificateNo),
    certificate: issued ? drawable(issued) : null,
    imageUrl: textOf(issued?.imageUrl),
  }
}
export type ZarvicLicense = Awaited<ReturnType<typeof getZarvicLicense>>

/** The points that are still missing; nothing where either number is unknown. */
export function shortfallOf({ points, threshold }: Partial<ZarvicLicense> = {}): number | undefined {
  if (!Number.isFinite(points) || !Number.isFinite(threshold)) return undefined
  return Math.max(0, Math.round((threshold! - points!) * 100) / 100)
}
