/**
 * The endpoints for the certificates of practical classes and exams, which the API calls diplomas. Users have to claim
 * a certificate before they can see it.
 */

import { defineEndpoints, throwRejection } from '../core/endpoints'
import {
  awardAndGetCertificates,
  claimCertificate,
  findCertificate,
  getAwardedCertificates,
  type AwardedCertificate,
} from '../database/circle/certificates'
import { EXAM_CERTIFICATE_TITLE } from '../database/exams/examCertificate'

export default defineEndpoints({
  /** Despite its name, this claims a certificate that the user has already been awarded. */
  createDiploma: ({ db, requireUser, fields }) => {
    const ownCertificates = getAwardedCertificates(db, requireUser().userId)
    const certificate = ownCertificates.find(({ id }) => id === Number(fields.diplomaId))
    if (!certificate) throwRejection('只能领取自己的证书')
    claimCertificate(db, certificate)
  },

  /** A certificate, which other users can see as well. */
  getHonorDetail: ({ db, fields }) => {
    const certificate = findCertificate(db, Number(fields.diplomaId))
    if (!certificate) return throwRejection('证书不存在')
    if (!certificate.claimedAt) throwRejection('证书尚未领取')
    return toDiploma(certificate)
  },

  /** The user's own certificate of the exam. */
  getPracticeExamDetail: ({ db, requireUser }) => {
    const { userId, nickName } = requireUser()
    // Unlike other certificates, users are only awarded this one when they claim it.
    const certificate = awardAndGetCertificates(db, userId).find(({ title }) => title === EXAM_CERTIFICATE_TITLE)
    if (!certificate) return throwRejection('您还没有领取证书')
    return toDiploma(certificate, `恭喜${nickName}通过考试！愿你把学到的带回家，也带给身边更多的家庭。`)
  },
})

const toDiploma = ({ title, activityName, picture }: AwardedCertificate, blessing?: string) => ({
  title,
  activiteName: activityName,
  diplomaImage: picture,
  blessing,
})
