/**
 * Before a page sells something, it finds out how the user's earlier payments have ended. Without this, the user could
 * pay twice for the same product, or the new order could make the server close an earlier one that the user has just
 * paid.
 *
 * `paymentStates.ts` explains the states of payments and their results, such as `paid` and `confirmed`.
 */

import { isResponseLost, RequestError } from '@/apis/http'
import { formatRoute } from '@/navigation'
import { showDialog, showLoadingOverlay } from '@/platform/feedback'
import { formatProductName, toastProductPaid } from './afterPayment'
import { CONFIRMING_RESULT } from './confirmation'
import { fetchResult, waitForResult, type RefreshOwnership } from './fetchResult'
import { payingPages } from './payingPages'
import { findStoredPayment } from './paymentChanges'
import { handleResult } from './paymentResults'
import { getPayments, isSameProduct, type Payment } from './payments'
import { isPending, wasPaid, type ResultEvent } from './paymentStates'
import { purposeSettings } from './purposes'
import { conflictsWith } from './supersedePayments'
import type { Product, PurchaseContext } from './types'

export const ALREADY_OWNED = '您已购买，无需再次支付'

/** What the page is about to sell. */
interface NextPurchase extends PurchaseContext {
  product: Product
}

/** Resolves with whether the user can still buy the product. Throws while that can't be known. */
export async function checkEarlierPayments(context: PurchaseContext, product: Product): Promise<boolean> {
  const next: NextPurchase = { ...context, product }
  // A check can take seconds, in which other payments change. So the next payment is looked up anew each time, and a
  // payment is checked again if its state has changed.
  const checkedStates = new Set<string>()
  const getKey = ({ state, createdAt }: Payment) => `${createdAt} ${state}`
  for (;;) {
    const payment = getPayments().find((stored) => !checkedStates.has(getKey(stored)) && needsCheck(stored, next))
    if (!payment) return true
    checkedStates.add(getKey(payment))
    const canStillBuy = await settleEarlierPayment(payment, next)
    if (!canStillBuy) return false
  }
}

function needsCheck(earlierPayment: Payment, next: NextPurchase): boolean {
  if (isPending(earlierPayment)) return true
  const awaitsConfirmation = earlierPayment.state === 'paid'
  const { isRepeatable } = purposeSettings[earlierPayment.purpose]
  return awaitsConfirmation && !isRepeatable && conflictsWith(earlierPayment, next)
}

/**
 * Finds out how an earlier payment has ended, and tells the user. Resolves with whether the user can still buy the next
 * product, and wants to.
 */
async function settleEarlierPayment(earlierPayment: Payment, next: NextPurchase): Promise<boolean> {
  const result = await fetchEarlierResult(earlierPayment, next)
  const isSame = isSameProduct(earlierPayment.product, next.product)
  switch (result) {
    case 'paid':
    case 'confirmed':
      if (!isSame) return offerToContinue(earlierPayment, result, next)
      await finishWithEarlierPayment(earlierPayment, result, next)
      return false
    case 'voided':
      await handleResult(earlierPayment, result)
      return true
    case 'unpaid': // `channels.ts` handles this report, as soon as the user returns from the channel.
    case 'noResultYet':
      if (isSame && earlierPayment.state === 'paid') {
        // The channel has taken the money, but the server still hasn't recorded it. The user must not pay for the same
        // product again. The page shows the message of a `RequestError` to the user.
        throw new RequestError(`${formatProductName(earlierPayment)}${CONFIRMING_RESULT}，请稍后再试`)
      }
      // The server has had the time that it usually needs, so the user has probably not paid.
      return true
  }
}

