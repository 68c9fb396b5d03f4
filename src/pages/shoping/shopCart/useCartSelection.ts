import { computed, reactive, ref, type Ref } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { toast } from '@/platform/feedback'
import { canBuy } from './cartItem'

export const EMPTY_CART_MESSAGE = '购物车为空！'

/** Each mode has its own selection. Items that are sold out or withdrawn can only be deleted. */
type Mode = 'buying' | 'deleting'

interface Selection {
  /** The ids of the selected items. */
  ids: Set<number>
  /** Whether the box "全选" (select all) is checked. */
  isAllChecked: boolean
}
const createSelection = (): Selection => ({ ids: new Set(), isAllChecked: false })

export type CartSelection = ReturnType<typeof useCartSelection>

/** Which items of the cart are selected. */
export function useCartSelection(items: Readonly<Ref<CartItem[]>>) {
  const mode = ref<Mode>('buying')
  const isDeleting = computed(() => mode.value === 'deleting')
  const selections = reactive<Record<Mode, Selection>>({ buying: createSelection(), deleting: createSelection() })
  const currentSelection = computed(() => selections[mode.value])
  const canSelect = (item: CartItem) => isDeleting.value || canBuy(item)
  const selectedItems = computed(() => {
    const { ids } = currentSelection.value
    return items.value.filter((item) => ids.has(item.id) && canSelect(item))
  })

  /** Clears the selection of items to delete. That of items to buy stays. */
  function setMode(newMode: Mode) {
    mode.value = newMode
    selections.deleting = createSelection()
  }

  function toggleItem({ id }: CartItem) {
    const { ids } = currentSelection.value
    if (ids.has(id)) ids.delete(id)
    else ids.add(id)
    // "All" includes items that can't be bought. If there are any, the user can only check the box by tapping it.
    currentSelection.value.isAllChecked = selectedItems.value.length === items.value.length
  }

  /** Runs when the user taps "全选". Selects all items that can be selected, or none if the box is checked. */
  function toggleAll() {
    if (!items.value.length) return toast(EMPTY_CART_MESSAGE)
    if (currentSelection.value.isAllChecked) return clearCurrentSelection()
    const ids = items.value.filter(canSelect).map(({ id }) => id)
    if (!ids.length) return toast('没有有效商品!')
    selections[mode.value] = { ids: new Set(ids), isAllChecked: true }
  }

  function clearCurrentSelection() {
    selections[mode.value] = createSelection()
  }
  function clearBothSelections() {
    selections.buying = createSelection()
    selections.deleting = createSelection()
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
