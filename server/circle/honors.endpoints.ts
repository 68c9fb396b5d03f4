/** The endpoints for the medals and certificates of a user. */

import type { Certificate, StudyMedal } from '../../src/apis/records/awards'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { awardAndGetCertificates, type AwardedCertificate } from '../database/circle/certificates'
import { getSouvenirMedals, getStudyMedals, type StudyMedalState } from '../database/circle/medals'
import { getProfileUserId } from './profileUser'

function toMedalRow({ title, picture, levels, progress, reachedLevel }: StudyMedalState): Complete<StudyMedal> {
  const hasHighestLevel = reachedLevel === levels.length
  // `levels[0]` is what level 1 requires, so the next level requires `levels[reachedLevel]`.
  const requiredProgress = hasHighestLevel ? levels.at(-1) : levels[reachedLevel]
  return {
    title,
    medalImg: picture,
    medalLevel: reachedLevel,
    medalPlan: progress,
    medalNorm: requiredProgress,
    medalReceive: reachedLevel > 0,
    medalNormList: levels,
  }
}

/** Returns when the user claimed the certificate or, until then, when it was awarded. */
const getCertificateTime = ({ claimedAt, awardedAt }: AwardedCertificate) => claimedAt ?? awardedAt

function toCertificateRow(certificate: AwardedCertificate): Complete<Certificate> {
  const isClaimed = certificate.claimedAt !== undefined
  return {
    id: certificate.id,
    title: certificate.title,
    activityId: certificate.activityId,
    strategyId: certificate.strategyId,
    deliveryMode: certificate.deliveryMode,
    activiteName: certificate.activityName,
    // Users only see the picture after they have claimed the certificate.
    diplomaImage: isClaimed ? certificate.picture : undefined,
    receiveStatus: isClaimed,
    receiveTime: getCertificateTime(certificate),
  }
}

export default defineEndpoints({
  /** The medals for studying, and the souvenir medals that the user got at events of the requested year. */
  getMedalList: (call) => {
    const userId = getProfileUserId(call)
    const souvenirs = getSouvenirMedals(call.db, userId)
    const requestedSouvenirs = souvenirs.filter(({ year }) => year === Number(call.fields.medalYear))
    const years = new Set(souvenirs.map(({ year }) => year))
    return {
      medalList: getStudyMedals(call.db, userId).map(toMedalRow),
      medalSouvenirList: requestedSouvenirs.map(({ title, picture }) => ({ title, medalImg: picture })),
      medalYearList: [...years].sort((a, b) => b - a),
    }
  },

  /** A user's certificates, the newest first. */
  getHonorList: (call) => {
    const userId = getProfileUserId(call)
    const certificates = awardAndGetCertificates(call.db, userId)
    const newestFirst = [...certificates].sort((a, b) => getCertificateTime(b) - getCertificateTime(a))
    const { pageNumber, pageSize } = call.fields
    return { honorList: paginate(newestFirst, pageNumber, pageSize).map(toCertificateRow) }
  },
})
