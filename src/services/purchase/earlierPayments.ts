import { isResponseLost, RequestError } from '@/apis/http'
import { formatRoute } from '@/navigation'
import { showDialog, showLoadingOverlay, toast } from '@/platform/feedback'
import { formatProductName } from './afterPayment'
import { CONFIRMING_RESULT, isSameProduct } from './confirmation'
import { fetchResult, waitForResult } from './fetchResult'
import { payingPages } from './payingPages'
import { applyEvent, findStoredPayment } from './paymentChanges'
import { applyResult, moveToBackground } from './paymentResults'
import { getPayments, type Payment } from './payments'
import { isTooLateForResult, isPending, wasPaid, type ResultEvent } from './paymentStates'
import { isReplacedBy } from './purposes'
import { leavesPageWhenPaid } from './reactions'
import type { PurchaseContext } from './seller'
import type { Product, Purpose } from './types'

/**
 * Before a page sells something, it finds out how the user's earlier payments have ended. Otherwise the user could pay
 * twice for the same product, or the new order could make the server close an earlier one that the user has just paid.
 */

/** Resolves with whether the product may be sold now. Throws while that can't be known. */
export async function checkEarlierPayments(seller: PurchaseContext, product: Product): Promise<boolean> {
  // A payment is checked again if its state has changed meanwhile.
  const getKey = ({ state, createdAt }: Payment) => `${state} ${createdAt}`
  const checkedKeys = new Set<string>()
  const findNext = () =>
    getPayments().find((payment) => needsCheck(payment, seller.purpose, product) && !checkedKeys.has(getKey(payment)))

  let earlier = findNext()
  while (earlier) {
    checkedKeys.add(getKey(earlier))
    const canGoOn = await checkEarlierPayment(earlier, seller, product)
    if (!canGoOn) return false
    earlier = findNext()
  }
  return true
}

/**
 * Call this when the next payment starts. It ends the pending payments that the next one replaces.
 * The others go on in the background.
 */
export function settleEarlierPayments(next: Payment) {
  for (const earlier of getPayments()) {
    if (earlier.createdAt === next.createdAt || !isPending(earlier)) continue
    // A submitted payment takes coins or beans, and has no order that the server could close. When its page starts
    // another payment, the page has just found out that nothing was taken.
    const isReplaced = earlier.state === 'submitted' ? earlier.pageUrl === next.pageUrl : isAtRisk(earlier, next)
    if (isReplaced) applyEvent(earlier, 'orderClosed')
    else moveToBackground(earlier)
  }
}

/** Whether money of the earlier payment could be lost or spent twice if the next product was ordered now. */
const isAtRisk = (earlier: Payment, next: { purpose: Purpose; product: Product }) =>
  isSameProduct(earlier.product, next.product) || isReplacedBy(earlier, next)

function needsCheck(earlier: Payment, purpose: Purpose, product: Product): boolean {
  if (earlier.state !== 'paid') return isPending(earlier)
  // Paid, but the server doesn't know it yet. That doesn't matter for what can be bought repeatedly, such as tips.
  return leavesPageWhenPaid(earlier.purpose) && isAtRisk(earlier, { purpose, product })
}

/**
 * Finds out how an earlier payment has ended, and tells the user. Resolves with whether
 * they still want to buy the product.
 */
async function checkEarlierPayment(earlier: Payment, seller: PurchaseContext, product: Product): Promise<boolean> {
  const result = await fetchEarlierResult(earlier, seller, product)
  const isSame = isSameProduct(earlier.product, product)
  switch (result) {
    case 'paid':
    case 'confirmed':
      if (!isSame) return offerToContinue(earlier, result, seller, product)
      await finishWithEarlierPayment(earlier, result, seller)
      return false
    case 'orderClosed':
      await applyResult(earlier, result)
      return true
    case 'unpaid':
    case 'returnedWithoutResult':
      // The channel has taken the money, but the server doesn't know it yet.
      if (isSame && earlier.state === 'paid') {
        throw new RequestError(`${formatProductName(earlier)}${CONFIRMING_RESULT}，请稍后再试`)
      }
      return true
  }
}

async function fetchEarlierResult(earlier: Payment, seller: PurchaseContext, product: Product): Promise<ResultEvent> {
  const { page, purpose, options } = seller
  const isSame = isSameProduct(earlier.product, product)
  const isRisky = isAtRisk(earlier, { purpose, product })
  // The record of this page tells only about the products that this page sells.
  const isSoldHere = earlier.pageUrl === formatRoute(page) || (earlier.state === 'submitted' && isSame)
  const checkOwned = isSoldHere ? options.refreshOwnership : undefined
  // The user may have paid on their latest visit to a channel, so the server gets time to learn of that. Among several
  // pending shop orders, that visit was for the latest one. The others are in the background by now, and needn't wait.
  const isSoldAgain = isSame && (purpose !== 'goods' || earlier.state !== 'inBackground')

  const closeOverlay = showLoadingOverlay(CONFIRMING_RESULT, page.key)
  try {
    if (isRisky) return await waitForResult(earlier, { checkOwned, isSoldAgain })
    return await fetchResult(earlier, checkOwned)
  } catch (error) {
    // While the server fails, the app sells nothing for which the user might pay twice, until the earlier order has
    // expired. Other products can still be bought.
    const isServerError = isResponseLost(error) && error.status !== undefined
    if (isServerError && isTooLateForResult(earlier)) return 'orderClosed'
    if (isServerError && !isRisky) return 'returnedWithoutResult'
    throw error
  } finally {
    closeOverlay()
  }
}

/** The user has already paid for what this page was about to sell. So the page reacts as if they had bought it here. */
async function finishWithEarlierPayment(earlier: Payment, result: ResultEvent, { page }: PurchaseContext) {
  const stored = findStoredPayment(earlier) ?? earlier
  if (wasPaid(earlier)) {
    // The user was told long ago, so `applyResult` stays silent. Without a message the tap would seem to do nothing.
    toast(`${formatProductName(earlier)}支付成功`)
  } else if (!wasPaid(stored)) {
    // `applyResult` tells the user on the page that waits for the payment, which is this one from now on.
    payingPages.set(earlier.createdAt, page)
  }
  await applyResult(earlier, result)
}

/**
 * The user has paid for another product. Tells them if they don't know it yet, and asks
 * whether they still want to buy this one.
 */
async function offerToContinue(earlier: Payment, result: ResultEvent, seller: PurchaseContext, product: Product) {
  const { page, purpose, options } = seller
  await applyResult(earlier, result, page)
  // The earlier purchase may include this product, as a column includes its courses.
  const isOwned = leavesPageWhenPaid(purpose) && (await options.refreshOwnership?.(product))
  if (wasPaid(earlier)) return !isOwned
  const { confirmed } = await showDialog({
    title: '支付成功',
    text: `上一笔订单${formatProductName(earlier)}已经付款成功`,
    confirmText: isOwned ? '知道了' : '继续购买',
    showCancel: !isOwned,
  })
  return !isOwned && confirmed
}
