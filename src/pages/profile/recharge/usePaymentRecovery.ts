import { ref } from 'vue'
import { isHandledByApp } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { toRequestError, useAction, useLoadingOverlay } from '@/composables'
import type { AppleTransaction } from '@/platform/applePay'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { getCoinPaymentStore, type CoinPaymentStore } from './coinPaymentStore'

/** How long the loading overlay stays after the last request, so that the user can read its text. */
const OVERLAY_READING_MS = 1000

/**
 * Lets users recover coins that they have paid for, but not received. `recoverPayments` reports these payments to the
 * server again, which doesn't charge the user again. `onCredited` runs for each payment for which the user has got the
 * coins, now or earlier.
 */
export function usePaymentRecovery(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  /** The text for a dialog. The page clears it when the dialog closes. */
  const resultMessage = ref('')

  const recoverPayments = useAction(async () => {
    const paymentStore = getCoinPaymentStore()
    const payments = paymentStore.getAll()
    const hideLoadingOverlay = showLoadingOverlay('正在查询订单，请稍后…')
    try {
      for (const payment of payments) {
        const { isCredited, errorMessage } = await creditPayment(payment, paymentStore)
        if (isCredited) onCredited()
        if (errorMessage) {
          hideLoadingOverlay() // It would cover the message.
          toast(errorMessage)
        }
      }
      // If payments remain, a message has told the user why, or the user has logged out.
      if (paymentStore.getAll().length > 0) return
      await wait(OVERLAY_READING_MS)
      resultMessage.value =
        payments.length > 0 ? 'Lumiq币充值订单已成功恢复' : '未查找到充值失败的订单，请联系助教或客服'
    } finally {
      hideLoadingOverlay()
    }
  })

  return { recoverPayments, resultMessage }
}

/** `isCredited` says whether the user has got the coins, now or earlier. Such payments are removed from the store. */
async function creditPayment(payment: AppleTransaction, paymentStore: CoinPaymentStore) {
  try {
    await paymentStore.credit(payment)
    return { isCredited: true }
  } catch (error) {
    const { code, userMessage } = toRequestError(error)
    const wasCreditedEarlier = code === ALREADY_CREDITED_CODE
    if (wasCreditedEarlier) paymentStore.remove(payment)
    // If the coins were credited earlier, the server's message says so.
    return { isCredited: wasCreditedEarlier, errorMessage: isHandledByApp(error) ? undefined : userMessage }
  }
}
