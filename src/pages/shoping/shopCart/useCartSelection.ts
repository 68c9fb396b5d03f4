import { computed, reactive, ref, type Ref } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { toast } from '@/platform/feedback'
import { canBuy } from './cartItem'

export const EMPTY_CART_MESSAGE = '购物车为空！'

interface Selection {
  /** The ids of the selected rows. */
  ids: Set<number>
  /** The box "全选" is checked. */
  isAllChecked: boolean
}
const createSelection = (): Selection => ({ ids: new Set(), isAllChecked: false })

export type CartSelection = ReturnType<typeof useCartSelection>

/**
 * Which rows of the cart are selected. The cart has two modes, for buying and for deleting, and each has its own
 * selection.
 */
export function useCartSelection(items: Readonly<Ref<CartItem[]>>) {
  const isDeleting = ref(false)
  const selections = reactive({ toBuy: createSelection(), toDelete: createSelection() })

  const selection = computed(() => (isDeleting.value ? selections.toDelete : selections.toBuy))
  const canSelect = (item: CartItem) => isDeleting.value || canBuy(item)
  const selectedItems = computed(() =>
    items.value.filter((item) => selection.value.ids.has(item.id) && canSelect(item)),
  )

  function setMode(mode: 'buying' | 'deleting') {
    isDeleting.value = mode === 'deleting'
    selections.toDelete = createSelection() // Only the selection of goods to buy outlives a change of the mode.
  }

  function toggleItem({ id }: CartItem) {
    const { ids } = selection.value
    if (ids.has(id)) ids.delete(id)
    else ids.add(id)
    selection.value.isAllChecked = selectedItems.value.length === items.value.length
  }

  /** Clears the selection of the current mode. */
  const deselectAll = () => void Object.assign(selection.value, createSelection())

  function toggleAll() {
    if (!items.value.length) return toast(EMPTY_CART_MESSAGE)
    if (selection.value.isAllChecked) return deselectAll()
    const ids = items.value.filter(canSelect).map(({ id }) => id)
    if (!ids.length) return toast('没有有效商品!')
    Object.assign(selection.value, { ids: new Set(ids), isAllChecked: true })
  }

  return reactive({
    isDeleting,
    setMode,
    isAllChecked: computed(() => selection.value.isAllChecked),
    selectedItems,
    canSelect,
    toggleItem,
    toggleAll,
    deselectAll,
    /** Clears the selections of both modes. */
    clearAll: () => Object.assign(selections, { toBuy: createSelection(), toDelete: createSelection() }),
  })
}
