import { PLAN_TYPE, SIGN_TYPE, type PlanInfo } from '@/apis/records/plans'
import { digitsOnly } from '@/components/form/text'

export const WEEKDAYS = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((label, i) => ({
  value: i + 1,
  label,
}))
const MOST_A_MONTH = 300

interface PlanForm {
  type: number
  signType: number
  weekdays: number[]
  /** How often in a month, as typed. */
  count: string
  /** Check-ins are taken only between the `hours`. */
  timed: boolean
  hours: number[]
  isUpload: boolean
  isSignMany: boolean
  isAll: boolean
}

export function formOf(info: PlanInfo): PlanForm {
  const signType = info.signType || SIGN_TYPE.WEEKDAYS
  const monthly = signType === SIGN_TYPE.MONTHLY
  const frequency = info.signFrequency?.length ? info.signFrequency.map(Number) : undefined
  const hours = info.signTime?.length ? info.signTime.map(Number) : undefined
  return {
    type: info.type || PLAN_TYPE.PERSONAL,
    signType,
    weekdays: frequency && !monthly ? frequency : WEEKDAYS.map(({ value }) => value),
    count: String(frequency && monthly ? frequency[0] : 1),
    timed: Boolean(hours),
    hours: hours ?? [0, 0],
    isUpload: Boolean(info.isUpload),
    isSignMany: Boolean(info.isSignMany),
    isAll: Boolean(info.isAll),
  }
}

/** The last chosen day stays. */
export function toggled(weekdays: number[], day: number): number[] {
  if (!weekdays.includes(day)) return [...weekdays, day].sort()
  return weekdays.length > 1 ? weekdays.filter((one) => one !== day) : weekdays
}

export function countOf(typed: string): string {
  const digits = digitsOnly(typed)
  return digits && String(Math.min(Number(digits), MOST_A_MONTH))
}

export function complaintAbout({ signType, count, timed, hours: [start, end] }: PlanForm): string | undefined {
  if (signType === SIGN_TYPE.MONTHLY && !Number(count)) return '请输入打卡次数'
  if (timed && start > end) return '起始时间不能大于结束时间'
  if (timed && start === end) return '起始时间不能等于结束时间'
}

/** As the server takes them. */
export const settingsOf = (form: PlanForm) => ({
  signType: form.signType,
  signFrequency: form.signType === SIGN_TYPE.MONTHLY ? Number(form.count) : form.weekdays.join(','),
  type: form.type,
  isUpload: Number(form.isUpload),
  isSignMany: Number(form.isSignMany),
  isAll: Number(form.isAll),
  signTime: form.timed ? form.hours.join(',') : '',
})
