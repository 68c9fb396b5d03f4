import { isHandledByApp, isResponseLost } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { toRequestError } from '@/composables'
import { usePage } from '@/navigation'
import type { AppleTransaction } from '@/platform/applePay'
import { showDialog, toast } from '@/platform/feedback'
import type { PendingPayments } from './pendingPayments'

/**
 * The ids of payments that are being sent to the server. When the user returns from Apple's payment sheet, the page is
 * shown again, and finds the payment among the unfinished ones while it is still being sent.
 */
const sendingIds = new Set<string>()

interface ProcessingOptions {
  /** The user hasn't made the payment just now: the phone has delivered it again. */
  isRestored?: boolean
}

/**
 * Sends payments that Apple has received to the server, so that the user gets the coins. `onCredited` runs for each
 * payment for which the user has got them.
 */
export function usePaymentProcessing(onCredited: () => unknown) {
  const page = usePage()

  async function showMessage(text: string) {
    if (!page.view.isClosed) await showDialog({ title: '提示', text, confirmText: '确定' })
  }

  async function processPayment(
    payment: AppleTransaction,
    pendingPayments: PendingPayments,
    { isRestored = false }: ProcessingOptions = {},
  ) {
    const isOwn = pendingPayments.store(payment)
    if (!isOwn) {
      // Instead of asking for money, the phone may have returned an unfinished payment for the same product.
      if (!isRestored) await showMessage('这笔充值由另一个账号付款，请登录那个账号查收')
      return
    }
    const id = payment.transactionIdentifier
    if (!pendingPayments.isOwnerLoggedIn() || sendingIds.has(id)) return

    sendingIds.add(id)
    try {
      await creditWithRetry(payment, pendingPayments)
      onCredited()
      void showMessage('支付成功')
    } catch (error) {
      const { code, userMessage } = toRequestError(error)
      if (isRestored && code === ALREADY_CREDITED_CODE) {
        // No message: the user has seen the result before, and sees the coins in the balance.
        pendingPayments.remove(payment)
        onCredited()
      } else if (!isHandledByApp(error)) {
        toast(userMessage)
      }
    } finally {
      sendingIds.delete(id)
    }
  }

  return { processPayment, showMessage }
}

/** After a lost response, the payment is sent a second time, because the server credits it only once. */
async function creditWithRetry(payment: AppleTransaction, pendingPayments: PendingPayments) {
  try {
    await pendingPayments.credit(payment)
  } catch (error) {
    const canRetry = isResponseLost(error) && pendingPayments.isOwnerLoggedIn()
    if (!canRetry) throw error
    await pendingPayments.creditAgain(payment)
  }
}
