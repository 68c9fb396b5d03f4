import { computed, ref } from 'vue'
import { memberQueryCardList, unBindCard } from '@/apis/payment'
import type { BankCard } from '@/apis/records/payment'
import { useAction, useRequest } from '@/composables'
import { showModal, toast } from '@/platform/feedback'
import { toList } from '@/utils/lists'

/** The user's bank cards. Whenever they are loaded, the first one is selected. */
export function useCards() {
  const selectedId = ref<number>()
  const cardsRequest = useRequest(async () => {
    const cards = toList(await memberQueryCardList())
    selectedId.value = cards[0]?.id
    return cards
  })
  const selectedCard = computed(() => cardsRequest.data.value?.find(({ id }) => id === selectedId.value))

  /** Selects the card, or deselects it if it was selected. */
  function toggleCard({ id }: BankCard) {
    selectedId.value = selectedId.value === id ? undefined : id
  }

  /** Removes the card from the user's account, after the user has confirmed it. */
  const removeCard = useAction(async ({ id, agreeId }: BankCard) => {
    const isConfirmed = await showModal({ title: ' ', texts: '确认解绑该银行卡？' })
    if (!isConfirmed) return
    await unBindCard({ id, agreeid: agreeId })
    toast('解绑成功')
    await cardsRequest.reload()
  })
  return { cardsRequest, selectedCard, toggleCard, removeCard }
}
