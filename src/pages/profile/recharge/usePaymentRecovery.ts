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
 * coins, now or earlier. `resultMessage` is the text for a dialog: the page clears it when the dialog closes.
 */
export function usePaymentRecovery(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  const resultMessage = ref('')

  async function creditPayments(paymentStore: CoinPaymentStore, hideLoadingOverlay: () => void) {
    for (const payment of paymentStore.getAll()) {
      if (!paymentStore.isOwnerLoggedIn()) return
      const isCredited = await creditPayment(paymentStore, payment, hideLoadingOverlay)
      if (isCredited) onCredited()
    }
  }

  const recoverPayments = useAction(async () => {
    const paymentStore = getCoinPaymentStore()
    const hadPayments = paymentStore.getAll().length > 0
    const hideLoadingOverlay = showLoadingOverlay('正在查询订单，请稍后…')
    try {
      await creditPayments(paymentStore, hideLoadingOverlay)
      // Either a message has told the user why payments remain, or the user has logged out.
      const hasRemainingPayments = paymentStore.getAll().length > 0
      if (hasRemainingPayments) return
      await wait(OVERLAY_READING_MS)
      resultMessage.value = hadPayments ? 'Lumiq币充值订单已成功恢复' : '未查找到充值失败的订单，请联系助教或客服'
    } finally {
      hideLoadingOverlay()
    }
  })

  return { recoverPayments, resultMessage }
}

/** Resolves with whether the user has got the coins, now or earlier. Such payments are removed from the store. */
async function creditPayment(
  paymentStore: CoinPaymentStore,
  payment: AppleTransaction,
  hideLoadingOverlay: () => void,
): Promise<boolean> {
  try {
    await paymentStore.credit(payment)
    return true
  } catch (error) {
    const { code, userMessage } = toRequestError(error)
    hideLoadingOverlay() // It would cover the message.
    // If the coins were credited earlier, the server's message says so.
    if (!isHandledByApp(error)) toast(userMessage)
    const wasCreditedEarlier = code === ALREADY_CREDITED_CODE
    if (wasCreditedEarlier) paymentStore.remove(payment)
    return wasCreditedEarlier
  }
}
