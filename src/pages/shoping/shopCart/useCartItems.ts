import { computed } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { delCartGoods, getCartList, updateCartGoods } from '@/apis/shop'
import { useSubmission, useRequest } from '@/composables'
import { onHide, onShow, onUnload } from '@/navigation'
import { toList } from '@/utils/lists'
import { isValid } from './items'

/**
 * The latest update of quantities. Updates are sent one after the other, and the cart is loaded after them. An update may still
 * run when its page has closed, so this is shared by all cart pages.
 */
let latestUpdate: Promise<unknown> = Promise.resolve()

/** The goods in the cart. Changed quantities are sent to the server when the user leaves the page or checks out. */
export function useCartItems() {
  /** Quantities that the server doesn't have yet, by the id of their row. */
  const unsentCounts = new Map<number, number>()

  const cartRequest = useRequest(
    async () => {
      await latestUpdate
      const rows = toList(await getCartList())
      return withUnsentCounts(rows.map((row) => ({ ...row, stock: row.stock ?? Infinity })))
    },
    { immediate: false },
  )
  const items = computed(() => cartRequest.data.value ?? [])

  /** Also drops quantities of rows that are gone or can't be bought, and limits the others to the stock. */
  function withUnsentCounts(rows: CartItem[]): CartItem[] {
    for (const [id, count] of unsentCounts) {
      const row = rows.find((row) => row.id === id)
      if (row && isValid(row)) unsentCounts.set(id, Math.min(count, row.stock))
      else unsentCounts.delete(id)
    }
    return rows.map((row) => ({ ...row, buyNum: unsentCounts.get(row.id) ?? row.buyNum }))
  }

  /** `getCounts` runs when all earlier updates are finished. */
  function sendCounts(getCounts: () => Array<[id: number, count: number]>, ignoreToast = false) {
    const update = latestUpdate.then(async () => {
      const counts = getCounts()
      if (!counts.length) return
      const ids = counts.map(([id]) => id).join()
      const goodsNums = counts.map(([, count]) => count).join()
      await updateCartGoods({ ids, goodsNums }, { ignoreToast })
      for (const [id, count] of counts) {
        const hasChangedMeanwhile = unsentCounts.get(id) !== count
        if (!hasChangedMeanwhile) unsentCounts.delete(id)
      }
    })
    latestUpdate = update.catch(() => undefined)
    return update
  }
  const sendUnsentCounts = () => sendCounts(() => [...unsentCounts], true).catch(() => undefined)

  const remove = useSubmission({
    verb: '删除',
    isUnique: true,
    lockKey: (ids: number[]) => ids.join(),
    send: (ids, signal) => delCartGoods({ ids: ids.join() }, { signal }),
    receiptCheck: { wasReceived: async (ids) => !toList(await getCartList()).some(({ id }) => ids.includes(id)) },
    onRejected: cartRequest.reload, // One of the rows may have been deleted before.
    onSuccess(ids) {
      cartRequest.data.value = withUnsentCounts(items.value.filter(({ id }) => !ids.includes(id)))
    },
  })

  onShow(cartRequest.reload)
  onHide(sendUnsentCounts)
  onUnload(sendUnsentCounts)

  return {
    cartRequest,
    items,
    setCount(id: number, count: number) {
      unsentCounts.set(id, count)
      cartRequest.data.value = withUnsentCounts(items.value)
    },
    sendCounts: (rows: CartItem[]) => sendCounts(() => rows.map(({ id, buyNum }) => [id, buyNum])),
    remove,
  }
}
