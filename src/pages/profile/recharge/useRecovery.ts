import { ref } from 'vue'
import { isHandledByApp } from '@/apis/http'
import { ALREADY_CREDITED_CODE } from '@/apis/records/wallet'
import { toRequestError, useAction, useLoadingOverlay } from '@/composables'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { getPendingPayments, type PendingPayments } from './pendingPayments'

const RESULT_DELAY_MS = 1000

/**
 * Sends payments again for which the coins are missing, when the user asks for it. `resultMessage` is for a dialog.
 * `onCredited` runs for each payment for which the user has got the coins.
 */
export function useRecovery(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  const resultMessage = ref('')

  async function sendPayments(pendingPayments: PendingPayments, onError: () => void) {
    for (const payment of pendingPayments.getAll()) {
      if (!pendingPayments.isOwnerLoggedIn()) return
      try {
        await pendingPayments.credit(payment)
        onCredited()
      } catch (error) {
        const { code, userMessage } = toRequestError(error)
        if (code === ALREADY_CREDITED_CODE) {
          pendingPayments.remove(payment)
          onCredited()
        }
        if (!isHandledByApp(error)) toast(userMessage)
        onError()
      }
    }
  }

  const recoverPayments = useAction(async () => {
    const pendingPayments = getPendingPayments()
    const hadPayments = pendingPayments.getAll().length > 0
    const hideLoadingOverlay = showLoadingOverlay('正在查询订单，请稍后…')
    try {
      await sendPayments(pendingPayments, hideLoadingOverlay)
      if (pendingPayments.getAll().length) return // The user has seen why the server has rejected them.
      await wait(RESULT_DELAY_MS)
      resultMessage.value = hadPayments ? 'Lumiq币充值订单已成功恢复' : '未查找到充值失败的订单，请联系助教或客服'
    } finally {
      hideLoadingOverlay()
    }
  })

  return { recoverPayments, resultMessage }
}
