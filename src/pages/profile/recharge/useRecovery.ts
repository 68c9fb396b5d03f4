import { ref } from 'vue'
import { CREDITED_BEFORE } from '@/apis/records/wallet'
import { asFailure, useAction, useCover } from '@/habits'
import { toast } from '@/platform/feedback'
import { wait } from '@/utils/wait'
import { myReceipts, type Receipts } from './receipts'

const PAUSE_MS = 1000

/** Sends the receipts that are still pending again, one at a time. `notice` says how that ended. */
export function useRecovery(credited: () => unknown) {
  const cover = useCover()
  const notice = ref('')

  async function sendAgain(receipts: Receipts, failed: () => void) {
    for (const transaction of receipts.pending()) {
      if (!receipts.ownerIsHere()) return
      await receipts.credit(transaction).then(credited, (error) => {
        const { code, handled, words } = asFailure(error)
        if (code === CREDITED_BEFORE) {
          receipts.drop(transaction)
          credited()
        }
        if (!handled) toast(words)
        failed()
      })
    }
  }

  const recover = useAction(async () => {
    const receipts = myReceipts()
    const hadAny = receipts.pending().length > 0
    const uncover = cover('正在查询订单，请稍后…')
    try {
      await sendAgain(receipts, uncover)
      if (receipts.pending().length) return
      await wait(PAUSE_MS)
      notice.value = hadAny ? 'Lumiq币充值订单已成功恢复' : '未查找到充值失败的订单，请联系助教或客服'
    } finally {
      uncover()
    }
  })

  return { recover, notice }
}
