import type { Certificate, StudyMedal } from '@/apis/records/awards'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getStudyMedals, loadHonors, type AwardedCertificate } from '../database/circle/honors'
import { getPerson } from '../database/circle/people'

/** The medals and certificates of a user. */

/** The user in `searchUserId`, or the current user. */
const getRequestedUserId = ({ db, fields, requireUser }: Call) =>
  getPerson(db, Number(fields.searchUserId) || requireUser().userId).userId

function toMedalRow(medal: ReturnType<typeof getStudyMedals>[number]): Complete<StudyMedal> {
  const { levels, level } = medal
  // At the highest level, the app still shows what that level required.
  const shownLevelIndex = Math.min(level, levels.length - 1)
  return {
    title: medal.title,
    medalImg: medal.picture,
    medalLevel: level,
    medalPlan: medal.progress,
    medalNorm: levels[shownLevelIndex],
    medalReceive: level > 0,
    medalNormList: levels,
  }
}

const toCertificateRow = (certificate: AwardedCertificate): Complete<Certificate> => ({
  id: certificate.id,
  title: certificate.title,
  activityId: certificate.activityId,
  strategyId: certificate.strategyId,
  deliveryMode: certificate.deliveryMode,
  activiteName: certificate.activity,
  diplomaImage: certificate.claimedAt ? certificate.picture : undefined,
  receiveStatus: certificate.claimedAt !== undefined,
  receiveTime: certificate.claimedAt ?? certificate.awardedAt,
})

export default defineEndpoints({
  getMedalList: (call) => {
    const userId = getRequestedUserId(call)
    const { souvenirs } = loadHonors(call.db, userId)
    const requestedSouvenirs = souvenirs.filter(({ year }) => year === Number(call.fields.medalYear))
    const years = new Set(souvenirs.map(({ year }) => year))
    return {
      medalList: getStudyMedals(call.db, userId).map(toMedalRow),
      medalSouvenirList: requestedSouvenirs.map(({ title, picture }) => ({ title, medalImg: picture })),
      medalYearList: [...years].sort((a, b) => b - a),
    }
  },

  getHonorList: (call) => {
    const { certificates } = loadHonors(call.db, getRequestedUserId(call))
    const getTime = ({ claimedAt, awardedAt }: AwardedCertificate) => claimedAt ?? awardedAt
    const newestFirst = [...certificates].sort((a, b) => getTime(b) - getTime(a))
    const { pageNumber, pageSize } = call.fields
    return { honorList: paginate(newestFirst, pageNumber, pageSize).map(toCertificateRow) }
  },
})
