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
import { defineEndpoints, throwRejection, throwRejectionWithCode, type Call, type Complete } from '../core/endpoints'
import { getPerson } from '../database/circle/people'
import { toHtml } from '../database/lessons/toHtml'
import { getToday } from '../database/plans/days'
import type { Plan, PlanSettings } from '../database/plans/plan'
import {
  countDays,
  findPlanByTemplate,
  getButtonState,
  getUserCheckIns,
  getUserPlans,
  getRequestedPlanAsMember,
  getRequestedPlan,
  getTemplate,
  isMember,
  getAllPlans,
} from '../database/plans/plans'
import { findTemplate, getRecommendedTemplates, templates, type Template } from '../database/plans/templates'
import { getChecksOf } from '../database/selfCheck/checks'
import { PLAN_EXPLANATION } from './explanation'

/** More than the days of a month, because plans may allow several check-ins a day. The app has the same limit. */
const MAX_TIMES_PER_MONTH = 300

/** What `getUserPlanInfo` sends as the settings if the user has no plan with the template. */
const NO_SETTINGS = {
  type: undefined,
  signType: undefined,
  signTime: undefined,
  signFrequency: undefined,
  isUpload: undefined,
  isSignMany: undefined,
  isAll: undefined,
}

export default defineEndpoints({
  /** The plans in which the user can check in today, or has already done so. */
  getUserClockInList: (call) => getPlanRows(call).filter(({ planButtonState }) => planButtonState !== PLAN_BUTTON.NONE),

  /** All plans of the user. */
  getUserPlanList(call) {
    const rows = getPlanRows(call)
    return {
      personalPlanList: rows.filter(({ type }) => type === PLAN_TYPE.PERSONAL),
      sharePlanList: rows.filter(({ type }) => type === PLAN_TYPE.SHARED),
    }
  },

  /** The templates from which the user can make a plan. */
  getCreationPlanList({ db, requireUser }) {
    const { userId } = requireUser()
    const toRow = ({ id, name, picture }: Template) => ({
      cateId: id,
      name,
      image: picture,
      status: findPlanByTemplate(db, userId, id) ? 1 : 0, // 1 if the user already has a plan with this template.
    })
    const [latestSelfCheck] = getChecksOf(db, { userId })
    const recommendedTemplates = latestSelfCheck ? getRecommendedTemplates(latestSelfCheck.formId) : []
    return { recommendList: recommendedTemplates.map(toRow), allList: templates.map(toRow) }
  },

  /**
   * A template, with the settings of the user's plan if there is one. Unlike the other endpoints, this one sends the
   * hours and the frequency as lists.
   */
  getUserPlanInfo({ db, fields, requireUser, origin }) {
    const { id, name, picture, introduction } = findTemplate(fields.id) ?? throwRejection('计划模板不存在')
    const templateFields = { name, image: picture, content: toHtml(introduction, origin) }
    const plan = findPlanByTemplate(db, requireUser().userId, id)
    if (!plan) return { ...templateFields, ...NO_SETTINGS }
    return {
      ...templateFields,
      ...toSettingsFields(plan),
      signTime: plan.hourRange,
      signFrequency: plan.schedule === PLAN_SCHEDULE.MONTHLY ? [plan.timesPerMonth] : plan.weekdays,
    }
  },

  /** Creates a plan. If the app sends a `planId`, changes the settings of this plan instead. */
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
      ...toSettingsFields(plan),
      planName: name,
      planImage: picture,
      cateId: plan.templateId,
      isCreate: Number(plan.creatorId === userId),
      planButtonState: getButtonState(db, plan, userId),
      signTime: plan.hourRange.join(','),
      userName: getPerson(db, plan.creatorId).nickName,
      peopleNum: plan.memberIds.length,
      accomplishNum: new Set(checkInsToday.map((checkIn) => checkIn.userId)).size,
      accomplishDayNum: countDays(getUserCheckIns(plan, userId)),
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
    if (isMember(plan, userId)) throwRejectionWithCode(ALREADY_JOINED_ERROR, '您已加入该计划')
    if (findPlanByTemplate(call.db, userId, plan.templateId)) throwRejection('您已有同类计划，请先移除')
    plan.memberIds.push(userId)
  },

  /**
   * Deletes a plan, or ends a membership. With a `userCode`, the creator removes that member. Without one, the creator
   * deletes the plan, and other members leave it.
   */
  deletePlan(call) {
    const plan = getRequestedPlanAsMember(call)
    const { userId } = call.requireUser()
    const isCreator = plan.creatorId === userId
    if (call.fields.userCode) {
      const removedUserId = Number(call.fields.userCode)
      if (!isCreator) throwRejection('只有创建人可以删除参与者')
      if (removedUserId === plan.creatorId) throwRejection('不能删除计划创建人')
      if (!isMember(plan, removedUserId)) throwRejection('该参与者已不在计划中')
      removeMember(plan, removedUserId)
    } else if (isCreator) {
      plan.isDeleted = true
    } else {
      removeMember(plan, userId)
    }
  },

  /** How plans work. */
  getPlanExplain: ({ origin }) => ({ content: toHtml(PLAN_EXPLANATION, origin) }),
})

