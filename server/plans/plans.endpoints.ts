import { ALREADY_JOINED, BUTTON, PLAN_TYPE, SIGN_TYPE, type PlanSummary } from '../../src/apis/records/plans'
import { today } from '../world/plans/days'
import type { Options, Plan } from '../world/plans/plan'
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
} from '../world/plans/plans'
import { RECOMMENDED, RULES, templateOf, templates, type Template } from '../world/plans/templates'
import { personOf } from '../world/circle/people'
import { family, refuse, type Call, type Said } from '../core/family'
import { html } from '../world/lessons/texts/html'
import { checksOf } from '../world/selfCheck/checks'
import { MAIN_FORM } from '../world/selfCheck/forms'

/** Making, joining and leaving plans. */

const MOST_A_MONTH = 300
const numbers = (text = '') => (text ? text.split(',').map(Number) : [])
const within = (least: number, most: number) => (value: number) =>
  Number.isInteger(value) && value >= least && value <= most

function optionsOf({ fields }: Call): Options {
  const hours = numbers(fields.signTime)
  const sound = hours.length === 2 && hours.every(within(0, 24)) && hours[0] < hours[1]
  if (hours.length && !sound) refuse(1, '打卡时间段有误')
  const flag = (name: string) => Number(fields[name] === '1')
  return { hours, isUpload: flag('isUpload'), isSignMany: flag('isSignMany'), isAll: flag('isAll') }
}

function create(call: Call): Plan {
  const { world, fields } = call
  const { userId } = call.me()
  const { cateId } = templateOf(fields.cateId) ?? refuse(1, '计划模板不存在')
  if (planFrom(world, userId, cateId)) refuse(1, '您已添加该计划')
  const signType = Number(fields.signType) === SIGN_TYPE.MONTHLY ? SIGN_TYPE.MONTHLY : SIGN_TYPE.WEEKDAYS
  const frequency = numbers(fields.signFrequency)
  const most = signType === SIGN_TYPE.WEEKDAYS ? 7 : MOST_A_MONTH
  if (!frequency.length || !frequency.every(within(1, most))) refuse(1, '打卡频次有误')
  const plan: Plan = {
    ...optionsOf(call),
    planId: world.id(),
    cateId,
    creatorId: userId,
    type: Number(fields.type) === PLAN_TYPE.SHARED ? PLAN_TYPE.SHARED : PLAN_TYPE.PERSONAL,
    signType,
    frequency,
    memberIds: [userId],
    checkIns: [],
  }
  plans(world).push(plan)
  return plan
}

function edit(call: Call): Plan {
  const plan = planOf(call)
  if (plan.creatorId !== call.me().userId) refuse(1, '只有创建人可以编辑计划')
  return Object.assign(plan, optionsOf(call))
}

function summaries({ world, member }: Call): Said<PlanSummary>[] {
  return plansOf(world, member?.userId).map((plan) => ({
    planId: plan.planId,
    name: faceOf(plan).name,
    image: faceOf(plan).image,
    type: plan.type,
    dayNum: daysAmong(checkInsOf(plan, member?.userId)),
    signTime: plan.hours.join(','),
    isUpload: plan.isUpload,
    planButtonState: buttonState(world, plan, member?.userId),
  }))
}

const settingsOf = ({ type, signType, isUpload, isSignMany, isAll }: Partial<Plan>) => ({
  type,
  signType,
  isUpload,
  isSignMany,
  isAll,
})

export default family({
  getUserClockInList: (call) => summaries(call).filter(({ planButtonState }) => planButtonState !== BUTTON.NONE),

  getUserPlanList: (call) => {
    const all = summaries(call)
    return {
      personalPlanList: all.filter(({ type }) => type === PLAN_TYPE.PERSONAL),
      sharePlanList: all.filter(({ type }) => type === PLAN_TYPE.SHARED),
    }
  },

  getCreationPlanList: ({ world, me }) => {
    const { userId } = me()
    const row = ({ cateId, name, image }: Template) => ({
      cateId,
      name,
      image,
      status: planFrom(world, userId, cateId) ? 1 : 0,
    })
    const [latest] = checksOf(world, { userId })
    const recommended = latest ? (RECOMMENDED[latest.formId] ?? RECOMMENDED[MAIN_FORM]) : []
    return { recommendList: recommended.map((id) => row(templateOf(id)!)), allList: templates.map(row) }
  },

  getUserPlanInfo: ({ world, fields, me, origin }) => {
    const { cateId, name, image, text } = templateOf(fields.id) ?? refuse(1, '计划模板不存在')
    const plan = planFrom(world, me().userId, cateId)
    return {
      name,
      image,
      content: html(text, origin),
      ...settingsOf(plan ?? {}),
      signTime: plan?.hours,
      signFrequency: plan?.frequency,
    }
  },

  addOrUpdatePlanInfo: (call) => (call.fields.planId ? edit(call) : create(call)).planId,

  getPlanDetails: (call) => {
    const { world } = call
    const userId = call.member?.userId
    const plan = planOf(call)
    const now = today(world, userId)
    return {
      ...settingsOf(plan),
      planName: faceOf(plan).name,
      planImage: faceOf(plan).image,
      cateId: plan.cateId,
      isCreate: Number(plan.creatorId === userId),
      planButtonState: buttonState(world, plan, userId),
      signTime: plan.hours.join(','),
      userName: personOf(world, plan.creatorId).nickName,
      peopleNum: plan.memberIds.length,
      accomplishNum: new Set(plan.checkIns.filter(({ day }) => day === now).map((one) => one.userId)).size,
      accomplishDayNum: daysAmong(checkInsOf(plan, userId)),
      userVOList: plan.memberIds
        .map((id) => personOf(world, id))
        .map(({ headImgUrl, nickName }) => ({ image: headImgUrl, nickname: nickName })),
    }
  },

  verifyPlan: (call) => void keptPlanOf(call),

  addPlan: (call) => {
    const { userId } = call.me()
    const plan = planOf(call)
    if (keeps(plan, userId)) refuse(ALREADY_JOINED, '您已加入该计划')
    if (planFrom(call.world, userId, plan.cateId)) refuse(1, '您已有同类计划，请先移除')
    plan.memberIds.push(userId)
  },

  // Three things in one: the creator deletes the plan or removes `userCode`, anybody else leaves.
  deletePlan: (call) => {
    const plan = keptPlanOf(call)
    const { userId } = call.me()
    const removed = Number(call.fields.userCode)
    const isCreator = plan.creatorId === userId
    if (removed && !isCreator) refuse(1, '只有创建人可以删除参与者')
    if (removed === plan.creatorId) refuse(1, '不能删除计划创建人')
    if (isCreator && !removed) {
      plan.deleted = true
      return
    }
    const leaving = removed || userId
    if (!keeps(plan, leaving)) refuse(1, '该参与者已不在计划中')
    plan.memberIds = plan.memberIds.filter((id) => id !== leaving)
    plan.checkIns = plan.checkIns.filter((one) => one.userId !== leaving)
  },

  getPlanExplain: ({ origin }) => ({ content: html(RULES, origin) }),
})
