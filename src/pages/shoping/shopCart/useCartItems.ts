import { computed } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { delCartGoods, getCartList, updateCartGoods } from '@/apis/shop'
import { useRequest, useSubmission } from '@/composables'
import { onHide, onShow, onUnload } from '@/navigation'
import { toList } from '@/utils/lists'
import { canBuy } from './cartItem'

interface ChangedQuantity {
  /** The id of the row in the cart. */
  id: number
  quantity: number
}

/**
 * The latest request that changes quantities. Such requests are sent one after the other, and the cart is loaded after
 * them. All cart pages share this variable, because a request may still be running when its page has closed and the
 * next one opens.
 */
let latestUpdate: Promise<unknown> = Promise.resolve()

/**
 * Loads the goods in the cart. Changed quantities are sent to the server when the user leaves the page or checks out.
 */
export function useCartItems() {
  /** Quantities that the server doesn't have yet, by the id of their row. */
  const unsentQuantities = new Map<number, number>()

  const cartRequest = useRequest(
    async () => {
      await latestUpdate
      const rows = toList(await getCartList())
      return withUnsentQuantities(rows.map((row) => ({ ...row, stock: row.stock ?? Infinity })))
    },
    { immediate: false },
  )
  const items = computed(() => cartRequest.data.value ?? [])

  /** Returns the rows with the quantities that the user has chosen, as far as these are possible. */
  function withUnsentQuantities(rows: CartItem[]): CartItem[] {
    for (const [id, quantity] of unsentQuantities) {
      const row = rows.find((candidate) => candidate.id === id)
      if (row && canBuy(row)) unsentQuantities.set(id, Math.min(quantity, row.stock))
      else unsentQuantities.delete(id)
    }
    return rows.map((row) => ({ ...row, buyNum: unsentQuantities.get(row.id) ?? row.buyNum }))
  }

  function setQuantity(id: number, quantity: number) {
    unsentQuantities.set(id, quantity)
    cartRequest.data.value = withUnsentQuantities(items.value)
  }

  /** `getQuantities` runs when all earlier updates have ended, so that it doesn't return what these have sent. */
  function sendQuantities(getQuantities: () => ChangedQuantity[], ignoreToast = false) {
    const update = latestUpdate.then(async () => {
      const quantities = getQuantities()
      if (!quantities.length) return
      const ids = quantities.map(({ id }) => id).join()
      const goodsNums = quantities.map(({ quantity }) => quantity).join()
      await updateCartGoods({ ids, goodsNums }, { ignoreToast })
      for (const { id, quantity } of quantities) {
        const hasChangedMeanwhile = unsentQuantities.get(id) !== quantity
        if (!hasChangedMeanwhile) unsentQuantities.delete(id)
      }
    })
    latestUpdate = update.catch(() => undefined)
    return update
  }
  const getUnsentQuantities = () => [...unsentQuantities].map(([id, quantity]) => ({ id, quantity }))
  /** If this fails, the quantities are sent the next time. */
  const sendUnsentQuantities = () => sendQuantities(getUnsentQuantities, true).catch(() => undefined)

  const removeItems = useSubmission({
    verb: '删除',
    isUnique: true,
    lockKey: (ids: number[]) => ids.join(),
    send: (ids, signal) => delCartGoods({ ids: ids.join() }, { signal }),
    receiptCheck: { wasReceived: async (ids) => !toList(await getCartList()).some(({ id }) => ids.includes(id)) },
    onRejected: cartRequest.reload, // One of the rows may have been deleted before.
    onSuccess(ids) {
      cartRequest.data.value = withUnsentQuantities(items.value.filter(({ id }) => !ids.includes(id)))
    },
  })

  onShow(cartRequest.reload)
  onHide(sendUnsentQuantities)
  onUnload(sendUnsentQuantities)

  return {
    cartRequest,
    items,
    setQuantity,
    /** Sends the quantities of these rows, whether or not the user has changed them. */
    sendQuantitiesOf: (rows: CartItem[]) =>
      sendQuantities(() => rows.map(({ id, buyNum: quantity }) => ({ id, quantity }))),
    removeItems,
  }
}
