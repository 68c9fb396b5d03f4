import { computed, reactive, ref, watch } from 'vue'
import { incomeDetails, rewardRule } from '@/apis/member'
import { INCOME, REWARD_STATE } from '@/apis/records/wallet'
import { leaveWhenRefused, useLedger } from '@/components/ledger/useLedger'
import { useWithdrawalEntry } from '@/features/wallet/withdrawal'
import { useAction } from '@/habits'
import { onReturn, usePage } from '@/navigation'
import { toNumPrice } from '@/utils/prices'

/** The ledger of beans or of money: the answer says which, not the address. */
export function useIncome() {
  const rewardType = usePage().query.rewardType || INCOME.BEANS
  const state = ref<string>(REWARD_STATE.ANY)
  const list = useLedger({
    filter: () => (state.value === REWARD_STATE.ANY ? undefined : state.value),
    ask: (page, type) => incomeDetails({ ...page, rewardType, type }),
    rows: (answer) => answer.rewardList,
  })
  watch(state, () => list.reload({ clear: true, toTop: true }))
  onReturn(list.reload)
  leaveWhenRefused(list)

  const { summary } = list
  const inMoney = computed(() => Boolean(Number(summary.value?.rewardType)))

  // A withdrawal begins with reading its rules.
  const withdraw = useWithdrawalEntry()
  const rules = reactive({
    shown: false,
    text: '',
    open: useAction(async (): Promise<void> => {
      rules.text = String((await rewardRule({ type: summary.value?.rewardType })) || '暂无规则说明')
      rules.shown = true
    }),
    acknowledge() {
      rules.shown = false
      const { usefulReward: balance, minimum, locked } = summary.value ?? {}
      if (inMoney.value) void withdraw({ balance, minimum: toNumPrice(minimum), locked })
    },
  })

  return { list, summary, state, inMoney, rules }
}
