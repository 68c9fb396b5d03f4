import { ALREADY_JOINED, PLAN_BUTTON, PLAN_TYPE, SIGN_TYPE, type PlanSummary } from '../../src/apis/records/plans'
import { today } from '../database/plans/days'
import type { Options, Plan } from '../database/plans/plan'
import {
  buttonState,
  checkInsOf,
  daysAmong,
  faceOf,
  keeps,
  keptPlanOf,
  planFrom,
  planOf,
  plans,
  plansOf,
} from '../database/plans/plans'
import { RECOMMENDED, RULES, templateOf, templates, type Template } from '../database/plans/templates'
import { getPerson } from '../database/circle/people'
import { defineEndpoints, rejectRequest, rejectWithCode, type Call, type Complete } from '../core/endpoints'
import { toHtml } from '../database/lessons/toHtml'
import { getChecksOf } from '../database/selfCheck/checks'
import { MAIN_FORM_ID } from '../database/selfCheck/forms'

/** Creating, joining and leaving plans. */

const MAX_TIMES_PER_MONTH = 300

export default defineEndpoints({
  getUserClockInList: (call) => toSummaries(call).filter(({ planButtonState }) => planButtonState !== PLAN_BUTTON.NONE),

  getUserPlanList: (call) => {
    const summaries = toSummaries(call)
    return {
      personalPlanList: summaries.filter(({ type }) => type === PLAN_TYPE.PERSONAL),
      sharePlanList: summaries.filter(({ type }) => type === PLAN_TYPE.SHARED),
    }
  },

  getCreationPlanList: ({ db, requireUser }) => {
    const { userId } = requireUser()
    const toRow = ({ cateId, name, image }: Template) => ({
      cateId,
      name,
      image,
      status: planFrom(db, userId, cateId) ? 1 : 0,
    })
    const [latestCheck] = getChecksOf(db, { userId })
    const recommendedIds = latestCheck ? (RECOMMENDED[latestCheck.formId] ?? RECOMMENDED[MAIN_FORM_ID]) : []
    return { recommendList: recommendedIds.map((id) => toRow(templateOf(id)!)), allList: templates.map(toRow) }
  },

  getUserPlanInfo: ({ db, fields, requireUser, origin }) => {
    const { cateId, name, image, text } = templateOf(fields.id) ?? rejectRequest('计划模板不存在')
    const plan = planFrom(db, requireUser().userId, cateId)
    return {
      name,
      image,
      content: toHtml(text, origin),
      ...getSettings(plan ?? {}),
      signTime: plan?.hours,
      signFrequency: plan?.frequency,
    }
  },

  addOrUpdatePlanInfo: (call) => {
    const plan = call.fields.planId ? updatePlan(call) : createPlan(call)
    return plan.planId
  },

  getPlanDetails: (call) => {
    const { db } = call
    const userId = call.user?.userId
    const plan = planOf(call)
    const currentDay = today(db, userId)
    const checkInsToday = plan.checkIns.filter(({ day }) => day === currentDay)
    return {
      ...getSettings(plan),
      planName: faceOf(plan).name,
      planImage: faceOf(plan).image,
      cateId: plan.cateId,
      isCreate: Number(plan.creatorId === userId),
      planButtonState: buttonState(db, plan, userId),
      signTime: plan.hours.join(','),
      userName: getPerson(db, plan.creatorId).nickName,
      peopleNum: plan.memberIds.length,
      accomplishNum: new Set(checkInsToday.map((checkIn) => checkIn.userId)).size,
      accomplishDayNum: daysAmong(checkInsOf(plan, userId)),
      userVOList: plan.memberIds
        .map((id) => getPerson(db, id))
        .map(({ headImgUrl, nickName }) => ({ image: headImgUrl, nickname: nickName })),
    }
  },

  verifyPlan: (call) => void keptPlanOf(call),

  addPlan: (call) => {
    const { userId } = call.requireUser()
    const plan = planOf(call)
    if (keeps(plan, userId)) rejectWithCode(ALREADY_JOINED, '您已加入该计划')
    if (planFrom(call.db, userId, plan.cateId)) rejectRequest('您已有同类计划，请先移除')
    plan.memberIds.push(userId)
  },

  /** With `userCode`, the creator removes another member. Without it, the creator deletes the plan, and other members leave it. */
  deletePlan: (call) => {
    const plan = keptPlanOf(call)
    const { userId } = call.requireUser()
    const removedUserId = Number(call.fields.userCode)
    const isCreator = plan.creatorId === userId
    if (removedUserId && !isCreator) rejectRequest('只有创建人可以删除参与者')
    if (removedUserId === plan.creatorId) rejectRequest('不能删除计划创建人')
    if (isCreator && !removedUserId) {
      plan.deleted = true
      return
    }
    const leavingUserId = removedUserId || userId
    if (!keeps(plan, leavingUserId)) rejectRequest('该参与者已不在计划中')
    plan.memberIds = plan.memberIds.filter((id) => id !== leavingUserId)
    plan.checkIns = plan.checkIns.filter((checkIn) => checkIn.userId !== leavingUserId)
  },

  getPlanExplain: ({ origin }) => ({ content: toHtml(RULES, origin) }),
})

