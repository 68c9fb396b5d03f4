import { isResponseLost, RequestError } from '@/apis/http'
import { formatRoute, type Page } from '@/navigation'
import { showDialog, showLoadingOverlay, toast } from '@/platform/feedback'
import { leavesPageWhenPaid, productTitle } from './afterPayment'
import { applyResult, fetchResult, moveToBackground, payingPages, waitForResult } from './paymentResults'
import { payments, type Payment } from './payments'
import {
  applyEvent,
  CONFIRMING_RESULT,
  findStoredPayment,
  isExpired,
  isPending,
  isSameProduct,
  wasPaid,
  type PaymentEvent,
} from './paymentStates'
import { isReplacedBy } from './purposes'
import type { Product, PurchaseOptions, Purpose } from './types'

/**
 * Before a page sells something, it finds out how the user's earlier payments ended: otherwise the user could pay twice for
 * the same product, or a new order could close one whose money is still on its way to the server.
 */
export function earlierPayments(page: Page, purpose: Purpose, checkOwned: PurchaseOptions['checkOwned']) {
  /** Whether money of the earlier payment could be lost or spent twice if the product was ordered now. */
  const isAtRisk = (earlier: Payment, next: { purpose: Purpose; product: Product }) =>
    isSameProduct(earlier.product, next.product) || isReplacedBy(earlier, next)

  function needsCheck(earlier: Payment, product: Product) {
    if (earlier.state !== 'paid') return isPending(earlier)
    // Paid, but the server doesn't know it yet. That doesn't matter for what can be bought repeatedly, such as tips.
    return leavesPageWhenPaid(earlier.purpose) && isAtRisk(earlier, { purpose, product })
  }

  async function fetchEarlierResult(earlier: Payment, product: Product): Promise<PaymentEvent> {
    const isSame = isSameProduct(earlier.product, product)
    const isRisky = isAtRisk(earlier, { purpose, product })
    // The record of this page tells only about the products that this page sells.
    const isSoldHere = earlier.pageUrl === formatRoute(page) || (earlier.state === 'submitted' && isSame)
    const checkOwnedHere = isSoldHere ? checkOwned : undefined
    // A list of shop orders can have several pending ones. On the user's last visit to a channel they can only have paid the last.
    const isSoldAgain = isSame && (purpose !== 'goods' || earlier.state !== 'inBackground')

    const closeOverlay = showLoadingOverlay(CONFIRMING_RESULT, page.key)
    try {
      if (isRisky) return await waitForResult(earlier, checkOwnedHere, isSoldAgain)
      return await fetchResult(earlier, checkOwnedHere)
    } catch (error) {
      // While the server is broken, the user can't buy what puts money at risk, until the earlier order can't be paid any more.
      // Everything else is sold all the same.
      const isServerError = isResponseLost(error) && error.status !== undefined
      if (isServerError && isExpired(earlier)) return 'orderClosed'
      if (isServerError && !isRisky) return 'returnedWithoutResult'
      throw error
    } finally {
      closeOverlay()
    }
  }

  /** Finds out how one earlier payment ended, tells the user, and resolves with whether they still want to buy the product. */
  async function mayBuyAfter(earlier: Payment, product: Product): Promise<boolean> {
    const result = await fetchEarlierResult(earlier, product)
    const isSame = isSameProduct(earlier.product, product)

    if (result !== 'paid' && result !== 'confirmed') {
      if (result === 'orderClosed') await applyResult(earlier, result)
      else if (isSame && earlier.state === 'paid') {
        throw new RequestError(`${productTitle(earlier)}${CONFIRMING_RESULT}，请稍后再试`)
      }
      return true
    }

    if (isSame) {
      // The user has what this page was about to sell, so the page reacts as if they had bought it here.
      if (wasPaid(earlier)) toast(`${productTitle(earlier)}支付成功`)
      else if (!wasPaid(findStoredPayment(earlier) ?? earlier)) payingPages.set(earlier.createdAt, page)
      await applyResult(earlier, result)
      return false
    }

    await applyResult(earlier, result, page)
    // The earlier purchase may include this product, as a column includes its courses.
    const isOwned = leavesPageWhenPaid(purpose) && (await checkOwned?.(product))
    if (wasPaid(earlier)) return !isOwned
    const { confirmed } = await showDialog({
      title: '支付成功',
      text: `上一笔订单${productTitle(earlier)}已经付款成功`,
      confirmText: isOwned ? '知道了' : '继续购买',
      showCancel: !isOwned,
    })
    return !isOwned && confirmed
  }

  return {
    /** Resolves with whether the product may be sold now. Throws while that can't be known. */
    async mayBuy(product: Product): Promise<boolean> {
      // A payment is checked again if its state has changed meanwhile.
      const keyOf = ({ state, createdAt }: Payment) => state + createdAt
      const checkedKeys = new Set<string>()
      const findNext = () =>
        payments().find((payment) => needsCheck(payment, product) && !checkedKeys.has(keyOf(payment)))

      let earlier = findNext()
      while (earlier) {
        checkedKeys.add(keyOf(earlier))
        if (!(await mayBuyAfter(earlier, product))) return false
        earlier = findNext()
      }
      return true
    },

    /** Has to run when the next payment starts. It ends the pending payments that this one replaces; the others go on in the background. */
    replaceBy(next: Payment) {
      for (const earlier of payments()) {
        if (earlier.createdAt === next.createdAt || !isPending(earlier)) continue
        const isReplaced = earlier.state === 'submitted' ? earlier.pageUrl === next.pageUrl : isAtRisk(earlier, next)
        if (isReplaced) applyEvent(earlier, 'orderClosed')
        else moveToBackground(earlier)
      }
    },
  }
}
