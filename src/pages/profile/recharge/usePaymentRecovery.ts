import { ref } from 'vue'
import { isHandledByApp } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { toRequestError, useAction, useLoadingOverlay } from '@/composables'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { getCoinPaymentStore, type CoinPaymentStore } from './coinPaymentStore'

/** The loading overlay stays at least this long, so that the user can read its text. */
const RESULT_DELAY_MS = 1000

/**
 * Lets users recover coins that they have paid for, but not received: `recoverPayments` reports these payments to the
 * server again, which costs nothing. `resultMessage` is the text for a dialog. `onCredited` runs for each payment for
 * which the user has got the coins.
 */
export function usePaymentRecovery(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  const resultMessage = ref('')

  async function creditPayments(paymentStore: CoinPaymentStore, hideLoadingOverlay: () => void) {
    for (const payment of paymentStore.getAll()) {
      if (!paymentStore.isOwnerLoggedIn()) return
      try {
        await paymentStore.credit(payment)
        onCredited()
      } catch (error) {
        const { code, userMessage } = toRequestError(error)
        if (code === ALREADY_CREDITED_CODE) {
          paymentStore.remove(payment)
          onCredited()
        }
        hideLoadingOverlay() // It would cover the message.
        // If the coins were credited before, the server's message says so.
        if (!isHandledByApp(error)) toast(userMessage)
      }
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
      await wait(RESULT_DELAY_MS)
      resultMessage.value = hadPayments ? 'Lumiq币充值订单已成功恢复' : '未查找到充值失败的订单，请联系助教或客服'
    } finally {
      hideLoadingOverlay()
    }
  })

  return { recoverPayments, resultMessage }
}
