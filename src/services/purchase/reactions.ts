/** What the app does on the paying page once the result of a payment is known. It depends on what was bought. */

import { MESSAGE_READING_MS } from '@/platform/feedback'
import type { PaidFlag } from '@/services/paidFlags'
import type { Payment } from './payments'
import { isPaidWithAlipay } from './purposes'
import type { Purpose } from './types'

interface Reaction {
  /** Shown at once, in a toast. */
  message?: string
  /** How long the app waits before it changes the page. */
  delayMs?: number
}
interface PaidReaction extends Reaction {
  /** `replaceWithTarget`: the payment's `target` opens in place of the paying page. */
  next: 'replaceWithTarget' | 'goBack' | 'stay'
  /** Tells the page that shows the product that it was just bought. */
  flag?: PaidFlag
}
type UnpaidReaction = PageReaction | UrlReaction
interface PageReaction extends Reaction {
  /**
   * - `replaceWithTarget`: as after a successful payment. The target shows that the order isn't paid.
   * - `reload`: the paying page is replaced by a new copy of itself.
   */
  next: 'replaceWithTarget' | 'reload' | 'goBack' | 'stay'
}
interface UrlReaction extends Reaction {
  /**
   * - `replaceWithUrl`: `url` opens in place of the paying page.
   * - `pushUrl`: `url` covers the paying page, so that its form is still filled in when the user comes back.
   */
  next: 'replaceWithUrl' | 'pushUrl'
  url: string
}
interface Reactions {
  paid: PaidReaction
  /** What is different with Alipay. It tells the user itself that they have paid, so most purchases need no message. */
  alipay: Partial<PaidReaction>
  /** What is different if there was no money to pay. */
  free?: Partial<PaidReaction>
  unpaid: UnpaidReaction
}

export const RESULT_PAGE = '/pages/shoping/callResult/CallResult'

const PAID_MESSAGE = '购买成功'
const UNPAID_MESSAGE = '支付未完成'

const OPEN_TARGET: PaidReaction = { message: PAID_MESSAGE, next: 'replaceWithTarget', delayMs: MESSAGE_READING_MS }
/** Only removes the message. The page still changes after the same delay. */
const NO_MESSAGE = { message: undefined }

const classReactions: Reactions = {
  paid: OPEN_TARGET,
  alipay: NO_MESSAGE,
  free: { message: '报名成功' },
  unpaid: { next: 'pushUrl', url: `${RESULT_PAGE}?state=false&offlineTicket=1` },
}

const reactions: Record<Purpose, Reactions> = {
  course: {
    paid: { ...OPEN_TARGET, flag: 'content' },
    alipay: NO_MESSAGE,
    unpaid: { message: UNPAID_MESSAGE, next: 'replaceWithTarget' },
  },
  newColumn: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { message: UNPAID_MESSAGE, next: 'reload' },
  },
  team: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { next: 'replaceWithUrl', url: '/pages/team/callResult/CallResult?state=false' },
  },
  postTip: {
    paid: { next: 'stay', flag: 'postTip' },
    alipay: {},
    unpaid: { message: UNPAID_MESSAGE, next: 'replaceWithTarget' },
  },
  lessonTip: {
    paid: { next: 'stay', flag: 'lessonTip' },
    alipay: {},
    unpaid: { message: UNPAID_MESSAGE, next: 'stay' },
  },
  ticket: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { next: 'replaceWithUrl', url: `${RESULT_PAGE}?state=false&trainTicket=1` },
  },
  lodging: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    unpaid: { next: 'replaceWithUrl', url: `${RESULT_PAGE}?state=false` },
  },
  offlineClass: classReactions,
  retrainTicket: classReactions,
  exam: {
    // The flag makes the exam page show the QR code of the candidates' chat group, unless the user had nothing to pay.
    paid: { next: 'goBack', flag: 'exam' },
    alipay: { message: PAID_MESSAGE, delayMs: MESSAGE_READING_MS },
    free: { message: PAID_MESSAGE, delayMs: MESSAGE_READING_MS, flag: undefined },
    unpaid: { message: '支付失败', next: 'goBack', delayMs: MESSAGE_READING_MS },
  },
  goods: {
    paid: OPEN_TARGET,
    alipay: NO_MESSAGE,
    free: { message: undefined, delayMs: 0 },
    unpaid: { next: 'replaceWithTarget' },
  },
}

export function getPaidReaction(payment: Payment): PaidReaction {
  const { paid, alipay, free } = reactions[payment.purpose]
  if (payment.isFree) return { ...paid, ...free }
  return isPaidWithAlipay(payment) ? { ...paid, ...alipay } : paid
}

export const getUnpaidReaction = ({ purpose }: Payment): UnpaidReaction => reactions[purpose].unpaid

/** Whether the paying page closes after a successful payment. */
export const leavesPageWhenPaid = (purpose: Purpose) => reactions[purpose].paid.next !== 'stay'
