import { isHandledByApp, isResponseLost } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { toRequestError } from '@/composables'
import type { AppleTransaction } from '@/platform/applePay'
import { toast } from '@/platform/feedback'
import type { CoinPaymentStore } from './coinPaymentStore'
import { usePageMessage } from './usePageMessage'

/**
 * The ids of payments that are being sent to the server, so that none is sent twice at the same time. Whenever the page
 * is shown, for example after Apple's payment sheet has closed, it processes all payments that the phone still has.
 */
const sendingIds = new Set<string>()

interface ProcessingOptions {
  /** Whether the phone has delivered an earlier payment again. If not, the user has just made the payment. */
  isRestored?: boolean
}

/**
 * Returns a function that stores a payment which Apple has charged, and reports it to the server, so that the user gets
 * the coins. `onCredited` runs for each payment for which the user has got them.
 */
export function usePaymentProcessing(onCredited: () => unknown) {
  const showMessage = usePageMessage()

  return async function processPayment(
    payment: AppleTransaction,
    paymentStore: CoinPaymentStore,
    { isRestored = false }: ProcessingOptions = {},
  ) {
    paymentStore.storeForBuyer(payment)
    const belongsToOtherUser = !paymentStore.has(payment)
    if (belongsToOtherUser) {
      // The user has just tried to pay, but the phone has returned another user's unfinished payment for this product.
      if (!isRestored) await showMessage('这笔充值由另一个账号付款，请登录那个账号查收')
      return
    }
    const id = payment.transactionIdentifier
    if (sendingIds.has(id)) return

    sendingIds.add(id)
    try {
      await creditWithRetry(payment, paymentStore)
      onCredited()
      void showMessage('支付成功')
    } catch (error) {
      const { code, userMessage } = toRequestError(error)
      if (isRestored && code === ALREADY_CREDITED_CODE) {
        // No message: the user has seen the result before, and sees the coins in the balance.
        paymentStore.remove(payment)
        onCredited()
      } else if (!isHandledByApp(error)) {
        // The payment stays stored. The notes on the page have a link with which the user can send it again.
        toast(userMessage)
      }
    } finally {
      sendingIds.delete(id)
    }
  }
}

/** Sends a payment to the server. After a lost response, sends it again, because the server credits it only once. */
async function creditWithRetry(payment: AppleTransaction, paymentStore: CoinPaymentStore) {
  try {
    await paymentStore.credit(payment)
  } catch (error) {
    if (!isResponseLost(error)) throw error
    await paymentStore.ensureCredited(payment) // The first request may have succeeded.
  }
}
