import { computed, shallowRef } from 'vue'
import { onShow, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { ROUTES } from '../routes'

const PAIR_SIZE = 2

/**
 * Lets the user select two health self-checks in a list and open their comparison. `getListedIds` returns the ids of
 * all rows in the list.
 */
export function useComparisonSelection(getListedIds: () => number[]) {
  const isSelecting = shallowRef(false)
  /** May contain checks that are no longer in the list after a reload. Read `selectedIds` instead. */
  const tappedIds = shallowRef<number[]>([])
  /** In the order of the list. */
  const selectedIds = computed(() => getListedIds().filter((id) => tappedIds.value.includes(id)))
  const isPairComplete = computed(() => selectedIds.value.length === PAIR_SIZE)

  function startSelecting() {
    isSelecting.value = true
  }
  function cancelSelecting() {
    isSelecting.value = false
    tappedIds.value = []
  }
  // Deselects everything when the page appears again, for example after the comparison.
  onShow(cancelSelecting)

  function toggleSelected(id: number) {
    const isSelected = selectedIds.value.includes(id)
    if (isSelected) {
      tappedIds.value = selectedIds.value.filter((selectedId) => selectedId !== id)
    } else if (isPairComplete.value) {
      toast('最多选择两个自检表对比')
    } else {
      tappedIds.value = [...selectedIds.value, id]
    }
  }

  function openComparison() {
    if (isPairComplete.value) void push(ROUTES.comparison, { id: selectedIds.value.join(',') })
  }

  return { isSelecting, selectedIds, isPairComplete, startSelecting, cancelSelecting, toggleSelected, openComparison }
}
