import { PLAN_BUTTON, PLAN_TYPE, PLAN_SCHEDULE, type PlanDetail, type PlanMember } from '@/apis/records/plans'
import { formatCheckInHours } from './checkInHours'

const BUTTON_TEXTS: Partial<Record<number, string>> = {
  [PLAN_BUTTON.DUE]: '打卡',
  [PLAN_BUTTON.DONE]: '已打卡',
  [PLAN_BUTTON.AGAIN]: '再次打卡',
  [PLAN_BUTTON.JOIN]: '加入',
}
/** How many slots for members the page of a shared plan shows, including the free ones. */
const MEMBER_SLOT_COUNT = 5
/** Allows a line break after "｜". Safari doesn't break the line there by itself. */
const ZERO_WIDTH_SPACE = '\u200b'

/** The text of the button on a plan's page. Returns `undefined` if there is no button. */
export const getButtonText = (state = 0) => BUTTON_TEXTS[state]

/**
 * The text of the button in the list of today's plans. There, every plan has a button: a plan that is neither due nor
 * done can be checked in again.
 */
export function getRowButtonText(state?: number) {
  const hasOwnText = state === PLAN_BUTTON.DUE || state === PLAN_BUTTON.DONE
  return getButtonText(hasOwnText ? state : PLAN_BUTTON.AGAIN)
}

/** Returns the plan as it is after a check-in. Pages show this until they have loaded the plan again. */
export function applyCheckIn<T extends Pick<PlanDetail, 'planButtonState' | 'isSignMany'>>(plan: T): T {
  const allowsAnother = plan.isSignMany || plan.planButtonState === PLAN_BUTTON.AGAIN
  return { ...plan, planButtonState: allowsAnother ? PLAN_BUTTON.AGAIN : PLAN_BUTTON.DONE }
}

/** Whether the user isn't a member of the plan. The server then sends the button for joining. */
export const isOutsider = (plan?: PlanDetail) => plan?.planButtonState === PLAN_BUTTON.JOIN

/** The plan's settings as the page shows them: the labels with their values. */
export function describePlan(plan: PlanDetail): Record<string, string> {
  const options = [
    plan.isUpload && '打卡须上传图片',
    plan.isSignMany && '每天可多次打卡',
    plan.isAll && '所有人均可邀请',
  ]
  return {
    '计划类型：': plan.type === PLAN_TYPE.PERSONAL ? '个人' : '共享',
    '打卡频次：': plan.signType === PLAN_SCHEDULE.WEEKDAYS ? '固定' : '按月',
    '打卡时间段：': formatCheckInHours(plan.signTime),
    '个性化设置：': options.filter(Boolean).join(`｜${ZERO_WIDTH_SPACE}`) || '无',
  }
}

/**
 * Fills the slots with the first members of a shared plan. The last slot is always free. Free slots are `undefined`.
 */
export function getMemberSlots(members: PlanMember[] = []): Array<PlanMember | undefined> {
  const shownMembers = members.slice(0, MEMBER_SLOT_COUNT - 1)
  return Array.from({ length: MEMBER_SLOT_COUNT }, (_, slot) => shownMembers[slot])
}
