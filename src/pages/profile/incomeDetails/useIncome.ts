import { computed, ref, watch } from 'vue'
import { REWARD_STATE, REWARD_TYPE } from '@/apis/records/wallet'
import { incomeDetails } from '@/apis/wallet'
import { goHomeWhenRejected } from '@/components/ledger/goHomeWhenRejected'
import { useNumberedList } from '@/components/ledger/useNumberedList'
import { onReturn, usePage } from '@/navigation'

/** The user's rewards in health beans or in money, with the balance. */
export function useIncome() {
  const requestedType = usePage().query.rewardType || REWARD_TYPE.BEANS
  /** The selected filter. */
  const state = ref<string>(REWARD_STATE.ANY)
  const list = useNumberedList({
    getFilter: () => (state.value === REWARD_STATE.ANY ? undefined : state.value),
    load: (page, type) => incomeDetails({ ...page, rewardType: requestedType, type }),
    getRows: (response) => response.rewardList,
  })
  watch(state, () => list.reload({ clear: true, scrollToTop: true }))
  onReturn(list.reload)
  goHomeWhenRejected(list)

  const { latestResponse: overview } = list
  /** Whether the rewards are in money. The server may send the other type than the requested one. */
  const isMoney = computed(() => Boolean(Number(overview.value?.rewardType)))
  return { list, overview, state, isMoney }
}
