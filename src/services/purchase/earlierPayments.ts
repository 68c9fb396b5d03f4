/**
 * Before a page sells something, it finds out how the user's earlier payments have ended. Otherwise the user could pay
 * twice for the same product, or the new order could make the server close an earlier one that the user has just paid.
 *
 * `paymentStates.ts` explains the states of payments and their results, such as `paid` and `confirmed`.
 */

import { isResponseLost, RequestError } from '@/apis/http'
import { formatRoute } from '@/navigation'
import { showDialog, showLoadingOverlay, toast } from '@/platform/feedback'
import { formatProductName } from './afterPayment'
import { CONFIRMING_RESULT } from './confirmation'
import { fetchResult, waitForResult } from './fetchResult'
import { payingPages } from './payingPages'
import { findStoredPayment } from './paymentChanges'
import { isTooLateForResult } from './paymentDeadlines'
import { applyResult } from './paymentResults'
import { getPayments, isSameProduct, type Payment } from './payments'
import { isPending, wasPaid, type ResultEvent } from './paymentStates'
import { purposeSettings } from './purposes'
import { conflictsWith } from './supersedePayments'
import type { Product, PurchaseContext, PurchaseOptions } from './types'

export const ALREADY_OWNED = '您已购买，无需再次支付'

/** Resolves with whether the user can still buy the product. Throws while that can't be known. */
export async function checkEarlierPayments(context: PurchaseContext, product: Product): Promise<boolean> {
  // A check can take seconds, in which other payments change. So the next payment is looked up anew each time, and a
  // payment is checked again if its state has changed.
  const getVersion = ({ state, createdAt }: Payment) => `${state} ${createdAt}`
  const checkedVersions = new Set<string>()
  const findUnchecked = () =>
    getPayments().find((payment) => !checkedVersions.has(getVersion(payment)) && needsCheck(payment, context, product))

  let earlier = findUnchecked()
  while (earlier) {
    checkedVersions.add(getVersion(earlier))
    const canStillBuy = await settleEarlierPayment(earlier, context, product)
    if (!canStillBuy) return false
    earlier = findUnchecked()
  }
  return true
}

function needsCheck(earlier: Payment, { purpose }: PurchaseContext, product: Product): boolean {
  if (earlier.state !== 'paid') return isPending(earlier)
  // The user has paid, but the server doesn't know it yet.
  return !purposeSettings[earlier.purpose].isRepeatable && conflictsWith(earlier, { purpose, product })
}

/**
 * Finds out how an earlier payment has ended, and tells the user. Resolves with whether the user can still buy the
 * product, and wants to.
 */
async function settleEarlierPayment(earlier: Payment, context: PurchaseContext, product: Product): Promise<boolean> {
  const result = await fetchEarlierResult(earlier, context, product)
  const isSame = isSameProduct(earlier.product, product)
  switch (result) {
    case 'paid':
    case 'confirmed':
      if (!isSame) return offerToContinue(earlier, result, context, product)
      await finishWithEarlierPayment(earlier, result, context)
      return false
    case 'voided':
      await applyResult(earlier, result)
      return true
    case 'unpaid':
    case 'noResultYet':
      // The channel has taken the money, but the server still doesn't know it. The user must not pay for the same
      // product again. Another product can be bought, since the server has had the time that it usually needs.
      if (isSame && earlier.state === 'paid') {
        // The page shows the message of a `RequestError` to the user.
        throw new RequestError(`${formatProductName(earlier)}${CONFIRMING_RESULT}，请稍后再试`)
      }
      return true
  }
}

