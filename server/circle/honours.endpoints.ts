import { honoursToShow, studyMedalsOf } from '../world/circle/honours'
import { personOf } from '../world/circle/people'
import { family, pageOf, type Call } from '../core/family'

/** Without a name the caller's own. */
const whose = ({ world, fields, me }: Call) => personOf(world, Number(fields.searchUserId) || me().userId).userId

export default family({
  getMedalList: (call) => {
    const { world, fields } = call
    const { souvenirs } = honoursToShow(world, whose(call))
    return {
      medalList: studyMedalsOf(world, whose(call)).map(({ title, picture, levels, done, level }) => ({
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
    const { certificates } = honoursToShow(call.world, whose(call))
    const newestFirst = [...certificates].sort((a, b) => (b.claimed ?? b.awarded) - (a.claimed ?? a.awarded))
    return {
      honorList: pageOf(newestFirst, call.fields.pageNumber, call.fields.pageSize).map(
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
