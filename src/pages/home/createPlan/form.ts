import { PLAN_TYPE, PLAN_SCHEDULE, type PlanTemplateDetail } from '@/apis/records/plans'
import { keepDigits } from '@/components/form/text'

export const WEEKDAYS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((label, i) => ({
  value: i + 1,
  label,
}))
const MAX_TIMES_PER_MONTH = 300

interface PlanForm {
  type: number
  signType: number
  /** For `PLAN_SCHEDULE.WEEKDAYS`: the days on which the plan is due. 1 is Monday. */
  weekdays: number[]
  /** For `PLAN_SCHEDULE.MONTHLY`: the text of the input. */
  timesPerMonth: string
  /** The plan only accepts check-ins between the two `hours`. */
  limitsHours: boolean
  hours: number[]
  // The following names are the server's, see `PlanTemplateDetail`.
  isUpload: boolean
  isSignMany: boolean
  isAll: boolean
}

/** Fills the form with the settings of a plan. Missing settings are replaced by defaults. */
export function toPlanForm(info: PlanTemplateDetail): PlanForm {
  const signType = info.signType || PLAN_SCHEDULE.WEEKDAYS
  const isMonthly = signType === PLAN_SCHEDULE.MONTHLY
  const frequency = info.signFrequency?.length ? info.signFrequency.map(Number) : undefined
  const hours = info.signTime?.length ? info.signTime.map(Number) : undefined
  return {
    type: info.type || PLAN_TYPE.PERSONAL,
    signType,
    weekdays: frequency && !isMonthly ? frequency : WEEKDAYS.map(({ value }) => value),
    timesPerMonth: String(frequency && isMonthly ? frequency[0] : 1),
    limitsHours: Boolean(hours),
    hours: hours ?? [0, 0],
    isUpload: Boolean(info.isUpload),
    isSignMany: Boolean(info.isSignMany),
    isAll: Boolean(info.isAll),
  }
}

/** Adds a day or removes it. The last remaining day can't be removed. */
export function toggleWeekday(weekdays: number[], day: number): number[] {
  if (!weekdays.includes(day)) return [...weekdays, day].sort()
  return weekdays.length > 1 ? weekdays.filter((weekday) => weekday !== day) : weekdays
}

/** Removes everything but digits from the user's input, and replaces numbers that are too high by the maximum. */
export function cleanTimesPerMonth(input: string): string {
  const digits = keepDigits(input)
  if (!digits) return ''
  return String(Math.min(Number(digits), MAX_TIMES_PER_MONTH))
}

/** Returns a message for the user if the plan can't be saved like this. */
export function getFormError(form: PlanForm): string | undefined {
  const [start, end] = form.hours
  if (form.signType === PLAN_SCHEDULE.MONTHLY && !Number(form.timesPerMonth)) return '请输入打卡次数'
  if (form.limitsHours && start > end) return '起始时间不能大于结束时间'
  if (form.limitsHours && start === end) return '起始时间不能等于结束时间'
  return undefined
}

/** The fields that the server expects. */
export const toRequestFields = (form: PlanForm) => ({
  signType: form.signType,
  signFrequency: form.signType === PLAN_SCHEDULE.MONTHLY ? Number(form.timesPerMonth) : form.weekdays.join(','),
  type: form.type,
  isUpload: Number(form.isUpload),
  isSignMany: Number(form.isSignMany),
  isAll: Number(form.isAll),
  signTime: form.limitsHours ? form.hours.join(',') : '',
})
