import { isHandledByApp, isResponseLost } from '@/apis/http'
import { CREDITED_BEFORE_CODE } from '@/apis/records/wallet'
import { toRequestError, useAction, useLoadingOverlay, usePageTimeout } from '@/composables'
import { onLoad, onShow, relaunch, usePage } from '@/navigation'
import {
  loadAppleProducts,
  payWithApple,
  getUnfinishedApplePurchases,
  type AppleTransaction,
} from '@/platform/applePay'
import { showDialog, toast } from '@/platform/feedback'
import { requireLogin } from '@/store/gate'
import { isLoggedIn } from '@/store/session'
import { getReceipts, type Receipts } from './receipts'
import { TIERS } from './tiers'

const MAX_PENDING = 3
const RESTORE_DELAY_MS = 200

/**
 * Ids of the payments that are being sent to the server. When the user returns from Apple's payment sheet, the page is shown
 * again, and `restore` finds the same payment a second time.
 */
const sendingIds = new Set<string>()

/**
 * Returns an action that buys coins from Apple. Payments that weren't finished earlier are processed whenever the page is shown.
 * `onCredited` runs for each payment that is credited.
 */
export function useTopUp(onCredited: () => unknown) {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  const later = usePageTimeout()
  let canPay = false

  async function showMessage(text: string) {
    if (!page.view.isClosed) await showDialog({ title: '提示', text, confirmText: '确定' })
  }

  /** Processes a payment that Apple has received. `isRestored`: the user hasn't made it just now. */
  async function processPayment(transaction: AppleTransaction, receipts: Receipts, isRestored = false) {
    const id = transaction.transactionIdentifier
    const isOwn = receipts.store(transaction)
    if (!isOwn) {
      // If a payment for the same product isn't finished, the phone may return that one instead of asking for money again.
      if (!isRestored) await showMessage('这笔充值由另一个账号付款，请登录那个账号查收')
      return
    }
    if (!receipts.isOwnerLoggedIn() || sendingIds.has(id)) return

    sendingIds.add(id)
    try {
      await creditWithRetry(transaction, receipts)
      onCredited()
      void showMessage('支付成功')
    } catch (error) {
      const { code, userMessage } = toRequestError(error)
      if (isRestored && code === CREDITED_BEFORE_CODE) {
        // No message: the user has seen the result before, and sees the coins in the balance.
        receipts.remove(transaction)
        onCredited()
      } else if (!isHandledByApp(error)) {
        toast(userMessage)
      }
    } finally {
      sendingIds.delete(id)
    }
  }

  async function creditWithRetry(transaction: AppleTransaction, receipts: Receipts) {
    try {
      await receipts.credit(transaction)
    } catch (error) {
      const canRetry = isResponseLost(error) && receipts.isOwnerLoggedIn()
      if (!canRetry) throw error
      await receipts.creditAgain(transaction)
    }
  }

  /**
   * If the coins of an earlier payment are still missing, sends it again and asks the user whether to buy more: they may only
   * want the missing coins.
   */
  async function confirmAnotherPurchase(receipts: Receipts): Promise<boolean> {
    const pending = receipts.getPending()
    if (!pending.length) return true

    await Promise.allSettled(pending.map(receipts.creditAgain)).finally(showLoadingOverlay('加载中'))
    const remainingCount = receipts.getPending().length
    if (remainingCount < pending.length) onCredited()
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

  async function restore() {
    if (!isLoggedIn()) return
    const receipts = getReceipts()
    for (const transaction of await getUnfinishedPurchases()) void processPayment(transaction, receipts, true)
  }

  async function pay(productID: string, receipts: Receipts) {
    // Unfinished payments belong to the previous buyer of their product, so store them before the buyer changes.
    for (const transaction of await getUnfinishedPurchases()) receipts.store(transaction)
    receipts.storeBuyer(productID)
    return payWithApple(productID)
  }

  onLoad(async () => {
    const productIds = TIERS.map(({ productID }) => productID)
    try {
      await loadAppleProducts(productIds).finally(showLoadingOverlay('检测支付环境...'))
      canPay = true
    } catch {
      await showMessage('暂不支持苹果 iap 支付')
      later(0, () => relaunch('pages/mine/mine'))
    }
  })
  onShow(() => later(RESTORE_DELAY_MS, restore))

  return useAction(async (productID: string) => {
    if (!requireLogin()) return
    if (!canPay) return showMessage('支付调起失败，请稍后重试')
    const receipts = getReceipts()
    if (receipts.getPending().length >= MAX_PENDING) return showMessage('您有未到账的充值订单，请稍后再试')
    if (!(await confirmAnotherPurchase(receipts))) return

    const transaction = await pay(productID, receipts)
      .finally(showLoadingOverlay('加载中'))
      .catch(() => undefined)
    if (transaction) return processPayment(transaction, receipts)
    void showMessage('支付失败')
    void restore()
  })
}

const getUnfinishedPurchases = () => getUnfinishedApplePurchases().catch(() => [])
