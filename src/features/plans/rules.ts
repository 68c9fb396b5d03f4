/** How pages show a plan to the user: its button, its settings and its members. */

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
export const getButtonText = (state: number = PLAN_BUTTON.NONE) => BUTTON_TEXTS[state]

/**
 * The text of the button in the list of today's plans. There, every plan has a button. Unless the plan is due or done,
 * the button offers another check-in.
 */
export function getRowButtonText(state?: number) {
  const isDueOrDone = state === PLAN_BUTTON.DUE || state === PLAN_BUTTON.DONE
  return getButtonText(isDueOrDone ? state : PLAN_BUTTON.AGAIN)
}

/** Returns the plan as it is after a check-in. Pages show this until they have loaded the plan again. */
export function applyCheckIn<T extends Pick<PlanDetail, 'planButtonState' | 'isSignMany'>>(plan: T): T {
  // In lists, plans have no `isSignMany`. But if this wasn't the first check-in today, another one is possible, too.
  const allowsAnother = plan.isSignMany || plan.planButtonState === PLAN_BUTTON.AGAIN
  return { ...plan, planButtonState: allowsAnother ? PLAN_BUTTON.AGAIN : PLAN_BUTTON.DONE }
}

/** Whether the user isn't a member of the plan. The server then sends the button for joining. */
export const isOutsider = (plan?: PlanDetail) => plan?.planButtonState === PLAN_BUTTON.JOIN

/** Returns the plan's settings, in the order in which the page lists them. */
export function describePlan(plan: PlanDetail): Array<{ label: string; value: string }> {
  const { isUpload: requiresPhotos, isSignMany: allowsSeveralPerDay, isAll: canEveryoneInvite } = plan
  const options = [
    requiresPhotos && '打卡须上传图片',
    allowsSeveralPerDay && '每天可多次打卡',
    canEveryoneInvite && '所有人均可邀请',
  ].filter(Boolean)
  return [
    { label: '计划类型', value: plan.type === PLAN_TYPE.PERSONAL ? '个人' : '共享' },
    { label: '打卡频次', value: plan.signType === PLAN_SCHEDULE.WEEKDAYS ? '固定' : '按月' },
    { label: '打卡时间段', value: formatCheckInHours(plan.signTime) },
    { label: '个性化设置', value: options.length ? options.join(`｜${ZERO_WIDTH_SPACE}`) : '无' },
  ]
}

/**
 * Fills the slots with the first members of a shared plan. Free slots are `undefined`: a tap on them invites somebody.
 * So the last slot always stays free.
 */
export function getMemberSlots(members: PlanMember[] = []): Array<PlanMember | undefined> {
  const shownMembers = members.slice(0, MEMBER_SLOT_COUNT - 1)
  return Array.from({ length: MEMBER_SLOT_COUNT }, (_, slot) => shownMembers[slot])
}
