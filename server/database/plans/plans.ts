/**
 * Access to the plans in the database, and what the server calculates from their check-ins: days, drops and the state
 * of the button.
 */

import { PLAN_BUTTON, PLAN_TYPE, PLAN_SCHEDULE } from '../../../src/apis/records/plans'
import type { CodeOf } from '../../../src/utils/codes'
import { defineTable, type Database } from '../../core/database'
import { throwRejection, throwRejectionWithCode, type Call } from '../../core/endpoints'
import { getToday, getWeekday, isSameMonth, type Day } from './days'
import type { CheckIn, Plan } from './plan'
import { createSeedPlans } from './seeds'
import { findTemplate } from './templates'

/** When the app receives this code, it shows the message and opens the home page. */
const PLAN_DELETED_ERROR = 380012

/** Drops (水滴) are the points that members get for their check-ins. */
export const DROPS = { FIRST_OF_DAY: 5, REPEATED: 1 }

/** Returns all plans, even deleted ones. Most callers need `getExistingPlans`. */
export const getAllPlans = defineTable(createSeedPlans)

export const getExistingPlans = (db: Database) => getAllPlans(db).filter(({ isDeleted }) => !isDeleted)

/** Whether a user is a member of the plan. Guests, whose id is `undefined`, never are. */
export const isMember = (plan: Plan, userId: number | undefined) =>
  userId !== undefined && plan.memberIds.includes(userId)

/** Returns the plans that the user has created or joined. */
export const getUserPlans = (db: Database, userId: number | undefined) =>
  getExistingPlans(db).filter((plan) => isMember(plan, userId))

/** Finds the plan with this template that the user has created or joined. There is at most one. */
export const findPlanByTemplate = (db: Database, userId: number | undefined, templateId: number) =>
  getUserPlans(db, userId).find((plan) => plan.templateId === templateId)

/** Every plan has a template, because templates are never deleted. */
export const getTemplate = (plan: Plan) => findTemplate(plan.templateId)!

/**
 * Returns the plan that the app has requested. Rejects the call if the user can't see the plan. Everybody can see
 * shared plans.
 */
export function getRequestedPlan({ db, fields, user }: Call): Plan {
  const plan = getAllPlans(db).find(({ planId }) => planId === Number(fields.planId)) ?? throwRejection('计划不存在')
  if (plan.isDeleted) throwRejectionWithCode(PLAN_DELETED_ERROR, '该计划已被删除')
  const isVisible = plan.type === PLAN_TYPE.SHARED || isMember(plan, user?.userId)
  if (!isVisible) throwRejection('计划不存在')
  return plan
}

/** Returns the plan that the app has requested. Rejects the call if the user isn't a member of the plan. */
export function getRequestedPlanAsMember(call: Call): Plan {
  const { userId } = call.requireUser()
  const plan = getRequestedPlan(call)
  if (!isMember(plan, userId)) throwRejection('您未加入该计划')
  return plan
}

export const getUserCheckIns = (plan: Plan, userId: number | undefined) =>
  plan.checkIns.filter((checkIn) => checkIn.userId === userId)

/** Counts the days on which there are check-ins. */
export const countDays = (checkIns: CheckIn[]) => new Set(checkIns.map(({ day }) => day)).size

export function countDrops(plan: Plan, userId: number): number {
  const checkIns = getUserCheckIns(plan, userId)
  const dayCount = countDays(checkIns)
  const repeatedCount = checkIns.length - dayCount
  return dayCount * DROPS.FIRST_OF_DAY + repeatedCount * DROPS.REPEATED
}

/**
 * Returns what the plan's button offers to the user today. This doesn't depend on the hours of the plan, which the app
 * checks itself.
 */
export function getButtonState(db: Database, plan: Plan, userId: number | undefined): CodeOf<typeof PLAN_BUTTON> {
  if (!isMember(plan, userId)) return PLAN_BUTTON.JOIN
  const today = getToday(db, userId)
  const ownCheckIns = getUserCheckIns(plan, userId)
  const isScheduled = isScheduledToday(plan, ownCheckIns, today)
  const hasCheckedIn = ownCheckIns.some(({ day }) => day === today)
  if (!hasCheckedIn) return isScheduled ? PLAN_BUTTON.DUE : PLAN_BUTTON.NONE
  const canRepeat = isScheduled && plan.allowsRepeatedCheckIns
  return canRepeat ? PLAN_BUTTON.AGAIN : PLAN_BUTTON.DONE
}

/**
 * Whether the schedule of the plan allows check-ins today. A monthly plan allows them until the user has checked in
 * often enough in this month.
 */
function isScheduledToday(plan: Plan, ownCheckIns: CheckIn[], today: Day): boolean {
  if (plan.schedule === PLAN_SCHEDULE.WEEKDAYS) return plan.weekdays.includes(getWeekday(today))
  const checkInsThisMonth = ownCheckIns.filter(({ day }) => isSameMonth(day, today))
  return checkInsThisMonth.length < plan.timesPerMonth
}

/**
 * Returns whether the user has plans, and how many of them are still to be done today. The home tab shows this as a
 * badge. The names of the fields are the app's, which calls plans goals here.
 */
export function getPlanSummary(db: Database, userId: number | undefined) {
  const ownPlans = getUserPlans(db, userId)
  const duePlans = ownPlans.filter((plan) => getButtonState(db, plan, userId) === PLAN_BUTTON.DUE)
  return { haveGoal: ownPlans.length > 0, goalCount: duePlans.length }
}