async function fetchEarlierResult(earlier: Payment, context: PurchaseContext, product: Product): Promise<ResultEvent> {
  const { page, purpose } = context
  const isConflicting = conflictsWith(earlier, { purpose, product })
  const refreshOwnership = getOwnershipCheck(earlier, context, product)
  const closeOverlay = showLoadingOverlay(CONFIRMING_RESULT, page.key)
  try {
    if (!isConflicting) return await fetchResult(earlier, refreshOwnership)
    const countsFromLatestReturn = mayHavePaidOnLatestVisit(earlier, context, product)
    return await waitForResult(earlier, { refreshOwnership, countsFromLatestReturn })
  } catch (error) {
    // Without a status, no response has arrived at all.
    const hasServerFailed = isResponseLost(error) && error.status !== undefined
    if (!hasServerFailed) throw error
    // Even while the server fails, an expired order can't be paid any more, and other products can be bought. But
    // nothing is sold for which the user might pay twice.
    if (isTooLateForResult(earlier)) return 'voided'
    if (!isConflicting) return 'noResultYet'
    throw error
  } finally {
    closeOverlay()
  }
}

/**
 * Returns `undefined` if this page can't tell whether the user owns the earlier product, because another page sells it.
 */
function getOwnershipCheck(
  earlier: Payment,
  { page, options }: PurchaseContext,
  product: Product,
): PurchaseOptions['refreshOwnership'] {
  const wasSoldHere = earlier.pageUrl === formatRoute(page)
  // A `submitted` payment is one with coins or beans. Only the record of the product shows whether they were taken, and
  // every page that sells the product can look it up.
  const isSubmittedForSame = earlier.state === 'submitted' && isSameProduct(earlier.product, product)
  return wasSoldHere || isSubmittedForSame ? options.refreshOwnership : undefined
}

/**
 * Whether the user may have paid for the same product on their latest visit to a channel. The server then needs some
 * time from that visit on.
 */
function mayHavePaidOnLatestVisit(earlier: Payment, { purpose }: PurchaseContext, product: Product): boolean {
  if (!isSameProduct(earlier.product, product)) return false
  // A user can have several unpaid orders for goods. The latest visit was for the latest order, and the others are in
  // the background by now.
  return purpose !== 'goods' || earlier.state !== 'inBackground'
}

/** The user has already paid for what this page was about to sell. So the page reacts as if they had bought it here. */
async function finishWithEarlierPayment(earlier: Payment, result: ResultEvent, { page }: PurchaseContext) {
  // The app tells the user as soon as a payment is `paid`. `earlier` is the payment as it was before the check.
  const didUserKnow = wasPaid(earlier)
  // The result may have arrived during the check. Then the user has just been told.
  const doesUserKnowNow = wasPaid(findStoredPayment(earlier) ?? earlier)
  if (didUserKnow) {
    // `applyResult` says nothing about a payment that the user knows of. Without a message the tap would seem to do
    // nothing.
    toast(`${formatProductName(earlier)}支付成功`)
  } else if (!doesUserKnowNow) {
    // `applyResult` tells the user on the page that waits for the payment, which is this one from now on.
    payingPages.set(earlier.createdAt, page)
  }
  await applyResult(earlier, result)
}

/**
 * The user has paid for another product. Tells them if they don't know it yet, and asks whether they still want to buy
 * this one.
 */
async function offerToContinue(earlier: Payment, result: ResultEvent, context: PurchaseContext, product: Product) {
  const { page, purpose, options } = context
  // With `page`, the result of the earlier payment doesn't close the page on which the user is buying something else.
  await applyResult(earlier, result, page)
  // The earlier purchase may include this product, as a column includes its courses.
  const isOwned = !purposeSettings[purpose].isRepeatable && (await options.refreshOwnership?.(product))
  // `earlier` is the payment as it was before the check. If it was already paid then, the user knew and needn't be asked.
  // This page shows by now whether they own the product.
  if (wasPaid(earlier)) return !isOwned
  const { confirmed } = await showDialog({
    title: '支付成功',
    text: `上一笔订单${formatProductName(earlier)}已经付款成功`,
    confirmText: isOwned ? '知道了' : '继续购买',
    showCancel: !isOwned,
  })
  return !isOwned && confirmed
}