function createPlan(call: Call): Plan {
  const { db, fields } = call
  const { userId } = call.requireUser()
  const { cateId } = templateOf(fields.cateId) ?? rejectRequest('计划模板不存在')
  if (planFrom(db, userId, cateId)) rejectRequest('您已添加该计划')
  const signType = Number(fields.signType) === SIGN_TYPE.MONTHLY ? SIGN_TYPE.MONTHLY : SIGN_TYPE.WEEKDAYS
  const frequency = parseNumbers(fields.signFrequency)
  const maxFrequency = signType === SIGN_TYPE.WEEKDAYS ? 7 : MAX_TIMES_PER_MONTH
  const isFrequencyValid = frequency.length > 0 && frequency.every((number) => isBetween(number, 1, maxFrequency))
  if (!isFrequencyValid) rejectRequest('打卡频次有误')
  const plan: Plan = {
    ...parseOptions(call),
    planId: db.createId(),
    cateId,
    creatorId: userId,
    type: Number(fields.type) === PLAN_TYPE.SHARED ? PLAN_TYPE.SHARED : PLAN_TYPE.PERSONAL,
    signType,
    frequency,
    memberIds: [userId],
    checkIns: [],
  }
  plans(db).push(plan)
  return plan
}

function updatePlan(call: Call): Plan {
  const plan = planOf(call)
  if (plan.creatorId !== call.requireUser().userId) rejectRequest('只有创建人可以编辑计划')
  return Object.assign(plan, parseOptions(call))
}

/** Reads the settings that can be changed after the plan was created. */
function parseOptions({ fields }: Call): Options {
  const hours = parseNumbers(fields.signTime)
  const areHoursValid = hours.length === 2 && hours.every((hour) => isBetween(hour, 0, 24)) && hours[0] < hours[1]
  if (hours.length && !areHoursValid) rejectRequest('打卡时间段有误')
  const parseFlag = (name: string) => Number(fields[name] === '1')
  return {
    hours,
    isUpload: parseFlag('isUpload'),
    isSignMany: parseFlag('isSignMany'),
    isAll: parseFlag('isAll'),
  }
}

const parseNumbers = (list = '') => (list ? list.split(',').map(Number) : [])
const isBetween = (number: number, min: number, max: number) =>
  Number.isInteger(number) && number >= min && number <= max

const getSettings = ({ type, signType, isUpload, isSignMany, isAll }: Partial<Plan>) => ({
  type,
  signType,
  isUpload,
  isSignMany,
  isAll,
})

/** The user's plans. */
function toSummaries({ db, user }: Call): Complete<PlanSummary>[] {
  return plansOf(db, user?.userId).map((plan) => ({
    planId: plan.planId,
    name: faceOf(plan).name,
    image: faceOf(plan).image,
    type: plan.type,
    dayNum: daysAmong(checkInsOf(plan, user?.userId)),
    signTime: plan.hours.join(','),
    isUpload: plan.isUpload,
    planButtonState: buttonState(db, plan, user?.userId),
  }))
}
