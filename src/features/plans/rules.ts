import { BUTTON, PLAN_TYPE, SIGN_TYPE, type PlanDetail, type PlanMember } from '@/apis/records/plans'
import { add0 } from '@/utils/dates'

export const hourLabel = (hour: number) => `${add0(hour)}:00`

export const hoursLabel = (hours: number[]) => hours.map(hourLabel).join('-')

const hoursOf = (signTime: string) => signTime.split(',').map(Number)

/** "8,20" as "08:00-20:00". */
export const windowLabel = (signTime?: string) => (signTime ? hoursLabel(hoursOf(signTime)) : '任意')

/** The window closes as its last hour begins. */
export function isOpen(signTime: string | undefined, hour = new Date().getHours()): boolean {
  if (!signTime) return true
  const [start, end] = hoursOf(signTime)
  return start <= hour && hour < end
}

/** Tells the server which day it is for the member. */
export const timeDifference = () => new Date().getTimezoneOffset() * 60_000

const BUTTON_TEXTS: Partial<Record<number, string>> = {
  [BUTTON.DUE]: '打卡',
  [BUTTON.DONE]: '已打卡',
  [BUTTON.AGAIN]: '再次打卡',
  [BUTTON.JOIN]: '加入',
}

/** On a plan's page; without a text there is no button. */
export const buttonText = (state = 0) => BUTTON_TEXTS[state]

/** In today's list every row has one. */
export const rowButtonText = (state?: number) =>
  buttonText(state === BUTTON.DUE || state === BUTTON.DONE ? state : BUTTON.AGAIN)

/** What the button says right after a check-in, until the server has told it. */
export const checkedIn = <T extends { planButtonState?: number; isSignMany?: unknown }>(plan: T): T => ({
  ...plan,
  planButtonState: plan.isSignMany || plan.planButtonState === BUTTON.AGAIN ? BUTTON.AGAIN : BUTTON.DONE,
})

export const isOutsider = (plan?: PlanDetail) => plan?.planButtonState === BUTTON.JOIN

/** WebKit breaks no line at “｜” alone. */
const MAY_BREAK = '\u200b'

export function factsOf(plan: PlanDetail): Record<string, string> {
  const switches = [
    plan.isUpload && '打卡须上传图片',
    plan.isSignMany && '每天可多次打卡',
    plan.isAll && '所有人均可邀请',
  ]
  return {
    '计划类型：': plan.type === PLAN_TYPE.PERSONAL ? '个人' : '共享',
    '打卡频次：': plan.signType === SIGN_TYPE.WEEKDAYS ? '固定' : '按月',
    '打卡时间段：': windowLabel(plan.signTime),
    '个性化设置：': switches.filter(Boolean).join(`｜${MAY_BREAK}`) || '无',
  }
}

const SEATS = 5

/** The row of members: the empty seats invite, and the last one is always empty. */
export const seatsOf = (members: PlanMember[] = []): Array<PlanMember | undefined> =>
  Array.from({ length: SEATS }, (_, seat) => (seat < SEATS - 1 ? members[seat] : undefined))
