/*
 * Keeps the chosen ids as the only state and computes the rest from them and the exam that
 * `getExam` returns, so a toggle updates items and prices together.
 */
import { computed, ref, watch } from 'vue'
import type { CertExamPreCheck } from '@/apis/records/exams'
import { toList } from '@/utils/lists'
import { canBuyItem, getInitialItemIds, sumPrices } from './examItems'

/** The items of an exam in the registration form: which of them the user has chosen, and what they cost. */
export function useExamItems(getExam: () => CertExamPreCheck | undefined) {
  const items = computed(() => toList(getExam()?.itemPriceList))
  const tiles = computed(() =>
    items.value.map((item) => ({
      id: item.itemId,
      name: item.itemName,
      unavailableReason: canBuyItem(item) ? undefined : '已购买',
    })),
  )

  const chosenIds = ref<number[]>([])
  // Filtering `items` keeps the exam's order, not the order of tapping, and drops ids without an
  // item.
  const chosenItems = computed(() => items.value.filter(({ itemId }) => chosenIds.value.includes(itemId)))
  /** In cents. */
  const prices = computed(() => sumPrices(chosenItems.value))
  // Whenever `getExam` returns another object, the initial choice replaces the user's.
  watch(getExam, (exam = {}) => {
    chosenIds.value = getInitialItemIds(exam)
  })

  function toggleItem(id: number) {
    const otherIds = chosenIds.value.filter((chosenId) => chosenId !== id)
    const isChosen = chosenIds.value.includes(id)
    // With [1, 2] chosen, toggling 2 leaves [1], and toggling 3 gives [1, 2, 3].
    chosenIds.value = isChosen ? otherIds : [...otherIds, id]
  }

  return { tiles, chosenIds, chosenItems, prices, toggleItem }
}
