/*
 * Answers two requests about a user's honours, one for medals and one for certificates. Both
 * settle first whose honours are meant, where a missing or zero `searchUserId` selects the
 * signed-in user. They then read from `getUpdatedHonours` and rename the results to the app's
 * fields.
 */
import { defineEndpoints, type Call } from '../core/endpoints'
import { paginate } from '../core/lists'
import { getUpdatedHonours, getStudyMedals } from '../database/circle/honours'
import { getPerson } from '../database/circle/people'

/** The user in `searchUserId`, or the current user. */
const getRequestedUserId = ({ db, fields, requireUser }: Call) =>
  getPerson(db, Number(fields.searchUserId) || requireUser().userId).userId

export default defineEndpoints({
  // `medalNorm` is the threshold of the next level, or the last one at the top: with levels 3, 10
  // and 30, level 1 gives 10 and level 3 still gives 30. The years come from all souvenirs, not
  // just those of `medalYear`.
  getMedalList: (call) => {
    const { db, fields } = call
    const userId = getRequestedUserId(call)
    const { souvenirs } = getUpdatedHonours(db, userId)
    return {
      medalList: getStudyMedals(db, userId).map(({ title, picture, levels, done, level }) => ({
        title,
        medalImg: picture,
        medalLevel: level,
        medalPlan: done,
        medalNorm: levels[Math.min(level, levels.length - 1)],
        medalReceive: level > 0,
        medalNormList: levels,
      })),
      medalSouvenirList: souvenirs
        .filter(({ year }) => year === Number(fields.medalYear))
        .map(({ title, picture }) => ({ title, medalImg: picture })),
      medalYearList: [...new Set(souvenirs.map(({ year }) => year))].sort((a, b) => b - a),
    }
  },

  getHonorList: (call) => {
    const { certificates } = getUpdatedHonours(call.db, getRequestedUserId(call))
    // Sorts a copy, because `sort` would reorder the array that was returned.
    const newestFirst = [...certificates].sort((a, b) => (b.claimed ?? b.awarded) - (a.claimed ?? a.awarded))
    return {
      honorList: paginate(newestFirst, call.fields.pageNumber, call.fields.pageSize).map(
        ({ id, title, activity, picture, awarded, claimed, activityId, strategyId, deliveryMode }) => ({
          id,
          title,
          activityId,
          strategyId,
          deliveryMode,
          activiteName: activity,
          diplomaImage: claimed ? picture : undefined,
          receiveStatus: claimed !== undefined,
          receiveTime: claimed ?? awarded,
        }),
      ),
    }
  },
})
