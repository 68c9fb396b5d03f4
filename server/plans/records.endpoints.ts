import { PLAN_BUTTON, CALENDAR_MARKS, type PlanRanking } from '../../src/apis/records/plans'
import { paginate, sumBy } from '../core/lists'
import { dayOf, marksAmong } from '../database/plans/days'
import type { Plan } from '../database/plans/plan'
import { checkInsOf, daysAmong, dropsOf, faceOf, keptPlanOf, livePlans, plansOf } from '../database/plans/plans'
import { getPerson } from '../database/circle/people'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'

/** Calendars, lists of members, and rankings. */

const RANKING_LENGTH = 100

export default defineEndpoints({
  getPlanRainList: (call) => createRanking(call, [keptPlanOf(call)]),
  getDataRainList: (call) => createRanking(call, livePlans(call.db)),

  getDataDate: (call) => {
    const { db, fields } = call
    const { userId } = call.requireUser()
    const marks = Number(fields.newType)
    const plans = marks === CALENDAR_MARKS.OWN ? plansOf(db, userId) : [keptPlanOf(call)]
    const checkIns = plans.flatMap((plan) =>
      marks === CALENDAR_MARKS.ALL_MEMBERS ? plan.checkIns : checkInsOf(plan, userId),
    )
    const days = checkIns.map(({ day }) => day)
    return { dateList: marksAmong(days, dayOf(db, fields.flagDate, userId), fields.type) }
  },

  getPlanDate: (call) => {
    const { db, fields } = call
    const plan = keptPlanOf(call)
    const ownUserId = call.requireUser().userId
    const selectedDay = dayOf(db, fields.time, ownUserId)
    const checkIns = plan.checkIns.filter(({ day }) => day === selectedDay)
    const checkedInIds = new Set(checkIns.map(({ userId }) => userId))
    return {
      accomplishNum: checkedInIds.size,
      peopleNum: plan.memberIds.length,
      isCreate: Number(plan.creatorId === ownUserId),
      cateId: plan.cateId,
      planDateList: paginate(plan.memberIds, fields.currentPage, fields.pageSize).map((userId) => {
        const { headImgUrl: image, nickName: name } = getPerson(db, userId)
        return { userId, image, name, planButtonState: checkedInIds.has(userId) ? PLAN_BUTTON.DONE : PLAN_BUTTON.DUE }
      }),
    }
  },

  getPlanDataDate: ({ db, fields, requireUser }) => {
    const { userId } = requireUser()
    const selectedDay = dayOf(db, fields.time, userId)
    const toRows = (plan: Plan) =>
      checkInsOf(plan, userId)
        .filter(({ day }) => day === selectedDay)
        .map(({ time }) => ({ time, image: faceOf(plan).image, cateName: faceOf(plan).name }))
    return plansOf(db, userId)
      .flatMap(toRows)
      .sort((a, b) => a.time - b.time)
  },
})

/** Ranks the members of the plans by their drops. Members without any are left out. */
function createRanking({ db, requireUser }: Call, plans: Plan[]): Complete<PlanRanking> {
  const user = requireUser()
  const memberIds = new Set(plans.flatMap((plan) => plan.memberIds))
  const rows = [...memberIds]
    .map((userId) => {
      const checkIns = plans.flatMap((plan) => checkInsOf(plan, userId))
      const { nickName: nickname, headImgUrl } = getPerson(db, userId)
      const planRainNum = sumBy(plans, (plan) => dropsOf(plan, userId))
      return { userId, nickname, headImgUrl, planRainNum, dayNum: daysAmong(checkIns), frequencyNum: checkIns.length }
    })
    .filter(({ planRainNum }) => planRainNum > 0)
    .sort((a, b) => b.planRainNum - a.planRainNum)
  const rankList = rows.slice(0, RANKING_LENGTH)
  return {
    rankList,
    myRank: rankList.findIndex(({ userId }) => userId === user.userId) + 1,
    myHeadImgUrl: user.headImgUrl,
    myNickname: user.nickName,
    planRainNum: rows.find(({ userId }) => userId === user.userId)?.planRainNum ?? 0,
  }
}
