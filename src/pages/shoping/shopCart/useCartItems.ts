import { computed } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { delCartGoods, getCartList } from '@/apis/shop'
import { useRequest, useSubmission } from '@/composables'
import { onHide, onShow, onUnload } from '@/navigation'
import { toList } from '@/utils/lists'
import { createUnsentQuantities, waitForQuantityUpdates } from './unsentQuantities'

/**
 * Loads the items in the cart whenever the page is shown. Changed quantities are sent to the server when the user
 * leaves the page. Before a checkout, call `sendQuantitiesOf`.
 */
export function useCartItems() {
  const unsentQuantities = createUnsentQuantities()

  const cartRequest = useRequest(
    async () => {
      await waitForQuantityUpdates()
      const rows = toList(await getCartList())
      // If the server sends no stock, the quantity isn't limited.
      const loadedItems = rows.map((row) => ({ ...row, stock: row.stock ?? Infinity }))
      return unsentQuantities.applyTo(loadedItems)
    },
    { immediate: false },
  )
  const items = computed(() => cartRequest.data.value ?? [])

  /** Replaces the items on screen. Quantities that the user has changed are kept. */
  function setItems(newItems: CartItem[]) {
    cartRequest.data.value = unsentQuantities.applyTo(newItems)
  }

  function setQuantity(id: number, quantity: number) {
    unsentQuantities.setQuantity(id, quantity)
    setItems(items.value) // Shows the new quantity.
  }

  const removeItems = useSubmission({
    verb: '删除',
    isIdempotent: true,
    getLockKey: (ids: number[]) => ids.join(','),
    send: (ids, signal) => delCartGoods({ ids: ids.join(',') }, { signal }),
    lostResponseCheck: { wasReceived: areRemoved },
    onRejected: cartRequest.reload, // An item may be gone already, for example because of another phone.
    onSuccess: (ids) => setItems(items.value.filter(({ id }) => !ids.includes(id))),
  })

  onShow(cartRequest.reload)
  onHide(unsentQuantities.sendChanged)
  onUnload(unsentQuantities.sendChanged) // A page that closes isn't hidden before.

  return { cartRequest, items, setQuantity, sendQuantitiesOf: unsentQuantities.sendQuantitiesOf, removeItems }
}

async function areRemoved(ids: number[]): Promise<boolean> {
  const rows = toList(await getCartList())
  return !rows.some(({ id }) => ids.includes(id))
}
