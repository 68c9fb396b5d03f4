/**
 * The endpoints for creating, changing, joining and leaving plans. A plan is a habit that one or several users want to
 * keep up, such as "early to bed".
 */

import {
  ALREADY_JOINED_ERROR,
  PLAN_BUTTON,
  PLAN_TYPE,
  PLAN_SCHEDULE,
  type PlanSummary,
} from '../../src/apis/records/plans'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { toHtml } from '../database/lessons/toHtml'
import { getToday } from '../database/plans/days'
import type { Plan, PlanOptions } from '../database/plans/plan'
import {
  countDays,
  findPlanByTemplate,
  getButtonState,
  getCheckInsOf,
  getPlansOf,
  getRequestedPlanAsMember,
  getRequestedPlan,
  getTemplate,
  isMember,
  getAllPlans,
} from '../database/plans/plans'
import { findTemplate, getRecommendedTemplates, templates, type Template } from '../database/plans/templates'
import { getChecksOf } from '../database/selfCheck/checks'
import { PLAN_EXPLANATION } from './explanation'

const MAX_TIMES_PER_MONTH = 300

export default defineEndpoints({
  /** The plans in which the user can check in today, or has already done so. */
  getUserClockInList: (call) =>
    getPlanSummaries(call).filter(({ planButtonState }) => planButtonState !== PLAN_BUTTON.NONE),

  getUserPlanList(call) {
    const summaries = getPlanSummaries(call)
    return {
      personalPlanList: summaries.filter(({ type }) => type === PLAN_TYPE.PERSONAL),
      sharePlanList: summaries.filter(({ type }) => type === PLAN_TYPE.SHARED),
    }
  },

  /** The templates from which the user can make a plan. */
  getCreationPlanList({ db, requireUser }) {
    const { userId } = requireUser()
    const toRow = ({ id, name, picture }: Template) => ({
      cateId: id,
      name,
      image: picture,
      status: findPlanByTemplate(db, userId, id) ? 1 : 0,
    })
    const [latestCheck] = getChecksOf(db, { userId })
    const recommendedTemplates = latestCheck ? getRecommendedTemplates(latestCheck.formId) : []
    return { recommendList: recommendedTemplates.map(toRow), allList: templates.map(toRow) }
  },

  /**
   * A template, with the settings of the user's plan if there is one. Only here, the app expects the hours and the
   * frequency as lists.
   */
  getUserPlanInfo({ db, fields, requireUser, origin }) {
    const { id, name, picture, introduction } = findTemplate(fields.id) ?? rejectRequest('计划模板不存在')
    const plan = findPlanByTemplate(db, requireUser().userId, id)
    return {
      name,
      image: picture,
      content: toHtml(introduction, origin),
      ...toSettings(plan),
      signTime: plan?.hours,
      signFrequency: plan?.schedule === PLAN_SCHEDULE.MONTHLY ? [plan.timesPerMonth] : plan?.weekdays,
    }
  },

  /** With a `planId`, changes the options of this plan. Without one, creates a plan. */
  addOrUpdatePlanInfo(call) {
    const plan = call.fields.planId ? updatePlan(call) : createPlan(call)
    return plan.planId
  },

  getPlanDetails(call) {
    const { db } = call
    const userId = call.user?.userId
    const plan = getRequestedPlan(call)
    const { name, picture } = getTemplate(plan)
    const today = getToday(db, userId)
    const checkInsToday = plan.checkIns.filter(({ day }) => day === today)
    const members = plan.memberIds.map((memberId) => getPerson(db, memberId))
    return {
      ...toSettings(plan),
      planName: name,
      planImage: picture,
      cateId: plan.templateId,
      isCreate: Number(plan.creatorId === userId),
      planButtonState: getButtonState(db, plan, userId),
      signTime: plan.hours.join(','),
      userName: getPerson(db, plan.creatorId).nickName,
      peopleNum: plan.memberIds.length,
      accomplishNum: new Set(checkInsToday.map((checkIn) => checkIn.userId)).size,
      accomplishDayNum: countDays(getCheckInsOf(plan, userId)),
      userVOList: members.map(({ headImgUrl, nickName }) => ({ image: headImgUrl, nickname: nickName })),
    }
  },

  /** The app uses this to find out whether the user is a member of the plan. */
  verifyPlan(call) {
    getRequestedPlanAsMember(call) // Rejects the call if the user isn't a member.
  },

  /** The user joins a plan. */
  addPlan(call) {
    const { userId } = call.requireUser()
    const plan = getRequestedPlan(call)
    if (isMember(plan, userId)) rejectWithCode(ALREADY_JOINED_ERROR, '您已加入该计划')
    if (findPlanByTemplate(call.db, userId, plan.templateId)) rejectRequest('您已有同类计划，请先移除')
    plan.memberIds.push(userId)
  },

  /**
   * With a `userCode`, the creator removes another member. Without one, the creator deletes the plan, and other members
   * leave it.
   */
  deletePlan(call) {
    const plan = getRequestedPlanAsMember(call)
    const { userId } = call.requireUser()
    const isCreator = plan.creatorId === userId
    if (call.fields.userCode) {
      const removedUserId = Number(call.fields.userCode)
      if (!isCreator) rejectRequest('只有创建人可以删除参与者')
      if (removedUserId === plan.creatorId) rejectRequest('不能删除计划创建人')
      if (!isMember(plan, removedUserId)) rejectRequest('该参与者已不在计划中')
      removeMember(plan, removedUserId)
    } else if (isCreator) {
      plan.isDeleted = true
    } else {
      removeMember(plan, userId)
    }
  },

  getPlanExplain: ({ origin }) => ({ content: toHtml(PLAN_EXPLANATION, origin) }),
})

