import { PERIOD_STATUS, VERDICT } from '@/apis/records/referral'

export const NOTHING_TO_CONFIRM = '公户提成金额为负数时本期无需确认'

/** The button with which a company confirms a period. While it is active, it also shows the time that is left. */
export const BUTTONS: Partial<Record<number, { text: string; active: boolean }>> = {
  [PERIOD_STATUS.TOO_EARLY]: { text: '未到确认时间', active: false },
  [PERIOD_STATUS.OPEN]: { text: '确认', active: true },
  [PERIOD_STATUS.CONFIRMED]: { text: '已确认', active: false },
  [PERIOD_STATUS.NEGATIVE]: { text: '确认', active: true },
}

export const VERDICTS = [
  { value: VERDICT.RIGHT, label: '确认无误' },
  { value: VERDICT.WRONG, label: '有问题' },
]
