import { computed } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { delCartGoods, getCartList } from '@/apis/shop'
import { useRequest, useSubmission } from '@/composables'
import { onHide, onShow, onUnload } from '@/navigation'
import { toList } from '@/utils/lists'
import { createQuantityUpdates, waitForQuantityUpdates } from './quantityUpdates'

/**
 * Loads the goods in the cart. Changed quantities are sent to the server when the user leaves the page or checks out.
 */
export function useCartItems() {
  const quantityUpdates = createQuantityUpdates()

  const cartRequest = useRequest(
    async () => {
      await waitForQuantityUpdates()
      const rows = toList(await getCartList())
      return quantityUpdates.applyTo(rows.map((row) => ({ ...row, stock: row.stock ?? Infinity })))
    },
    { immediate: false },
  )
  const items = computed(() => cartRequest.data.value ?? [])
  const showItems = (rows: CartItem[]) => {
    cartRequest.data.value = quantityUpdates.applyTo(rows)
  }

  const removeItems = useSubmission({
    verb: '删除',
    isIdempotent: true,
    getLockKey: (ids: number[]) => ids.join(),
    send: (ids, signal) => delCartGoods({ ids: ids.join() }, { signal }),
    lostResponseCheck: { wasReceived: async (ids) => !toList(await getCartList()).some(({ id }) => ids.includes(id)) },
    onRejected: cartRequest.reload, // One of the rows may have been deleted before.
    onSuccess: (ids) => showItems(items.value.filter(({ id }) => !ids.includes(id))),
  })

  onShow(cartRequest.reload)
  onHide(quantityUpdates.sendChanged)
  onUnload(quantityUpdates.sendChanged)

  return {
    cartRequest,
    items,
    setQuantity(id: number, quantity: number) {
      quantityUpdates.setQuantity(id, quantity)
      showItems(items.value)
    },
    sendQuantitiesOf: quantityUpdates.sendAll,
    removeItems,
  }
}
