import { BUTTON, MARKS_OF, type PlanRanking } from '../../src/apis/records/plans'
import { sumOf } from '../core/rows'
import { dayOf, marksAmong } from '../world/plans/days'
import type { Plan } from '../world/plans/plan'
import { checkInsOf, daysAmong, dropsOf, faceOf, keptPlanOf, livePlans, plansOf } from '../world/plans/plans'
import { personOf } from '../world/circle/people'
import { family, pageOf, type Call, type Said } from '../core/family'

/** Calendars, rosters and rankings. */

const PLACES = 100

/** Everybody with drops in these plans, the best first. */
function ranking({ world, me }: Call, counted: Plan[]): Said<PlanRanking> {
  const viewer = me()
  const rows = [...new Set(counted.flatMap((plan) => plan.memberIds))]
    .map((userId) => {
      const own = counted.flatMap((plan) => checkInsOf(plan, userId))
      const { nickName: nickname, headImgUrl } = personOf(world, userId)
      const planRainNum = sumOf(counted, (plan) => dropsOf(plan, userId))
      return { userId, nickname, headImgUrl, planRainNum, dayNum: daysAmong(own), frequencyNum: own.length }
    })
    .filter(({ planRainNum }) => planRainNum > 0)
    .sort((a, b) => b.planRainNum - a.planRainNum)
  const rankList = rows.slice(0, PLACES)
  return {
    rankList,
    myRank: rankList.findIndex(({ userId }) => userId === viewer.userId) + 1,
    myHeadImgUrl: viewer.headImgUrl,
    myNickname: viewer.nickName,
    planRainNum: rows.find(({ userId }) => userId === viewer.userId)?.planRainNum ?? 0,
  }
}

export default family({
  getPlanRainList: (call) => ranking(call, [keptPlanOf(call)]),
  getDataRainList: (call) => ranking(call, livePlans(call.world)),

  getDataDate: (call) => {
    const { world, fields } = call
    const { userId } = call.me()
    const whose = Number(fields.newType)
    const asked = whose === MARKS_OF.MINE ? plansOf(world, userId) : [keptPlanOf(call)]
    const checkIns = asked.flatMap((plan) => (whose === MARKS_OF.PLAN ? plan.checkIns : checkInsOf(plan, userId)))
    const days = checkIns.map(({ day }) => day)
    return { dateList: marksAmong(days, dayOf(world, fields.flagDate, userId), fields.type) }
  },

  getPlanDate: (call) => {
    const { world, fields } = call
    const plan = keptPlanOf(call)
    const viewerId = call.me().userId
    const asked = dayOf(world, fields.time, viewerId)
    const came = new Set(plan.checkIns.filter(({ day }) => day === asked).map(({ userId }) => userId))
    return {
      accomplishNum: came.size,
      peopleNum: plan.memberIds.length,
      isCreate: Number(plan.creatorId === viewerId),
      cateId: plan.cateId,
      planDateList: pageOf(plan.memberIds, fields.currentPage, fields.pageSize).map((userId) => {
        const { headImgUrl: image, nickName: name } = personOf(world, userId)
        return { userId, image, name, planButtonState: came.has(userId) ? BUTTON.DONE : BUTTON.DUE }
      }),
    }
  },

  getPlanDataDate: ({ world, fields, me }) => {
    const { userId } = me()
    const asked = dayOf(world, fields.time, userId)
    const rowsOf = (plan: Plan) =>
      checkInsOf(plan, userId)
        .filter(({ day }) => day === asked)
        .map(({ time }) => ({ time, image: faceOf(plan).image, cateName: faceOf(plan).name }))
    return plansOf(world, userId)
      .flatMap(rowsOf)
      .sort((a, b) => a.time - b.time)
  },
})
