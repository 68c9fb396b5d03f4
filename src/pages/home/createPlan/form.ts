/** The form in which the user creates or edits a plan, and how it is converted from and to the server's fields. */

import { PLAN_TYPE, PLAN_SCHEDULE, type PlanTemplateDetail } from '@/apis/records/plans'
import { keepDigits } from '@/components/form/text'
import type { CodeOf } from '@/utils/codes'
import { toList } from '@/utils/lists'

export const WEEKDAYS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((label, i) => ({
  value: i + 1,
  label,
}))
const ALL_WEEKDAYS = WEEKDAYS.map(({ value }) => value)
const MAX_TIMES_PER_MONTH = 300

interface PlanForm {
  planType: CodeOf<typeof PLAN_TYPE>
  schedule: CodeOf<typeof PLAN_SCHEDULE>
  /** For `PLAN_SCHEDULE.WEEKDAYS`: the days on which the plan is due. 1 is Monday. */
  weekdays: number[]
  /** For `PLAN_SCHEDULE.MONTHLY`: the text of the input. */
  timesPerMonth: string
  /** Whether the plan only accepts check-ins between the two `hours`. If not, the `hours` have no effect. */
  limitsHours: boolean
  /** The first hour and the last, such as `[8, 20]`. */
  hours: number[]
  requiresPicture: boolean
  allowsSeveralPerDay: boolean
  /** Whether all members of a shared plan can invite others, and not only its creator. */
  allowsMembersToInvite: boolean
}

/** Fills the form with the settings of a plan. Missing settings are replaced by defaults. */
export function toPlanForm(settings: PlanTemplateDetail): PlanForm {
  const schedule = settings.signType || PLAN_SCHEDULE.WEEKDAYS
  const hours = toList(settings.signTime).map(Number)
  const limitsHours = hours.length > 0

  // Depending on the schedule, `signFrequency` contains either the weekdays or only the number of times per month.
  const frequency = toList(settings.signFrequency).map(Number)
  const isMonthly = schedule === PLAN_SCHEDULE.MONTHLY
  const weekdays = isMonthly || frequency.length === 0 ? ALL_WEEKDAYS : frequency
  const [timesPerMonth = 1] = isMonthly ? frequency : []

  return {
    planType: settings.type || PLAN_TYPE.PERSONAL,
    schedule,
    weekdays,
    timesPerMonth: String(timesPerMonth),
    limitsHours,
    hours: limitsHours ? hours : [0, 0],
    requiresPicture: Boolean(settings.isUpload),
    allowsSeveralPerDay: Boolean(settings.isSignMany),
    allowsMembersToInvite: Boolean(settings.isAll),
  }
}

/** Adds a day or removes it. The last remaining day can't be removed. */
export function toggleWeekday(weekdays: number[], day: number): number[] {
  if (!weekdays.includes(day)) return [...weekdays, day].sort((a, b) => a - b)
  return weekdays.length > 1 ? weekdays.filter((weekday) => weekday !== day) : weekdays
}

/** Keeps only the digits of the user's input, and limits the number to the maximum. */
export function cleanTimesPerMonth(input: string): string {
  const digits = keepDigits(input)
  if (!digits) return ''
  return String(Math.min(Number(digits), MAX_TIMES_PER_MONTH))
}

/** Returns a message for the user if the plan can't be saved like this. */
export function getFormError(form: PlanForm): string | undefined {
  const [start, end] = form.hours
  if (form.schedule === PLAN_SCHEDULE.MONTHLY && !Number(form.timesPerMonth)) return '请输入打卡次数'
  if (form.limitsHours && start > end) return '起始时间不能大于结束时间'
  if (form.limitsHours && start === end) return '起始时间不能等于结束时间'
  return undefined
}

/** Returns the settings in the form in which the server expects them. */
export const toRequestFields = (form: PlanForm) => ({
  signType: form.schedule,
  signFrequency: form.schedule === PLAN_SCHEDULE.MONTHLY ? Number(form.timesPerMonth) : form.weekdays.join(','),
  type: form.planType,
  isUpload: Number(form.requiresPicture),
  isSignMany: Number(form.allowsSeveralPerDay),
  isAll: Number(form.allowsMembersToInvite),
  signTime: form.limitsHours ? form.hours.join(',') : '',
})
