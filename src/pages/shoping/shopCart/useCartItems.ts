import { computed } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { delCartGoods, getCartList } from '@/apis/shop'
import { useRequest, useSubmission } from '@/composables'
import { onHide, onShow, onUnload } from '@/navigation'
import { toList } from '@/utils/lists'
import { createUnsentQuantities, waitForQuantityUpdates } from './unsentQuantities'

/**
 * Loads the items in the cart whenever the page is shown. Changed quantities are sent to the server when the user
 * leaves the page. Before a checkout, call `sendQuantities`, because the server calculates the order with the
 * quantities that it knows.
 */
export function useCartItems() {
  const unsentQuantities = createUnsentQuantities()

  const cartRequest = useRequest(
    async () => {
      await waitForQuantityUpdates()
      const rows = toList(await getCartList())
      // If the server sends no stock, the quantity isn't limited.
      const loadedItems = rows.map((row) => ({ ...row, stock: row.stock ?? Infinity }))
      return unsentQuantities.updateItems(loadedItems)
    },
    { immediate: false },
  )
  const items = computed(() => cartRequest.data.value ?? [])

  /** Shows these items, with the quantities that the user has changed and the server doesn't have yet. */
  function showItems(newItems: CartItem[]) {
    cartRequest.data.value = unsentQuantities.updateItems(newItems)
  }

  function setQuantity(id: number, quantity: number) {
    unsentQuantities.setQuantity(id, quantity)
    showItems(items.value)
  }

  const removeItems = useSubmission({
    verb: '删除',
    isSafeToResend: true,
    getLockKey: (ids: number[]) => ids.join(','),
    send: (ids, signal) => delCartGoods({ ids: ids.join(',') }, { signal }),
    lostResponseCheck: { wasReceived: areRemoved },
    onRejected: cartRequest.reload, // The user may have removed an item on another phone.
    onSuccess: (ids) => showItems(items.value.filter(({ id }) => !ids.includes(id))),
  })

  onShow(cartRequest.reload)
  onHide(unsentQuantities.sendChanged)
  onUnload(unsentQuantities.sendChanged) // `onHide` doesn't run when the page closes.

  return { cartRequest, items, setQuantity, sendQuantities: unsentQuantities.sendQuantities, removeItems }
}

async function areRemoved(ids: number[]): Promise<boolean> {
  const rows = toList(await getCartList())
  return !rows.some(({ id }) => ids.includes(id))
}
