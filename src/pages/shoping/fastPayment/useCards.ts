import { computed, ref } from 'vue'
import { memberQueryCardList, unBindCard } from '@/apis/payment'
import type { BankCard } from '@/apis/records/payment'
import { useAction, useRequest } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

/** The user's bank cards. Whenever they are loaded, the first one is chosen. */
export function useCards() {
  const chosenId = ref<number>()
  const cardsRequest = useRequest(async () => {
    const response = await memberQueryCardList()
    const loadedCards = toList(response)
    chosenId.value = loadedCards[0]?.id
    return loadedCards
  })
  const chosenCard = computed(() => cardsRequest.data.value?.find(({ id }) => id === chosenId.value))

  /** A second tap on the chosen card deselects it. */
  function choose({ id }: BankCard) {
    chosenId.value = chosenId.value === id ? undefined : id
  }

  const unbind = useAction(async ({ id, agreeId }: BankCard) => {
    const isConfirmed = await showModal({ title: ' ', texts: '确认解绑该银行卡？' })
    if (!isConfirmed) return
    await unBindCard({ id, agreeid: agreeId })
    toast('解绑成功')
    await cardsRequest.reload()
  })
  return { cardsRequest, chosenCard, choose, unbind }
}