function createPlan(call: Call): Plan {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const template = findTemplate(fields.cateId) ?? rejectRequest('计划模板不存在')
  if (findPlanByTemplate(db, userId, template.id)) rejectRequest('您已添加该计划')
  const plan: Plan = {
    ...parseFrequency(call),
    ...parseOptions(call),
    planId: db.createId(),
    templateId: template.id,
    type: Number(fields.type) === PLAN_TYPE.SHARED ? PLAN_TYPE.SHARED : PLAN_TYPE.PERSONAL,
    creatorId: userId,
    memberIds: [userId],
    checkIns: [],
    isDeleted: false,
  }
  getAllPlans(db).push(plan)
  return plan
}

function updatePlan(call: Call): Plan {
  const plan = getRequestedPlan(call)
  if (plan.creatorId !== call.requireUser().userId) rejectRequest('只有创建人可以编辑计划')
  return Object.assign(plan, parseOptions(call))
}

/** Reads how often the plan is due. The app sends weekdays such as `1,3,5`, or how many times a month. */
function parseFrequency({ fields }: Call): Pick<Plan, 'schedule' | 'weekdays' | 'timesPerMonth'> {
  const numbers = parseNumbers(fields.signFrequency)
  const isMonthly = Number(fields.signType) === PLAN_SCHEDULE.MONTHLY
  const maximum = isMonthly ? MAX_TIMES_PER_MONTH : 7
  const isValid = numbers.length > 0 && numbers.every((number) => isIntegerBetween(number, 1, maximum))
  if (!isValid) rejectRequest('打卡频次有误')
  return isMonthly
    ? { schedule: PLAN_SCHEDULE.MONTHLY, weekdays: [], timesPerMonth: numbers[0] }
    : { schedule: PLAN_SCHEDULE.WEEKDAYS, weekdays: numbers, timesPerMonth: 0 }
}

/** Reads the settings that the creator can still change after creating the plan. */
function parseOptions({ fields }: Call): PlanOptions {
  const hours = parseNumbers(fields.signTime)
  const [startHour, endHour] = hours
  const areHoursValid =
    hours.length === 2 && hours.every((hour) => isIntegerBetween(hour, 0, 24)) && startHour < endHour
  if (hours.length > 0 && !areHoursValid) rejectRequest('打卡时间段有误')
  return {
    hours,
    requiresPhotos: fields.isUpload === '1',
    allowsRepeatedCheckIns: fields.isSignMany === '1',
    canMembersInvite: fields.isAll === '1',
  }
}

const parseNumbers = (list = '') => (list ? list.split(',').map(Number) : [])
const isIntegerBetween = (number: number, min: number, max: number) =>
  Number.isInteger(number) && number >= min && number <= max

/** Also removes the member's check-ins, so that somebody who joins again starts from the beginning. */
function removeMember(plan: Plan, userId: number) {
  plan.memberIds = plan.memberIds.filter((memberId) => memberId !== userId)
  plan.checkIns = plan.checkIns.filter((checkIn) => checkIn.userId !== userId)
}

/** Returns the settings as the app expects them. Without a plan, all of them are `undefined`. */
const toSettings = (plan?: Plan) => ({
  type: plan?.type,
  signType: plan?.schedule,
  isUpload: plan && Number(plan.requiresPhotos),
  isSignMany: plan && Number(plan.allowsRepeatedCheckIns),
  isAll: plan && Number(plan.canMembersInvite),
})

/** Returns the user's plans as they appear in lists. */
function getPlanSummaries({ db, user }: Call): Complete<PlanSummary>[] {
  return getPlansOf(db, user?.userId).map((plan) => ({
    planId: plan.planId,
    name: getTemplate(plan).name,
    image: getTemplate(plan).picture,
    type: plan.type,
    dayNum: countDays(getCheckInsOf(plan, user?.userId)),
    signTime: plan.hours.join(','),
    isUpload: Number(plan.requiresPhotos),
    planButtonState: getButtonState(db, plan, user?.userId),
  }))
}
