/**
 * The endpoints for what users have achieved with their plans: calendars and rankings. Members get points for their
 * check-ins, the drops (水滴). The names of endpoints and fields call them rain.
 */

import { CALENDAR_MARKS, PLAN_BUTTON, type PlanRanking } from '../../src/apis/records/plans'
import type { Database } from '../core/database'
import { defineEndpoints, type Call, type Complete } from '../core/endpoints'
import { paginate, sumBy } from '../core/lists'
import { getPerson } from '../database/circle/people'
import { getMarkedDates, parseDay } from '../database/plans/days'
import type { CheckIn, Plan } from '../database/plans/plan'
import {
  countDays,
  countDrops,
  getUserCheckIns,
  getExistingPlans,
  getUserPlans,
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
    // `flagDate` is any day of the week or month that the calendar shows.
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
    const rows = getUserPlans(db, userId).flatMap((plan) => {
      const { name, picture } = getTemplate(plan)
      const checkInsOfDay = getUserCheckIns(plan, userId).filter(({ day }) => day === selectedDay)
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
    return getUserPlans(call.db, userId).flatMap((plan) => getUserCheckIns(plan, userId))
  }
  const plan = getRequestedPlanAsMember(call)
  return requestedMarks === CALENDAR_MARKS.ALL_MEMBERS ? plan.checkIns : getUserCheckIns(plan, userId)
}

/** Ranks the members of the plans by their drops. Members without any drops are left out. */
function createRanking({ db, requireUser }: Call, plans: Plan[]): Complete<PlanRanking> {
  const user = requireUser()
  const memberIds = new Set(plans.flatMap((plan) => plan.memberIds))
  const ranking = [...memberIds]
    .map((userId) => toRankingRow(db, plans, userId))
    .filter(({ planRainNum }) => planRainNum > 0)
    .sort((a, b) => b.planRainNum - a.planRainNum)
  const rankList = ranking.slice(0, MAX_RANKING_LENGTH)
  const ownIndex = rankList.findIndex(({ userId }) => userId === user.userId)
  return {
    rankList,
    // The app expects 0 if the user isn't among the rows that are sent. For them, `findIndex` returns -1.
    myRank: ownIndex + 1,
    myHeadImgUrl: user.headImgUrl,
    myNickname: user.nickName,
    // The user's own drops, even if the user isn't among the rows.
    planRainNum: countDropsInPlans(plans, user.userId),
  }
}

function toRankingRow(db: Database, plans: Plan[], userId: number) {
  const { nickName, headImgUrl } = getPerson(db, userId)
  const checkIns = plans.flatMap((plan) => getUserCheckIns(plan, userId))
  return {
    userId,
    nickname: nickName,
    headImgUrl,
    planRainNum: countDropsInPlans(plans, userId),
    dayNum: countDays(checkIns),
    frequencyNum: checkIns.length,
  }
}

const countDropsInPlans = (plans: Plan[], userId: number) => sumBy(plans, (plan) => countDrops(plan, userId))
