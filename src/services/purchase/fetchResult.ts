import { isRejection, RequestError } from '@/apis/http'
import { onForegroundChange } from '@/platform/appState'
import { isPaid, toPayQuery } from '@/services/payQuery'
import { wait } from '@/utils/wait'
import { readChannelResult } from './channelResults'
import type { Payment } from './payments'
import {
  awaitsServer,
  isCashierResultAmbiguous,
  isTooLateForResult,
  MAX_SERVER_DELAY_MS,
  paymentStates,
  wasPaid,
  type ResultEvent,
  type ResultSource,
} from './paymentStates'
import { purposes } from './purposes'
import type { PurchaseOptions } from './types'

/** Finds out how a payment has ended. Nothing here changes the payment or tells the user: that is for `applyResult`. */

type CheckOwned = PurchaseOptions['refreshOwnership']

/**
 * Whether the server has the money. Looks into the server's list of payments and, for products whose payments may be
 * missing there, into the record of the product. Throws if the server can't be asked.
 */
export async function isPaidOnServer(payment: Payment): Promise<boolean> {
  if (await isPaid(toPayQuery(payment), { ignoreToast: true })) return true
  if (!purposes[payment.purpose].hasProof) return false
  const { proofs } = await import('./proofs')
  try {
    return await proofs[payment.purpose]!(payment)
  } catch (error) {
    if (isRejection(error)) return false
    throw error
  }
}

/**
 * Asks everybody who may know the result. Throws if one of them can't be asked. `checkOwned` comes
 * from the page that sells the product.
 */
export async function fetchResult(payment: Payment, checkOwned?: CheckOwned): Promise<ResultEvent> {
  for (const source of paymentStates[payment.state].resultSources ?? []) {
    const result = await askSource(source, payment, checkOwned)
    if (result) return result
  }
  return isTooLateForResult(payment) ? 'orderClosed' : 'returnedWithoutResult'
}

/** Resolves with `undefined` if the source doesn't know the result. */
async function askSource(
  source: ResultSource,
  payment: Payment,
  checkOwned: CheckOwned,
): Promise<ResultEvent | undefined> {
  switch (source) {
    case 'channel':
      return isCashierResultAmbiguous(payment) ? undefined : readChannelResult(payment.method)
    case 'server':
      return (await isPaidOnServer(payment)) ? 'confirmed' : undefined
    case 'ownership': {
      if (!checkOwned) return undefined
      const isOwned = await checkOwned(payment.product)
      if (isOwned === undefined) throw new RequestError('暂时无法确认上一笔订单，请稍后再试')
      return isOwned ? 'confirmed' : undefined
    }
  }
}

const RETRY_INTERVAL_MS = 1500

let lastForegroundAt = Date.now()
onForegroundChange((isInForeground) => {
  if (isInForeground) lastForegroundAt = Date.now()
})

interface WaitOptions {
  checkOwned?: CheckOwned
  /**
   * The user is about to buy the same product once more. They may have paid for it on a later visit to the channel than
   * the first, so the time to wait starts with their last return to the app.
   */
  isSoldAgain?: boolean
}

/** Like `fetchResult`, but asks again until the server would know of the money. */
export async function waitForResult(
  payment: Payment,
  { checkOwned, isSoldAgain = false }: WaitOptions = {},
): Promise<ResultEvent> {
  const returnedAt = payment.returnedAt ?? Date.now()
  const lastReturnedAt = isSoldAgain ? Math.max(returnedAt, lastForegroundAt) : returnedAt
  const deadline = (payment.resultReceivedAt ?? lastReturnedAt) + MAX_SERVER_DELAY_MS

  let result = await tryToFetchResult(payment, checkOwned)
  while (result === 'returnedWithoutResult' && awaitsServer(payment) && Date.now() < deadline) {
    await wait(RETRY_INTERVAL_MS)
    result = await tryToFetchResult(payment)
  }
  return result
}

/** A payment that the channel has confirmed stays paid, even if the server can't be asked. */
async function tryToFetchResult(payment: Payment, checkOwned?: CheckOwned): Promise<ResultEvent> {
  try {
    return await fetchResult(payment, checkOwned)
  } catch (error) {
    if (wasPaid(payment)) return 'returnedWithoutResult'
    throw error
  }
}
