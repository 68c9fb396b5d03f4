import { CONFIRMATION_TYPE, PERIOD_STATUS, type ConfirmationStatus } from '@/apis/records/performanceSheets'
import { secondsFromNow } from '@/composables'
import type { CodeOf } from '@/utils/codes'

export const NOTHING_TO_CONFIRM = '公户提成金额为负数时本期无需确认'

/** The button with which a company confirms a period. While it is enabled, it also shows how much time is left. */
export const CONFIRM_BUTTONS: Partial<Record<number, { text: string; isEnabled: boolean }>> = {
  [PERIOD_STATUS.TOO_EARLY]: { text: '未到确认时间', isEnabled: false },
  [PERIOD_STATUS.OPEN]: { text: '确认', isEnabled: true },
  [PERIOD_STATUS.CONFIRMED]: { text: '已确认', isEnabled: false },
  // A tap only shows `NOTHING_TO_CONFIRM`.
  [PERIOD_STATUS.NEGATIVE]: { text: '确认', isEnabled: true },
}

export const CONFIRMATION_OPTIONS = [
  { value: CONFIRMATION_TYPE.CORRECT, label: '确认无误' },
  { value: CONFIRMATION_TYPE.INCORRECT, label: '有问题' },
]

export interface PeriodStatus {
  status: CodeOf<typeof PERIOD_STATUS>
  /** The company can confirm the period until then. Missing if there is no limit. */
  endsAt?: number
}

/** Converts the server's response. Call this as soon as it has arrived, because `remainingTime` counts from then. */
export const toPeriodStatus = ({ status, remainingTime = 0 }: ConfirmationStatus): PeriodStatus => ({
  status: Number(status),
  endsAt: remainingTime > 0 ? secondsFromNow(remainingTime) : undefined,
})
