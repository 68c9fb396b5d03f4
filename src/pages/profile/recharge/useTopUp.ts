import { shallowRef } from 'vue'
import { useAction, useLoadingOverlay, usePageTimeout, useRunWhenOnTop } from '@/composables'
import { onLoad, onShow, relaunch } from '@/navigation'
import { getUnfinishedAppleTransactions, loadAppleProducts, buyAppleProduct } from '@/platform/applePay'
import { showDialog } from '@/platform/feedback'
import { requireLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { COIN_PRODUCTS } from './coinProducts'
import { getPendingPayments, type PendingPayments } from './pendingPayments'
import { usePaymentProcessing } from './usePaymentProcessing'

/** With so many payments without coins, the user can't buy more. */
const MAX_PENDING_PAYMENTS = 3
const RESTORE_DELAY_MS = 200

/**
 * Returns an action that buys coins from Apple. Whenever the page is shown, it also processes payments that weren't
 * finished earlier. `onCredited` runs for each payment for which the user has got the coins.
 */
export function useTopUp(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  const runLater = usePageTimeout()
  const { processPayment, showMessage } = usePaymentProcessing(onCredited)
  const canPay = useProductLoading(showMessage)

  async function restorePayments() {
    if (!isLoggedIn()) return
    const pendingPayments = getPendingPayments()
    for (const payment of await getUnfinishedPayments()) {
      void processPayment(payment, pendingPayments, { isRestored: true })
    }
  }
  onShow(() => runLater(RESTORE_DELAY_MS, restorePayments))

  /**
   * If the coins for an earlier payment are still missing, sends that payment again and asks the user whether to buy
   * more. The user may only want the missing coins.
   */
  async function confirmAnotherPurchase(pendingPayments: PendingPayments): Promise<boolean> {
    const payments = pendingPayments.getAll()
    if (!payments.length) return true

    await Promise.allSettled(payments.map(pendingPayments.creditAgain)).finally(showLoadingOverlay('加载中'))
    const remainingCount = pendingPayments.getAll().length
    if (remainingCount < payments.length) onCredited()
    const { confirmed } = await showDialog({
      title: '提示',
      text: remainingCount
        ? '您有一笔充值已付款，还没有确认到账。要再充值一次吗？'
        : '刚才的充值已经到账。要再充值一次吗？',
      confirmText: '再次充值',
      showCancel: true,
    })
    return confirmed
  }

  return useAction(async (productId: string) => {
    if (!requireLogin()) return
    if (!canPay.value) return showMessage('支付调起失败，请稍后重试')
    const pendingPayments = getPendingPayments()
    const hasTooManyPending = pendingPayments.getAll().length >= MAX_PENDING_PAYMENTS
    if (hasTooManyPending) return showMessage('您有未到账的充值订单，请稍后再试')
    if (!(await confirmAnotherPurchase(pendingPayments))) return

    const payment = await payForProduct(productId, pendingPayments)
      .finally(showLoadingOverlay('加载中'))
      .catch(() => undefined)
    if (payment) return processPayment(payment, pendingPayments)
    void showMessage('支付失败')
    void restorePayments() // Apple may have received the money nevertheless.
  })
}

/**
 * Apple has to know the products before a payment. Returns whether the user can pay. If Apple doesn't offer the
 * products, the page closes.
 */
function useProductLoading(showMessage: (text: string) => Promise<void>) {
  const showLoadingOverlay = useLoadingOverlay()
  const runWhenOnTop = useRunWhenOnTop()
  const canPay = shallowRef(false)
  onLoad(async () => {
    const productIds = COIN_PRODUCTS.map(({ productId }) => productId)
    try {
      await loadAppleProducts(productIds).finally(showLoadingOverlay('检测支付环境...'))
      canPay.value = true
    } catch {
      await showMessage('暂不支持苹果 iap 支付')
      runWhenOnTop(() => relaunch('pages/mine/mine'))
    }
  })
  return canPay
}

async function payForProduct(productId: string, pendingPayments: PendingPayments) {
  // Unfinished payments belong to the previous buyer of their product, so store them before the buyer changes.
  for (const payment of await getUnfinishedPayments()) pendingPayments.store(payment)
  pendingPayments.storeBuyer(productId)
  return buyAppleProduct(productId)
}

const getUnfinishedPayments = () => getUnfinishedAppleTransactions().catch(() => [])
