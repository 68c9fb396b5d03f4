import { reactive, type Ref } from 'vue'
import type { IncomeOverview } from '@/apis/records/wallet'
import { rewardRule } from '@/apis/wallet'
import { useAction } from '@/composables'
import { useOpenWithdrawalPage } from '@/features/wallet/withdrawal'
import { removeZeroDecimals } from '@/utils/prices'

/**
 * The dialog with the rules for health beans or for withdrawals. The button for a withdrawal opens the rules first.
 * When the user has accepted them, the withdrawal page opens.
 */
export function useIncomeRules(overview: Readonly<Ref<IncomeOverview | undefined>>, isMoney: Readonly<Ref<boolean>>) {
  const dialog = reactive({ isOpen: false, text: '' })
  const openWithdrawalPage = useOpenWithdrawalPage()

  const openRules = useAction(async () => {
    const rules = await rewardRule({ type: overview.value?.rewardType })
    Object.assign(dialog, { isOpen: true, text: String(rules || '暂无规则说明') })
  })

  function acceptRules() {
    dialog.isOpen = false
    if (!isMoney.value) return
    const { usefulReward: balance, minimum, locked: isUnderReview } = overview.value ?? {}
    void openWithdrawalPage({ balance, minimum: removeZeroDecimals(minimum), isUnderReview })
  }

  return { dialog, openRules, acceptRules }
}
