import { useAction, useHasUserLeft, useLoadingOverlay, usePageTimeout } from '@/composables'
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
const MAX_STORED_PAYMENTS = 3

/** How long after the page is shown the app asks the phone for unfinished payments. */
const RESTORE_DELAY_MS = 200

/**
 * Returns an action that buys coins from Apple. `onCredited` runs whenever the user has got coins.
 *
 * Until the server has credited the coins, a payment is kept in two places:
 * - The phone keeps it as an unfinished payment. Whenever the page is shown, the app processes all of these.
 * - The app keeps it as a stored payment (see `getCoinPaymentStore`). Before the user buys more, the app sends all of
 *   these to the server again.
 */
export function useTopUp(onCredited: () => unknown) {
  const hasUserLeft = useHasUserLeft()
  const showLoadingOverlay = useLoadingOverlay()
  const showMessage = usePageMessage()
  const runLater = usePageTimeout()
  const processPayment = usePaymentProcessing(onCredited)
  const { areProductsLoaded } = useAppleProducts()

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

  async function creditStoredPayments(paymentStore: CoinPaymentStore) {
    const payments = paymentStore.getAll()
    const hideLoadingOverlay = showLoadingOverlay('加载中')
    await Promise.allSettled(payments.map((payment) => paymentStore.ensureCredited(payment)))
    hideLoadingOverlay()
    if (paymentStore.getAll().length < payments.length) onCredited()
  }

  /**
   * Sends stored payments to the server, and asks the user whether to buy more. Resolves with whether the purchase can
   * go on. Without stored payments, it can.
   */
  async function settleStoredPayments(paymentStore: CoinPaymentStore): Promise<boolean> {
    const storedCount = paymentStore.getAll().length
    if (storedCount === 0) return true
    if (storedCount >= MAX_STORED_PAYMENTS) {
      await showMessage('您有未到账的充值订单，请稍后再试')
      return false
    }
    await creditStoredPayments(paymentStore)
    if (hasUserLeft()) return false
    // The user may only have wanted the missing coins.
    return askWhetherToBuyMore(paymentStore.getAll().length > 0)
  }

  /** Pays for the product with Apple. Resolves with `undefined` if that fails, or if the user has canceled it. */
  async function tryToPay(productId: string, paymentStore: CoinPaymentStore) {
    const hideLoadingOverlay = showLoadingOverlay('加载中')
    try {
      // Apple doesn't say which user has made a payment, so the app remembers the last buyer of each product. Payments
      // that are still unfinished have to be stored for that buyer before the current user becomes the last buyer. If
      // the phone can't list them, nothing is bought, because this user could then get the coins for another user's
      // payment.
      for (const payment of await getUnfinishedAppleTransactions()) paymentStore.storeForBuyer(payment)
      paymentStore.markOwnerAsLastBuyer(productId)
      return await buyAppleProduct(productId)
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
    const canGoOn = await settleStoredPayments(paymentStore)
    if (!canGoOn) return

    const payment = await tryToPay(productId, paymentStore)
    if (payment) {
      await processPayment(payment, paymentStore)
      return
    }
    void showMessage('支付失败')
    void processUnfinishedPayments() // Apple may have received the money nevertheless.
  })
}

async function askWhetherToBuyMore(areCoinsMissing: boolean): Promise<boolean> {
  const { confirmed } = await showDialog({
    title: '提示',
    text: areCoinsMissing ? '您有充值已付款，还没有确认到账。要再充值一次吗？' : '刚才的充值已经到账。要再充值一次吗？',
    confirmText: '再次充值',
    showCancel: true,
  })
  return confirmed
}
