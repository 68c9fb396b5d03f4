import { computed, ref } from 'vue'
import { memberQueryCardList, unBindCard } from '@/apis/member'
import type { BankCard } from '@/apis/records/payment'
import { useAction, useRecord } from '@/habits'
import { showModal, toast } from '@/platform/feedback'
import { listOf } from '@/utils/lists'

/** The member's cards; whenever they are loaded the first one is chosen. */
export function useCards() {
  const chosenId = ref<number>()
  const cards = useRecord(async () => {
    const answer = await memberQueryCardList()
    const found = listOf(answer)
    chosenId.value = found[0]?.id
    return found
  })
  const chosen = computed(() => cards.data.value?.find(({ id }) => id === chosenId.value))
  const choose = ({ id }: BankCard) => {
    chosenId.value = chosenId.value === id ? undefined : id
  }

  const unbind = useAction(async ({ id, agreeId }: BankCard) => {
    if (!(await showModal({ title: ' ', texts: '确认解绑该银行卡？' }))) return
    await unBindCard({ id, agreeid: agreeId })
    toast('解绑成功')
    await cards.reload()
  })
  return { cards, chosen, choose, unbind }
}
