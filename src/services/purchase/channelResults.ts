/**
 * The results that the cashier and the page for bank cards leave for the page that opened them. The cashier is a mini
 * program in WeChat, which reopens the app with the text "success" or "error". The page for bank cards stores one of
 * these texts. Neither says for which order the user has paid.
 */

import { clearLaunchArguments, getLaunchArguments } from '@/platform/launchArguments'
import { cardPaymentResult } from '@/services/handovers/payment'
import { PAY_METHOD, type PayMethod } from '@/services/payCodes'
import { MAX_PAYMENT_MS } from './paymentDeadlines'
import { isSamePayment, storedPayments, type Payment } from './payments'

type ChannelResult = 'paid' | 'unpaid'

/** Returns `undefined` for all other texts: links open the app with launch arguments, too. */
function parseResult(text: string | undefined): ChannelResult | undefined {
  if (text === 'success') return 'paid'
  return text === 'error' ? 'unpaid' : undefined
}

/** Pass `undefined` while the bank hasn't responded: this removes an earlier result. */
export function storeCardResult(result: ChannelResult | undefined) {
  if (result) cardPaymentResult.set(result === 'paid' ? 'success' : 'error')
  else cardPaymentResult.remove()
}

/**
 * Returns `undefined` if there is no result yet. WeChat and Alipay never store one, since they report directly to
 * `channels.ts`.
 */
export async function readChannelResult(method: PayMethod): Promise<ChannelResult | undefined> {
  if (method === PAY_METHOD.CARD) return parseResult(cardPaymentResult.get())
  if (method === PAY_METHOD.CASHIER) return parseResult(await getLaunchArguments())
  return undefined
}

export async function clearChannelResult() {
  cardPaymentResult.remove()
  const wasOpenedByCashier = parseResult(await getLaunchArguments()) !== undefined
  if (wasOpenedByCashier) await clearLaunchArguments()
}

/** Whether the result of the cashier may belong to another payment, because another cashier may still be open. */
export function isCashierResultAmbiguous(payment: Payment): boolean {
  if (payment.method !== PAY_METHOD.CASHIER) return false
  // Another user of this phone may have opened the other cashier. The state of that payment doesn't matter: a cashier
  // can still report a result after the app has given up the payment.
  return storedPayments.getAll().some((other) => {
    const hasOpenedCashier = other.method === PAY_METHOD.CASHIER && !other.isFree
    const mayStillReport = !other.resultReceivedAt && Date.now() - other.createdAt < MAX_PAYMENT_MS
    return hasOpenedCashier && mayStillReport && !isSamePayment(other, payment)
  })
}
