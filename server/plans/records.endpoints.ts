/** The endpoints for what users have achieved with their plans: calendars and rankings. */

import { CALENDAR_MARKS, PLAN_BUTTON, type PlanRanking } from '../../src/apis/records/plans'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { getPerson } from '../database/circle/people'
import { getMarkedDates, parseDay } from '../database/plans/days'
import type { CheckIn, Plan } from '../database/plans/plan'
import {
  countDays,
  countDrops,
  getCheckInsOf,
  getExistingPlans,
  getPlansOf,
  getRequestedPlanAsMember,
  getTemplate,
} from '../database/plans/plans'

const MAX_RANKING_LENGTH = 100

export default defineEndpoints({
  /** Ranks the members of one plan. */
  getPlanRainList: (call) => createRanking(call, [getRequestedPlanAsMember(call)]),

  /** Ranks the members of all plans. */
  getDataRainList: (call) => createRanking(call, getExistingPlans(call.db)),

  /** The days that a calendar has to mark. */
  getDataDate(call) {
    const { db, fields } = call
    const days = getCheckInsToMark(call).map(({ day }) => day)
    const shownDay = parseDay(db, fields.flagDate, call.requireUser().userId)
    return { dateList: getMarkedDates(days, shownDay, fields.type) }
  },

  /** The members of a plan, and who of them has checked in on a day. */
  getPlanDate(call) {
    const { db, fields } = call
    const plan = getRequestedPlanAsMember(call)
    const ownUserId = call.requireUser().userId
    const selectedDay = parseDay(db, fields.time, ownUserId)
    const checkInsOfDay = plan.checkIns.filter(({ day }) => day === selectedDay)
    const checkedInUserIds = new Set(checkInsOfDay.map(({ userId }) => userId))
    const members = paginate(plan.memberIds, fields.currentPage, fields.pageSize).map((userId) => {
      const { headImgUrl, nickName } = getPerson(db, userId)
      const planButtonState = checkedInUserIds.has(userId) ? PLAN_BUTTON.DONE : PLAN_BUTTON.DUE
      return { userId, image: headImgUrl, name: nickName, planButtonState }
    })
    return {
      accomplishNum: checkedInUserIds.size,
      peopleNum: plan.memberIds.length,
      isCreate: Number(plan.creatorId === ownUserId),
      cateId: plan.templateId,
      planDateList: members,
    }
  },

  /** The user's check-ins in all plans on a day, the oldest first. */
  getPlanDataDate({ db, fields, requireUser }) {
    const { userId } = requireUser()
    const selectedDay = parseDay(db, fields.time, userId)
    const rows = getPlansOf(db, userId).flatMap((plan) => {
      const { name, picture } = getTemplate(plan)
      const checkInsOfDay = getCheckInsOf(plan, userId).filter(({ day }) => day === selectedDay)
      return checkInsOfDay.map(({ createdAt }) => ({ time: createdAt, image: picture, cateName: name }))
    })
    return rows.sort((a, b) => a.time - b.time)
  },
})

/**
 * Returns the check-ins that a calendar marks: the user's own in all plans or in one plan, or those of all members of a
 * plan.
 */
function getCheckInsToMark(call: Call): CheckIn[] {
  const { userId } = call.requireUser()
  const requestedMarks = Number(call.fields.newType)
  if (requestedMarks === CALENDAR_MARKS.OWN_IN_ALL_PLANS) {
    return getPlansOf(call.db, userId).flatMap((plan) => getCheckInsOf(plan, userId))
  }
  const plan = getRequestedPlanAsMember(call)
  return requestedMarks === CALENDAR_MARKS.ALL_MEMBERS ? plan.checkIns : getCheckInsOf(plan, userId)
}

/**
 * Ranks the members of the plans by their drops (水滴), the points for check-ins. The server's fields call them rain.
 * Members without any drops are left out.
 */
function createRanking({ db, requireUser }: Call, plans: Plan[]): Complete<PlanRanking> {
  const user = requireUser()
  const memberIds = new Set(plans.flatMap((plan) => plan.memberIds))
  const ranking = [...memberIds]
    .map((userId) => {
      const { nickName, headImgUrl } = getPerson(db, userId)
      const checkIns = plans.flatMap((plan) => getCheckInsOf(plan, userId))
      return {
        userId,
        nickname: nickName,
        headImgUrl,
        planRainNum: sumBy(plans, (plan) => countDrops(plan, userId)),
        dayNum: countDays(checkIns),
        frequencyNum: checkIns.length,
      }
    })
    .filter(({ planRainNum }) => planRainNum > 0)
    .sort((a, b) => b.planRainNum - a.planRainNum)
  const isOwnRow = ({ userId }: { userId: number }) => userId === user.userId
  const rankList = ranking.slice(0, MAX_RANKING_LENGTH)
  return {
    rankList,
    // 0 if the user isn't in the part of the ranking that is sent.
    myRank: rankList.findIndex(isOwnRow) + 1,
    myHeadImgUrl: user.headImgUrl,
    myNickname: user.nickName,
    planRainNum: ranking.find(isOwnRow)?.planRainNum ?? 0,
  }
}
