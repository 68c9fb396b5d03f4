import { PLAN_TYPE, SIGN_TYPE, type PlanInfo } from '@/apis/records/plans'
import { keepDigits } from '@/components/form/text'

export const WEEKDAYS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((label, i) => ({
  value: i + 1,
  label,
}))
const MAX_TIMES_PER_MONTH = 300

interface PlanForm {
  type: number
  signType: number
  /** The days on which to check in, for `SIGN_TYPE.WEEKDAYS`. */
  weekdays: number[]
  /** As the user has entered it, for `SIGN_TYPE.MONTHLY`. */
  timesPerMonth: string
  /** Check-ins are accepted only between the two `hours`. */
  limitsHours: boolean
  hours: number[]
  isUpload: boolean
  isSignMany: boolean
  isAll: boolean
}

/** Fills the form with a plan's settings, or with defaults. */
export function toPlanForm(info: PlanInfo): PlanForm {
  const signType = info.signType || SIGN_TYPE.WEEKDAYS
  const isMonthly = signType === SIGN_TYPE.MONTHLY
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

/** Returns the digits of the user's input, limited to the maximum. */
export function cleanTimesPerMonth(input: string): string {
  const digits = keepDigits(input)
  return digits && String(Math.min(Number(digits), MAX_TIMES_PER_MONTH))
}

/** Returns a message for the user if the plan can't be saved like this. */
export function getFormError(form: PlanForm): string | undefined {
  const [start, end] = form.hours
  if (form.signType === SIGN_TYPE.MONTHLY && !Number(form.timesPerMonth)) return '请输入打卡次数'
  if (form.limitsHours && start > end) return '起始时间不能大于结束时间'
  if (form.limitsHours && start === end) return '起始时间不能等于结束时间'
  return undefined
}

/** The fields that the server expects. */
export const toRequestFields = (form: PlanForm) => ({
  signType: form.signType,
  signFrequency: form.signType === SIGN_TYPE.MONTHLY ? Number(form.timesPerMonth) : form.weekdays.join(','),
  type: form.type,
  isUpload: Number(form.isUpload),
  isSignMany: Number(form.isSignMany),
  isAll: Number(form.isAll),
  signTime: form.limitsHours ? form.hours.join(',') : '',
})
