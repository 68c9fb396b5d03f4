import { useAction, useLoadingOverlay, usePageTimeout } from '@/composables'
import { onShow } from '@/navigation'
import { buyAppleProduct, getUnfinishedAppleTransactions } from '@/platform/applePay'
import { showDialog } from '@/platform/feedback'
import { requireLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { getCoinPaymentStore, type CoinPaymentStore } from './coinPaymentStore'
import { useAppleProducts } from './useAppleProducts'
import { usePageMessage } from './usePageMessage'
import { usePaymentProcessing } from './usePaymentProcessing'

/** A user who hasn't received the coins for this many payments can't buy more. */
const MAX_PENDING_PAYMENTS = 3
/** How long after the page is shown the app asks the phone for unfinished payments. */
const RESTORE_DELAY_MS = 200

/**
 * Returns an action that buys coins from Apple. `onCredited` runs whenever the user has got coins.
 *
 * Two kinds of earlier payments may still be without coins:
 * - The phone keeps a payment as unfinished until the app reports that the server has credited the coins. Whenever the
 *   page is shown, it processes these payments.
 * - The app itself stores a payment as pending as soon as it knows of it. Before the user buys more, the app sends the
 *   pending payments to the server again.
 */
export function useTopUp(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  const showMessage = usePageMessage()
  const runLater = usePageTimeout()
  const processPayment = usePaymentProcessing(onCredited)
  const areProductsLoaded = useAppleProducts()

  async function processUnfinishedPayments() {
    if (!isLoggedIn()) return
    const paymentStore = getCoinPaymentStore()
    // If the phone can't list the payments now, the page asks again when it is next shown.
    const payments = await getUnfinishedAppleTransactions().catch(() => [])
    for (const payment of payments) {
      void processPayment(payment, paymentStore, { isRestored: true })
    }
  }
  onShow(() => runLater(RESTORE_DELAY_MS, processUnfinishedPayments))

  async function creditPendingPayments(paymentStore: CoinPaymentStore) {
    const payments = paymentStore.getAll()
    const hideLoadingOverlay = showLoadingOverlay('加载中')
    await Promise.allSettled(payments.map((payment) => paymentStore.creditAgain(payment)))
    hideLoadingOverlay()
    if (paymentStore.getAll().length < payments.length) onCredited()
  }

  /** Resolves with `undefined` if the payment has failed, or if the user has canceled it. */
  async function tryToPay(productId: string, paymentStore: CoinPaymentStore) {
    const hideLoadingOverlay = showLoadingOverlay('加载中')
    try {
      return await payForProduct(productId, paymentStore)
    } catch {
      return undefined
    } finally {
      hideLoadingOverlay()
    }
  }

  return useAction(async (productId: string) => {
    if (!requireLogin()) return
    if (!areProductsLoaded.value) {
      await showMessage('支付调起失败，请稍后重试')
      return
    }
    const paymentStore = getCoinPaymentStore()
    const pendingCount = paymentStore.getAll().length
    if (pendingCount >= MAX_PENDING_PAYMENTS) {
      await showMessage('您有未到账的充值订单，请稍后再试')
      return
    }
    if (pendingCount > 0) {
      await creditPendingPayments(paymentStore)
      // The user may only have wanted the missing coins.
      const wantsMoreCoins = await askWhetherToBuyMore(paymentStore.getAll().length)
      if (!wantsMoreCoins) return
    }

    const payment = await tryToPay(productId, paymentStore)
    if (payment) {
      await processPayment(payment, paymentStore)
      return
    }
    void showMessage('支付失败')
    void processUnfinishedPayments() // Apple may have received the money nevertheless.
  })
}

async function askWhetherToBuyMore(pendingCount: number): Promise<boolean> {
  const { confirmed } = await showDialog({
    title: '提示',
    text: pendingCount
      ? '您有一笔充值已付款，还没有确认到账。要再充值一次吗？'
      : '刚才的充值已经到账。要再充值一次吗？',
    confirmText: '再次充值',
    showCancel: true,
  })
  return confirmed
}

async function payForProduct(productId: string, paymentStore: CoinPaymentStore) {
  // Apple doesn't say which user has made a payment, so the app remembers the last buyer of each product. The payments
  // that are still unfinished have to be stored for that buyer before the current user becomes the last buyer. If the
  // phone can't list them, nothing is bought, because another user's payment could then be credited to this one.
  for (const payment of await getUnfinishedAppleTransactions()) paymentStore.add(payment)
  paymentStore.storeBuyer(productId)
  return buyAppleProduct(productId)
}
