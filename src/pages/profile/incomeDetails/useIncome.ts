import { computed, reactive, ref, watch } from 'vue'
import { incomeDetails, rewardRule } from '@/apis/member'
import { REWARD_TYPE, REWARD_STATE } from '@/apis/records/wallet'
import { leavePageWhenRejected, useLedger } from '@/components/ledger/useLedger'
import { useOpenWithdrawalPage } from '@/features/wallet/withdrawal'
import { useAction } from '@/composables'
import { onReturn, usePage } from '@/navigation'
import { toNumPrice } from '@/utils/prices'

/** The user's rewards, in health beans or in money. `inMoney` comes from the response, because the server may send the other kind. */
export function useIncome() {
  const rewardType = usePage().query.rewardType || REWARD_TYPE.BEANS
  const state = ref<string>(REWARD_STATE.ANY)
  const list = useLedger({
    filter: () => (state.value === REWARD_STATE.ANY ? undefined : state.value),
    load: (page, type) => incomeDetails({ ...page, rewardType, type }),
    getRows: (response) => response.rewardList,
  })
  watch(state, () => list.reload({ clear: true, scrollToTop: true }))
  onReturn(list.reload)
  leavePageWhenRejected(list)

  const { latestResponse: summary } = list
  const isMoney = computed(() => Boolean(Number(summary.value?.rewardType)))

  // The button for a withdrawal shows the rules first. When the user closes them, the withdrawal page opens.
  const withdraw = useOpenWithdrawalPage()
  const rules = reactive({
    shown: false,
    text: '',
    open: useAction(async (): Promise<void> => {
      const text = await rewardRule({ type: summary.value?.rewardType })
      rules.text = String(text || '暂无规则说明')
      rules.shown = true
    }),
    acknowledge() {
      rules.shown = false
      const { usefulReward: balance, minimum, locked } = summary.value ?? {}
      if (isMoney.value) void withdraw({ balance, minimum: toNumPrice(minimum), isUnderReview: locked })
    },
  })

  return { list, summary, state, isMoney, rules }
}
