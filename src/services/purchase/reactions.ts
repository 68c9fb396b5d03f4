import type { PaidFlag } from '@/services/paidFlags'
import type { Payment } from './payments'
import { isPaidWithAlipay } from './purposes'
import type { Purpose } from './types'

/** What the app does on the paying page once the result of a payment is known. It depends on what was bought. */

interface Reaction {
  /** Shown at once, in a toast. */
  message?: string
  /** How long the user can read the message before the page changes. */
  delayMs?: number
}
interface PaidReaction extends Reaction {
  /** `openTarget`: the payment's `target` replaces the paying page. */
  next: 'openTarget' | 'goBack' | 'stay'
  /** Tells the page that shows the product that it was just bought. */
  flag?: PaidFlag
}
interface UnpaidReaction extends Reaction {
  /**
   * - `openTarget`: the payment's `target` replaces the paying page, and shows that the order isn't paid.
   * - `reopenPage`: the paying page is replaced by a new copy of itself.
   * - `openUrl`: `url` replaces the paying page.
   * - `openUrlOnTop`: `url` covers the paying page, so that its form is still filled in when the user comes back.
   */
  next: 'openTarget' | 'reopenPage' | 'openUrl' | 'openUrlOnTop' | 'goBack' | 'stay'
  url?: string
}
interface Reactions {
  paid: PaidReaction
  /** What is different with Alipay, which itself tells the user that they have paid. */
  alipay: Partial<PaidReaction>
  /** What is different if coins or beans covered the price. */
  free?: Partial<PaidReaction>
  unpaid: UnpaidReaction
}

export const RESULT_PAGE = '/pages/shoping/callResult/CallResult'

const OPEN_TARGET: PaidReaction = { message: '购买成功', next: 'openTarget', delayMs: 1500 }
const NO_MESSAGE = { message: undefined }
const UNPAID_MESSAGE = '支付未完成'

const classReactions: Reactions = {
  paid: OPEN_TARGET,
  alipay: NO_MESSAGE,
  free: { message: '报名成功' },
  unpaid: { next: 'openUrlOnTop', url: `${RESULT_PAGE}?state=false&offlineTicket=1` },
}

const reactions: Record<Purpose, Reactions> = {
  course: {
    paid: { ...OPEN_TARGET, flag: 'content' },
    alipay: NO_MESSAGE,
    unpaid: { message: UNPAID_MESSAGE, next: 'openTarget' },
  },
  newColumn: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { message: UNPAID_MESSAGE, next: 'reopenPage' },
  },
  team: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { next: 'openUrl', url: '/pages/team/callResult/CallResult?state=false' },
  },
  postTip: {
    paid: { next: 'stay', flag: 'postTip' },
    alipay: {},
    unpaid: { message: UNPAID_MESSAGE, next: 'openTarget' },
  },
  lessonTip: {
    paid: { next: 'stay', flag: 'lessonTip' },
    alipay: {},
    unpaid: { message: UNPAID_MESSAGE, next: 'stay' },
  },
  ticket: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { next: 'openUrl', url: `${RESULT_PAGE}?state=false&trainTicket=1` },
  },
  lodging: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { next: 'openUrl', url: `${RESULT_PAGE}?state=false` },
  },
  offlineClass: classReactions,
  retrainTicket: classReactions,
  exam: {
    paid: { next: 'goBack', flag: 'exam' },
    alipay: { message: '购买成功', delayMs: 1500 },
    free: { message: '购买成功', flag: undefined, delayMs: 1500 },
    unpaid: { message: '支付失败', next: 'goBack', delayMs: 1500 },
  },
  goods: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    free: { message: undefined, delayMs: 0 },
    unpaid: { next: 'openTarget' },
  },
}

export function getPaidReaction(payment: Payment): PaidReaction {
  const { paid, alipay, free } = reactions[payment.purpose]
  if (payment.isFree) return { ...paid, ...free }
  return isPaidWithAlipay(payment) ? { ...paid, ...alipay } : paid
}

export const getUnpaidReaction = ({ purpose }: Payment): UnpaidReaction => reactions[purpose].unpaid

/**
 * Whether the paying page closes after a successful payment. Otherwise the user can buy
 * again at once, for example another tip.
 */
export const leavesPageWhenPaid = (purpose: Purpose) => reactions[purpose].paid.next !== 'stay'