async function fetchEarlierResult(earlierPayment: Payment, next: NextPurchase): Promise<ResultEvent> {
  const isConflicting = conflictsWith(earlierPayment, next)
  const refreshOwnership = getOwnershipCheck(earlierPayment, next)
  const closeOverlay = showLoadingOverlay(CONFIRMING_RESULT, next.page.key)
  try {
    if (!isConflicting) return await fetchResult(earlierPayment, refreshOwnership)
    const mayHavePaidOnLatestVisit = isLatestVisitForProduct(earlierPayment, next)
    return await waitForResult(earlierPayment, { refreshOwnership, mayHavePaidOnLatestVisit })
  } catch (error) {
    // The server has responded, but with an error such as 502. Without a status, the phone may be offline.
    const hasServerFailed = isResponseLost(error) && error.status !== undefined
    // Even while the server fails, other products can be bought. But nothing is sold for which the user might pay
    // twice.
    if (hasServerFailed && !isConflicting) return 'noResultYet'
    throw error
  } finally {
    closeOverlay()
  }
}

/**
 * Returns the function that finds out whether the user owns the earlier product. Returns `undefined` if this page can't
 * tell, because another page sells that product.
 */
function getOwnershipCheck(earlierPayment: Payment, { page, options, product }: NextPurchase): RefreshOwnership {
  const wasSoldHere = earlierPayment.pageUrl === formatRoute(page)
  // A `submitted` payment is one with coins or beans. Only the record of the product shows whether they were taken, and
  // every page that sells the product can look it up.
  const isSubmittedForSame = earlierPayment.state === 'submitted' && isSameProduct(earlierPayment.product, product)
  return wasSoldHere || isSubmittedForSame ? options.refreshOwnership : undefined
}

/**
 * Whether the user may have paid for the same product on their latest visit to a channel. The server then needs some
 * time from that visit on.
 */
function isLatestVisitForProduct(earlierPayment: Payment, { purpose, product }: NextPurchase): boolean {
  if (!isSameProduct(earlierPayment.product, product)) return false
  // A user can have several unpaid orders for goods. The latest visit was for the latest order, and the others are in
  // the background by now.
  return purpose !== 'goods' || earlierPayment.state !== 'inBackground'
}

/** Makes the page react as if the user had bought the product here, because they have already paid for it. */
async function finishWithEarlierPayment(earlierPayment: Payment, result: ResultEvent, { page }: NextPurchase) {
  // The app tells the user as soon as a payment is `paid`. `earlierPayment` is the payment as it was before the check.
  const wasToldBeforeCheck = wasPaid(earlierPayment)
  const wasToldByNow = wasPaid(findStoredPayment(earlierPayment) ?? earlierPayment)
  if (wasToldBeforeCheck) {
    // `handleResult` doesn't tell the user twice. Without a message, the tap would seem to do nothing.
    toastProductPaid(earlierPayment)
  } else if (!wasToldByNow) {
    // `handleResult` tells the user on the page that waits for the payment, which is this one from now on.
    payingPages.set(earlierPayment.createdAt, page)
  }
  await handleResult(earlierPayment, result)
}

/**
 * Tells the user that they have paid for another product, if they don't know it yet, and asks whether they still want
 * to buy this one. If they have left its page, they are only told.
 */
async function offerToContinue(earlierPayment: Payment, result: ResultEvent, next: NextPurchase): Promise<boolean> {
  const { page, purpose, options, product } = next
  // With `page`, the result of the earlier payment doesn't close the page on which the user is buying something else.
  await handleResult(earlierPayment, result, page)
  // The earlier purchase may include this product, as a column includes its courses.
  const isOwned = !purposeSettings[purpose].isRepeatable && (await options.refreshOwnership?.(product))
  // `earlierPayment` is the payment as it was before the check. If it was already paid then, the user knew and needn't
  // be asked. This page shows by now whether they own the product.
  if (wasPaid(earlierPayment)) return !isOwned
  const canContinue = !isOwned && !page.view.isClosed
  const { confirmed } = await showDialog({
    title: '支付成功',
    text: `上一笔订单${formatProductName(earlierPayment)}已经付款成功`,
    confirmText: canContinue ? '继续购买' : '知道了',
    showCancel: canContinue,
  })
  return canContinue && confirmed
}
