import { ref } from 'vue'
import { isHandledByApp } from '@/apis/http'
import { CREDITED_BEFORE_CODE } from '@/apis/records/wallet'
import { toRequestError, useAction, useLoadingOverlay } from '@/composables'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { getReceipts, type Receipts } from './receipts'

const RESULT_DELAY_MS = 1000

/**
 * Sends payments again for which the coins are missing, when the user asks for it. `notice` is the result, for a dialog.
 * `onCredited` runs for each payment that is credited.
 */
export function useRecovery(onCredited: () => unknown) {
  const showLoadingOverlay = useLoadingOverlay()
  const notice = ref('')

  async function sendPending(receipts: Receipts, onError: () => void) {
    for (const transaction of receipts.getPending()) {
      if (!receipts.isOwnerLoggedIn()) return
      try {
        await receipts.credit(transaction)
        onCredited()
      } catch (error) {
        const { code, userMessage } = toRequestError(error)
        if (code === CREDITED_BEFORE_CODE) {
          receipts.remove(transaction)
          onCredited()
        }
        if (!isHandledByApp(error)) toast(userMessage)
        onError()
      }
    }
  }

  const recover = useAction(async () => {
    const receipts = getReceipts()
    const hadPending = receipts.getPending().length > 0
    const hideLoadingOverlay = showLoadingOverlay('正在查询订单，请稍后…')
    try {
      await sendPending(receipts, hideLoadingOverlay)
      if (receipts.getPending().length) return
      await wait(RESULT_DELAY_MS)
      notice.value = hadPending ? 'Lumiq币充值订单已成功恢复' : '未查找到充值失败的订单，请联系助教或客服'
    } finally {
      hideLoadingOverlay()
    }
  })

  return { recover, notice }
}
