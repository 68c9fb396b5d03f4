import type { Database } from '../../core/database'
import { awardCertificate } from '../circle/certificates'
import { ONLINE_EXAM } from './exams'

export const EXAM_CERTIFICATE_TITLE = '家庭健康指导师证书'

/** Awards the certificate for the online exam to a user who has just claimed it. Claiming it again changes nothing. */
export const awardExamCertificate = (db: Database, userId: number, claimedAt: number) =>
  awardCertificate(db, userId, {
    title: EXAM_CERTIFICATE_TITLE,
    activityName: ONLINE_EXAM.title,
    awardedAt: claimedAt,
    claimedAt,
  })
