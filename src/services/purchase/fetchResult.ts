/** Finds out how a payment has ended. Nothing here changes the payment or tells the user: that is for `applyResult`. */

import { RequestError, undefinedIfRejected } from '@/apis/http'
import { isPaid, toPayQuery } from '@/services/payQuery'
import { wait } from '@/utils/wait'
import { isCashierResultAmbiguous, readChannelResult } from './channelResults'
import { getServerDeadline, isTooLateForResult } from './paymentDeadlines'
import type { Payment } from './payments'
import { awaitsServer, paymentStates, wasPaid, type ResultEvent, type ResultSource } from './paymentStates'
import { purposeSettings } from './purposes'
import type { PurchaseOptions } from './types'

/** An option of the page that sells the product. Other pages can't tell whether the user owns it. */
type RefreshOwnership = PurchaseOptions['refreshOwnership']

/**
 * Whether the server has the money. Looks into the server's list of payments and, for products whose payments may be
 * missing there, into the record of the product. Throws if the server can't be asked.
 */
export async function isPaidOnServer(payment: Payment): Promise<boolean> {
  const isInPaymentList = await isPaid(toPayQuery(payment), { ignoreToast: true })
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
      return isCashierResultAmbiguous(payment) ? undefined : readChannelResult(payment.method)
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
  /** See `getServerDeadline`. */
  countsFromLatestReturn?: boolean
}

/** Like `fetchResult`, but asks again until the server would know of the money. */
export async function waitForResult(
  payment: Payment,
  { refreshOwnership, countsFromLatestReturn = false }: WaitOptions = {},
): Promise<ResultEvent> {
  const deadline = getServerDeadline(payment, countsFromLatestReturn)
  let result = await fetchResultOrContinue(payment, refreshOwnership)
  if (!awaitsServer(payment)) return result

  while (result === 'noResultYet' && Date.now() < deadline) {
    await wait(RETRY_INTERVAL_MS)
    // Without `refreshOwnership`, which would reload the page each time.
    result = await fetchResultOrContinue(payment)
  }
  return result
}

/**
 * Like `fetchResult`. But if the channel has already reported success, a failed request only means that the server
 * hasn't confirmed the payment yet.
 */
async function fetchResultOrContinue(payment: Payment, refreshOwnership?: RefreshOwnership): Promise<ResultEvent> {
  try {
    return await fetchResult(payment, refreshOwnership)
  } catch (error) {
    if (wasPaid(payment)) return 'noResultYet'
    throw error
  }
}
