import { reactive } from 'vue'
import { useAction } from '@/composables'
import { toast } from '@/platform/feedback'
import type { useCartItems } from './useCartItems'
import { EMPTY_CART_MESSAGE, type CartSelection } from './useCartSelection'

/** Deletes the selected items of the cart, after the user has confirmed it in a dialog. */
export function useCartDeletion(
  { cartRequest, items, removeItems }: ReturnType<typeof useCartItems>,
  selection: CartSelection,
) {
  const dialog = reactive({ isOpen: false, itemCount: 0 })

  /** Asks in a dialog whether to delete the items. If there is nothing to delete, shows a message instead. */
  function openDialog() {
    if (!items.value.length) return toast(EMPTY_CART_MESSAGE)
    const itemCount = selection.selectedItems.length
    if (!itemCount) return toast('请选择删除商品！')
    dialog.itemCount = itemCount
    dialog.isOpen = true
  }
  function closeDialog() {
    dialog.isOpen = false
  }

  const deleteSelected = useAction(async () => {
    const isDeleted = await removeItems(selection.selectedItems.map(({ id }) => id))
    if (!isDeleted) return
    closeDialog()
    selection.clearCurrentSelection()
    const isCartEmpty = !items.value.length
    if (!isCartEmpty) return
    selection.clearBothSelections()
    selection.setMode('buying')
    await cartRequest.reload()
  })

  return { dialog, openDialog, closeDialog, deleteSelected }
}
