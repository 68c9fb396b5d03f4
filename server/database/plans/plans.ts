import { PLAN_BUTTON, PLAN_TYPE, SIGN_TYPE } from '../../../src/apis/records/plans'
import { sameMonth, today, weekdayOf } from './days'
import type { CheckIn, Plan } from './plan'
import { seedPlans } from './seeds'
import { DROPS, templateOf } from './templates'
import { rejectRequest, rejectWithCode, type Call } from '../../core/endpoints'
import { defineTable, type Database } from '../../core/database'

/** Plans and their check-ins. States, days, marks and drops are all read off the check-ins. */
export const plans = defineTable(seedPlans)

const EXPIRED = 380012

export const livePlans = (db: Database) => plans(db).filter(({ deleted }) => !deleted)
export const keeps = (plan: Plan, userId = 0) => plan.memberIds.includes(userId)
export const plansOf = (db: Database, userId?: number) => livePlans(db).filter((plan) => keeps(plan, userId))
/** A member keeps at most one plan of each template. */
export const planFrom = (db: Database, userId: number | undefined, cateId: number) =>
  plansOf(db, userId).find((plan) => plan.cateId === cateId)
export const faceOf = (plan: Plan) => templateOf(plan.cateId)!

/** The plan that a call names. Anybody may see a shared one. */
export function planOf({ db, fields, user }: Call): Plan {
  const plan = plans(db).find(({ planId }) => planId === Number(fields.planId)) ?? rejectRequest('计划不存在')
  if (plan.deleted) rejectWithCode(EXPIRED, '该计划已被删除')
  return plan.type === PLAN_TYPE.SHARED || keeps(plan, user?.userId) ? plan : rejectRequest('计划不存在')
}

/** The same, where the caller has to be one of its members. */
export function keptPlanOf(call: Call): Plan {
  const { userId } = call.requireUser()
  const plan = planOf(call)
  return keeps(plan, userId) ? plan : rejectRequest('您未加入该计划')
}

export const checkInsOf = (plan: Plan, userId?: number) => plan.checkIns.filter((one) => one.userId === userId)
export const daysAmong = (checkIns: CheckIn[]) => new Set(checkIns.map(({ day }) => day)).size

export function dropsOf(plan: Plan, userId: number): number {
  const own = checkInsOf(plan, userId)
  const days = daysAmong(own)
  return days * DROPS.FIRST + (own.length - days) * DROPS.FURTHER
}

export function buttonState(db: Database, plan: Plan, userId?: number): number {
  if (!keeps(plan, userId)) return PLAN_BUTTON.JOIN
  const now = today(db, userId)
  const own = checkInsOf(plan, userId)
  const due =
    plan.signType === SIGN_TYPE.WEEKDAYS
      ? plan.frequency.includes(weekdayOf(now))
      : own.filter(({ day }) => sameMonth(day, now)).length < plan.frequency[0]
  if (own.some(({ day }) => day === now)) return due && plan.isSignMany ? PLAN_BUTTON.AGAIN : PLAN_BUTTON.DONE
  return due ? PLAN_BUTTON.DUE : PLAN_BUTTON.NONE
}

/** For the home tab's badge: whether the member has plans, and how many still wait today. */
export function targetsToday(db: Database, userId?: number) {
  const kept = userId ? plansOf(db, userId) : []
  return {
    haveGoal: kept.length > 0,
    goalCount: kept.filter((plan) => buttonState(db, plan, userId) === PLAN_BUTTON.DUE).length,
  }
}
