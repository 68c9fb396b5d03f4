import { reactive } from 'vue'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import type { useCartItems } from './useCartItems'
import { EMPTY_CART_MESSAGE, type CartSelection } from './useCartSelection'

/** Deletes the selected rows of the cart, after the user has confirmed it in a dialog. */
export function useCartDeletion(
  { cartRequest, items, removeItems }: ReturnType<typeof useCartItems>,
  selection: CartSelection,
) {
  const dialog = reactive({ isOpen: false, rowCount: 0 })

  function openDialog() {
    const rowCount = selection.selectedItems.length
    if (!items.value.length) toast(EMPTY_CART_MESSAGE)
    else if (!rowCount) toast('请选择删除商品！')
    else Object.assign(dialog, { isOpen: true, rowCount })
  }

  const deleteSelected = useAction(async () => {
    const isDeleted = await removeItems(selection.selectedItems.map(({ id }) => id))
    if (!isDeleted) return
    dialog.isOpen = false
    selection.deselectAll()
    if (items.value.length) return
    // The cart is empty now.
    selection.clearAll()
    selection.setMode('buying')
    await cartRequest.reload()
  })

  return { dialog, openDialog, deleteSelected }
}
