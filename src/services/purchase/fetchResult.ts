/**
 * Finds out how a payment has ended. Nothing here changes the payment or tells the user: that is for `handleResult`.
 */

import { isHandledByApp, RequestError, undefinedIfRejected } from '@/apis/http'
import { fetchIsPaid, toPayQuery } from '@/services/payQuery'
import { wait } from '@/utils/wait'
import { isCashierResultAmbiguous, readChannelResult } from './channelResults'
import { getServerDeadline, isTooLateForResult } from './paymentDeadlines'
import type { Payment } from './payments'
import { awaitsServer, paymentStates, wasPaid, type ResultEvent, type ResultSource } from './paymentStates'
import { purposeSettings } from './purposes'
import type { PurchaseOptions } from './types'

/**
 * Finds out whether the user owns the product. Only the page that sells the product can tell; for other pages, this is
 * `undefined`.
 */
export type RefreshOwnership = PurchaseOptions['refreshOwnership']

/**
 * Whether the server has recorded the payment. Looks into the server's list of payments and, for products whose
 * payments may be missing there, into the record of the product. Throws if the server can't be asked.
 */
export async function isPaidOnServer(payment: Payment): Promise<boolean> {
  const isInPaymentList = await fetchIsPaid(toPayQuery(payment), { ignoreToast: true })
  if (isInPaymentList) return true
  const { isPaidInProductRecord } = purposeSettings[payment.purpose]
  if (!isPaidInProductRecord) return false
  // The server rejects the request if the user has no such order or ticket.
  const isInProductRecord = await undefinedIfRejected(isPaidInProductRecord(payment))
  return isInProductRecord === true
}

/** Asks the possible sources in turn until one knows the result. Throws if one of them can't be asked. */
export async function fetchResult(payment: Payment, refreshOwnership?: RefreshOwnership): Promise<ResultEvent> {
  for (const source of paymentStates[payment.state].resultSources ?? []) {
    const result = await askSource(source, payment, refreshOwnership)
    if (result) return result
  }
  return isTooLateForResult(payment) ? 'voided' : 'noResultYet'
}

/** Resolves with `undefined` if the source doesn't know the result. */
async function askSource(
  source: ResultSource,
  payment: Payment,
  refreshOwnership: RefreshOwnership,
): Promise<ResultEvent | undefined> {
  switch (source) {
    case 'channel':
      return isCashierResultAmbiguous(payment) ? undefined : readChannelResult(payment)
    case 'server':
      return (await isPaidOnServer(payment)) ? 'confirmed' : undefined
    case 'sellingPage': {
      if (!refreshOwnership) return undefined
      const isOwned = await refreshOwnership(payment.product)
      const couldNotLoad = isOwned === undefined
      if (couldNotLoad) throw new RequestError('暂时无法确认上一笔订单，请稍后再试')
      return isOwned ? 'confirmed' : undefined
    }
  }
}

const RETRY_INTERVAL_MS = 1500

interface WaitOptions {
  refreshOwnership?: RefreshOwnership
  /**
   * Whether the user may have gone back to the channel and paid there. If so, the server's time starts at the latest
   * return.
   */
  mayHavePaidOnLatestVisit?: boolean
}

/**
 * Finds out the result like `fetchResult`, but asks again until there is one, or until the server has had enough time
 * to record the payment.
 */
export async function waitForResult(
  payment: Payment,
  { refreshOwnership, mayHavePaidOnLatestVisit = false }: WaitOptions = {},
): Promise<ResultEvent> {
  const deadline = getServerDeadline(payment, mayHavePaidOnLatestVisit)
  let result = await fetchResultIgnoringErrorsIfPaid(payment, refreshOwnership)
  while (result === 'noResultYet' && awaitsServer(payment) && Date.now() < deadline) {
    await wait(RETRY_INTERVAL_MS)
    // Without `refreshOwnership`, which would reload the page each time.
    result = await fetchResultIgnoringErrorsIfPaid(payment)
  }
  return result
}

/**
 * Finds out the result like `fetchResult`. But if the channel has already reported success, a failed request only means
 * that the server hasn't confirmed the payment yet.
 */
async function fetchResultIgnoringErrorsIfPaid(
  payment: Payment,
  refreshOwnership?: RefreshOwnership,
): Promise<ResultEvent> {
  try {
    return await fetchResult(payment, refreshOwnership)
  } catch (error) {
    // After an error such as an expired login, the app opens another page, so there is nothing left to wait for.
    if (wasPaid(payment) && !isHandledByApp(error)) return 'noResultYet'
    throw error
  }
}
