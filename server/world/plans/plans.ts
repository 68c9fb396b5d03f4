import { BUTTON, PLAN_TYPE, SIGN_TYPE } from '../../../src/apis/records/plans'
import { sameMonth, today, weekdayOf } from './days'
import type { CheckIn, Plan } from './plan'
import { seedPlans } from './seeds'
import { DROPS, templateOf } from './templates'
import { refuse, type Call } from '../../core/family'
import { slice, type World } from '../../core/world'

/** Plans and their check-ins. States, days, marks and drops are all read off the check-ins. */
export const plans = slice(seedPlans)

const EXPIRED = 380012

export const livePlans = (world: World) => plans(world).filter(({ deleted }) => !deleted)
export const keeps = (plan: Plan, userId = 0) => plan.memberIds.includes(userId)
export const plansOf = (world: World, userId?: number) => livePlans(world).filter((plan) => keeps(plan, userId))
/** A member keeps at most one plan of each template. */
export const planFrom = (world: World, userId: number | undefined, cateId: number) =>
  plansOf(world, userId).find((plan) => plan.cateId === cateId)
export const faceOf = (plan: Plan) => templateOf(plan.cateId)!

/** The plan that a call names. Anybody may see a shared one. */
export function planOf({ world, fields, member }: Call): Plan {
  const plan = plans(world).find(({ planId }) => planId === Number(fields.planId)) ?? refuse(1, '计划不存在')
  if (plan.deleted) refuse(EXPIRED, '该计划已被删除')
  return plan.type === PLAN_TYPE.SHARED || keeps(plan, member?.userId) ? plan : refuse(1, '计划不存在')
}

/** The same, where the caller has to be one of its members. */
export function keptPlanOf(call: Call): Plan {
  const { userId } = call.me()
  const plan = planOf(call)
  return keeps(plan, userId) ? plan : refuse(1, '您未加入该计划')
}

export const checkInsOf = (plan: Plan, userId?: number) => plan.checkIns.filter((one) => one.userId === userId)
export const daysAmong = (checkIns: CheckIn[]) => new Set(checkIns.map(({ day }) => day)).size

export function dropsOf(plan: Plan, userId: number): number {
  const own = checkInsOf(plan, userId)
  const days = daysAmong(own)
  return days * DROPS.FIRST + (own.length - days) * DROPS.FURTHER
}

export function buttonState(world: World, plan: Plan, userId?: number): number {
  if (!keeps(plan, userId)) return BUTTON.JOIN
  const now = today(world, userId)
  const own = checkInsOf(plan, userId)
  const due =
    plan.signType === SIGN_TYPE.WEEKDAYS
      ? plan.frequency.includes(weekdayOf(now))
      : own.filter(({ day }) => sameMonth(day, now)).length < plan.frequency[0]
  if (own.some(({ day }) => day === now)) return due && plan.isSignMany ? BUTTON.AGAIN : BUTTON.DONE
  return due ? BUTTON.DUE : BUTTON.NONE
}

/** For the home tab's badge: whether the member has plans, and how many still wait today. */
export function targetsToday(world: World, userId?: number) {
  const kept = userId ? plansOf(world, userId) : []
  return {
    haveGoal: kept.length > 0,
    goalCount: kept.filter((plan) => buttonState(world, plan, userId) === BUTTON.DUE).length,
  }
}