function createPlan(call: Call): Plan {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const template = findTemplate(fields.cateId) ?? throwRejection('计划模板不存在')
  if (findPlanByTemplate(db, userId, template.id)) throwRejection('您已添加该计划')
  const plan: Plan = {
    ...parseFrequency(call),
    ...parseSettings(call),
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
  if (plan.creatorId !== call.requireUser().userId) throwRejection('只有创建人可以编辑计划')
  Object.assign(plan, parseSettings(call))
  return plan
}

/** Reads how often the plan is due. The app sends weekdays such as `1,3,5`, or how many times a month. */
function parseFrequency({ fields }: Call): Pick<Plan, 'schedule' | 'weekdays' | 'timesPerMonth'> {
  const isMonthly = Number(fields.signType) === PLAN_SCHEDULE.MONTHLY
  if (isMonthly) {
    const timesPerMonth = Number(fields.signFrequency)
    if (!isIntegerBetween(timesPerMonth, 1, MAX_TIMES_PER_MONTH)) throwRejection('打卡频次有误')
    return { schedule: PLAN_SCHEDULE.MONTHLY, weekdays: [], timesPerMonth }
  }
  const weekdays = parseNumbers(fields.signFrequency)
  const areWeekdaysValid = weekdays.length > 0 && weekdays.every((weekday) => isIntegerBetween(weekday, 1, 7))
  if (!areWeekdaysValid) throwRejection('打卡频次有误')
  return { schedule: PLAN_SCHEDULE.WEEKDAYS, weekdays, timesPerMonth: 0 }
}

/** Reads the settings that the creator can still change after creating the plan. */
function parseSettings({ fields }: Call): PlanSettings {
  const hourRange = parseNumbers(fields.signTime)
  const hasHours = hourRange.length > 0
  const [startHour, endHour] = hourRange
  const areHoursValid =
    hourRange.length === 2 && hourRange.every((hour) => isIntegerBetween(hour, 0, 24)) && startHour < endHour
  if (hasHours && !areHoursValid) throwRejection('打卡时间段有误')
  return {
    hourRange,
    requiresPhotos: fields.isUpload === '1',
    allowsRepeatedCheckIns: fields.isSignMany === '1',
    membersCanInvite: fields.isAll === '1',
  }
}

const parseNumbers = (list = '') => (list ? list.split(',').map(Number) : [])
const isIntegerBetween = (number: number, min: number, max: number) =>
  Number.isInteger(number) && number >= min && number <= max

/** Removes a member and their check-ins, so that somebody who joins again starts from the beginning. */
function removeMember(plan: Plan, userId: number) {
  plan.memberIds = plan.memberIds.filter((memberId) => memberId !== userId)
  plan.checkIns = plan.checkIns.filter((checkIn) => checkIn.userId !== userId)
}

/** Returns the type, the schedule and some settings of a plan as the app expects them. */
const toSettingsFields = (plan: Plan) => ({
  type: plan.type,
  signType: plan.schedule,
  isUpload: Number(plan.requiresPhotos),
  isSignMany: Number(plan.allowsRepeatedCheckIns),
  isAll: Number(plan.membersCanInvite),
})

/** Returns the user's plans as they appear in lists. */
function getPlanRows({ db, user }: Call): Complete<PlanSummary>[] {
  return getUserPlans(db, user?.userId).map((plan) => ({
    planId: plan.planId,
    name: getTemplate(plan).name,
    image: getTemplate(plan).picture,
    type: plan.type,
    dayNum: countDays(getUserCheckIns(plan, user?.userId)),
    signTime: plan.hourRange.join(','),
    isUpload: Number(plan.requiresPhotos),
    planButtonState: getButtonState(db, plan, user?.userId),
  }))
}
