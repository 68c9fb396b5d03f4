/**
 * The results that the cashier and the page for bank cards leave for the page that opened them. The cashier is a mini
 * program in WeChat, which reopens the app with the string "success" or "error". The page for bank cards stores one of
 * these strings. Neither says for which order the user has paid.
 */

import { clearLaunchArguments, getLaunchArguments } from '@/platform/launchArguments'
import { cardPaymentResult } from '@/services/handovers/payment'
import { MAX_PAYMENT_MS } from './paymentDeadlines'
import { isSamePayment, storedPayments, type Payment } from './payments'
import { getChannel } from './purposes'

type ChannelResult = 'paid' | 'unpaid'

/** Reads a stored result. Returns `undefined` for all other strings: links open the app with launch arguments, too. */
function parseResult(result: string | undefined): ChannelResult | undefined {
  if (result === 'success') return 'paid'
  return result === 'error' ? 'unpaid' : undefined
}

export const storeCardResult = (result: ChannelResult) => cardPaymentResult.set(result === 'paid' ? 'success' : 'error')
export const clearCardResult = () => cardPaymentResult.remove()

/** Reads the result that the payment's channel has stored. Returns `undefined` if there is none yet. */
export async function readChannelResult(payment: Payment): Promise<ChannelResult | undefined> {
  switch (getChannel(payment)) {
    case 'bank':
      return parseResult(cardPaymentResult.get())
    case 'cashier':
      return parseResult(await getLaunchArguments())
    case 'wechat':
    case 'alipay':
      return undefined // These two store nothing, since they report directly to `channels.ts`.
  }
}

/** Removes the results of the cashier and of the page for bank cards, so that they don't count for the next payment. */
export async function clearChannelResult() {
  clearCardResult()
  const wasOpenedByCashier = parseResult(await getLaunchArguments()) !== undefined
  if (wasOpenedByCashier) await clearLaunchArguments()
}

/** Whether the result of the cashier may belong to another payment, because another cashier may still be open. */
export function isCashierResultAmbiguous(payment: Payment): boolean {
  if (getChannel(payment) !== 'cashier') return false
  // Another user of this phone may have opened the other cashier.
  return storedPayments.getAll().some((other) => !isSamePayment(other, payment) && mayCashierStillReport(other))
}

/**
 * Whether the payment's cashier may still report a result. The state of the payment doesn't matter, because a cashier
 * can report after the app has given up on the payment.
 */
function mayCashierStillReport(payment: Payment): boolean {
  const hasOpenedCashier = getChannel(payment) === 'cashier' && !payment.needsNoMoney
  const hasReported = payment.resultReceivedAt !== undefined
  return hasOpenedCashier && !hasReported && Date.now() - payment.createdAt < MAX_PAYMENT_MS
}
