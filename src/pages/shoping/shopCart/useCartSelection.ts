import { computed, reactive, ref, type Ref } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { toast } from '@/platform/feedback'
import { canBuy } from './cartItem'

export const EMPTY_CART_MESSAGE = '购物车为空！'

interface Selection {
  /** The ids of the selected items. */
  ids: Set<number>
  /** The box "全选" is checked. */
  isAllChecked: boolean
}
const createSelection = (): Selection => ({ ids: new Set(), isAllChecked: false })

export type CartSelection = ReturnType<typeof useCartSelection>

/**
 * Which items of the cart are selected. The cart has two modes, for buying and for deleting, and each has its own
 * selection. Items that are sold out can only be deleted.
 */
export function useCartSelection(items: Readonly<Ref<CartItem[]>>) {
  const isDeleting = ref(false)
  const selections = reactive({ toBuy: createSelection(), toDelete: createSelection() })

  const currentKey = computed(() => (isDeleting.value ? 'toDelete' : 'toBuy'))
  const currentSelection = computed(() => selections[currentKey.value])
  const canSelect = (item: CartItem) => isDeleting.value || canBuy(item)
  const selectedItems = computed(() => {
    const { ids } = currentSelection.value
    return items.value.filter((item) => ids.has(item.id) && canSelect(item))
  })

  function setMode(mode: 'buying' | 'deleting') {
    isDeleting.value = mode === 'deleting'
    selections.toDelete = createSelection() // Only the selection of items to buy outlives a change of the mode.
  }

  function toggleItem({ id }: CartItem) {
    const { ids } = currentSelection.value
    if (ids.has(id)) ids.delete(id)
    else ids.add(id)
    // Here, items that can't be selected count as well. So with such an item, only a tap on "全选" checks the box.
    currentSelection.value.isAllChecked = selectedItems.value.length === items.value.length
  }

  /** The tap on "全选": selects all items that can be selected, or none if the box is checked. */
  function toggleAll() {
    if (!items.value.length) return toast(EMPTY_CART_MESSAGE)
    if (currentSelection.value.isAllChecked) return clearCurrentSelection()
    const ids = items.value.filter(canSelect).map(({ id }) => id)
    if (!ids.length) return toast('没有有效商品!')
    selections[currentKey.value] = { ids: new Set(ids), isAllChecked: true }
  }

  function clearCurrentSelection() {
    selections[currentKey.value] = createSelection()
  }
  function clearBothSelections() {
    selections.toBuy = createSelection()
    selections.toDelete = createSelection()
  }

  // Reactive, so that templates can use the refs without `.value`.
  return reactive({
    isDeleting,
    setMode,
    isAllChecked: computed(() => currentSelection.value.isAllChecked),
    selectedItems,
    canSelect,
    toggleItem,
    toggleAll,
    clearCurrentSelection,
    clearBothSelections,
  })
}
