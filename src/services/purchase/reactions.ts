/** What the app does on the paying page once the result of a payment is known. It depends on what was bought. */

import { MESSAGE_READING_MS } from '@/platform/feedback'
import type { PaidFlag } from '@/services/paidFlags'
import type { Payment } from './payments'
import { getChannel } from './purposes'
import type { Purpose } from './types'

interface Reaction {
  /** Shown immediately, in a toast. */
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

/**
 * - `replaceWithTarget`: as after a successful payment. The target shows that the order isn't paid.
 * - `reload`: the paying page is replaced by a new copy of itself.
 * - `replaceWithUrl`: `url` opens in place of the paying page.
 * - `pushUrl`: `url` covers the paying page, so that its form is still filled in when the user comes back.
 */
type UnpaidReaction = Reaction &
  ({ next: 'replaceWithTarget' | 'reload' | 'goBack' | 'stay' } | { next: 'replaceWithUrl' | 'pushUrl'; url: string })

/** Replaces fields of `PaidReaction`. Set a field to `undefined` to remove it. */
type PaidReactionChanges = Partial<Omit<PaidReaction, 'next'>>
interface Reactions {
  paid: PaidReaction
  /** For Alipay, which tells the user itself that they have paid. So most purchases need no message. */
  paidWithAlipay?: PaidReactionChanges
  /** If coins or beans have covered the price, or the order costs nothing. */
  paidWithoutMoney?: PaidReactionChanges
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
  paidWithAlipay: NO_MESSAGE,
  paidWithoutMoney: { message: '报名成功' },
  unpaid: { next: 'pushUrl', url: `${RESULT_PAGE}?state=false&offlineTicket=1` },
}

const reactions: Record<Purpose, Reactions> = {
  course: {
    paid: { ...OPEN_TARGET, flag: 'content' },
    paidWithAlipay: NO_MESSAGE,
    unpaid: { message: UNPAID_MESSAGE, next: 'replaceWithTarget' },
  },
  newColumn: {
    paid: OPEN_TARGET,
    paidWithAlipay: NO_MESSAGE,
    unpaid: { message: UNPAID_MESSAGE, next: 'reload' },
  },
  team: {
    paid: OPEN_TARGET,
    paidWithAlipay: NO_MESSAGE,
    unpaid: { next: 'replaceWithUrl', url: '/pages/team/callResult/CallResult?state=false' },
  },
  postTip: {
    paid: { next: 'stay', flag: 'postTip' },
    unpaid: { message: UNPAID_MESSAGE, next: 'replaceWithTarget' },
  },
  lessonTip: {
    paid: { next: 'stay', flag: 'lessonTip' },
    unpaid: { message: UNPAID_MESSAGE, next: 'stay' },
  },
  ticket: {
    paid: OPEN_TARGET,
    paidWithAlipay: NO_MESSAGE,
    unpaid: { next: 'replaceWithUrl', url: `${RESULT_PAGE}?state=false&trainTicket=1` },
  },
  lodging: {
    paid: OPEN_TARGET,
    paidWithAlipay: NO_MESSAGE,
    unpaid: { next: 'replaceWithUrl', url: `${RESULT_PAGE}?state=false` },
  },
  offlineClass: classReactions,
  retrainTicket: classReactions,
  exam: {
    // The flag makes the exam page show the QR code of the candidates' chat group, except to users who had nothing to
    // pay. The page normally closes at once. After Alipay, it first shows a message.
    paid: { next: 'goBack', flag: 'exam' },
    paidWithAlipay: { message: PAID_MESSAGE, delayMs: MESSAGE_READING_MS },
    paidWithoutMoney: { message: PAID_MESSAGE, delayMs: MESSAGE_READING_MS, flag: undefined },
    unpaid: { message: '支付失败', next: 'goBack', delayMs: MESSAGE_READING_MS },
  },
  goods: {
    paid: OPEN_TARGET,
    paidWithAlipay: NO_MESSAGE,
    paidWithoutMoney: { message: undefined, delayMs: 0 },
    unpaid: { next: 'replaceWithTarget' },
  },
}

export function getPaidReaction(payment: Payment): PaidReaction {
  const { paid, paidWithAlipay, paidWithoutMoney } = reactions[payment.purpose]
  if (payment.needsNoMoney) return { ...paid, ...paidWithoutMoney }
  return getChannel(payment) === 'alipay' ? { ...paid, ...paidWithAlipay } : paid
}

export const getUnpaidReaction = ({ purpose }: Payment): UnpaidReaction => reactions[purpose].unpaid

/** Whether the paying page closes after a successful payment. */
export const leavesPageWhenPaid = (purpose: Purpose) => reactions[purpose].paid.next !== 'stay'
