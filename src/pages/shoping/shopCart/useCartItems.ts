import { computed } from 'vue'
import type { CartItem } from '@/apis/records/shop'
import { delCartGoods, getCartList, updateCartGoods } from '@/apis/shop'
import { useHandIn, useRecord } from '@/habits'
import { onHide, onShow, onUnload } from '@/navigation'
import { listOf } from '@/utils/lists'
import { isValid } from './items'

/** Updates go out one after the other. One may outlive its page, and the next cart waits for it too. */
let updating: Promise<unknown> = Promise.resolve()

/** The cart's rows. Changed quantities stay here until the member leaves or checks out. */
export function useCartItems() {
  /** By row: what the server hasn't taken yet. */
  const pending = new Map<number, number>()

  function withPending(rows: CartItem[]): CartItem[] {
    for (const [id, count] of pending) {
      const row = rows.find((one) => one.id === id)
      if (row && isValid(row)) pending.set(id, Math.min(count, row.stock))
      else pending.delete(id)
    }
    return rows.map((row) => (pending.has(row.id) ? { ...row, buyNum: pending.get(row.id)! } : row))
  }

  const record = useRecord(
    async () => {
      await updating
      const rows = listOf(await getCartList())
      return withPending(rows.map((row) => ({ ...row, stock: row.stock ?? Infinity })))
    },
    { now: false },
  )
  const items = computed(() => record.data.value ?? [])

  /** `counts` is asked when the update's turn has come. */
  function send(counts: () => Array<[id: number, count: number]>, ignoreToast = false) {
    const sent = updating.then(async () => {
      const rows = counts()
      if (!rows.length) return
      const fields = { ids: rows.map(([id]) => id).join(), goodsNums: rows.map(([, count]) => count).join() }
      await updateCartGoods(fields, { ignoreToast })
      for (const [id, count] of rows) if (pending.get(id) === count) pending.delete(id)
    })
    updating = sent.catch(() => undefined)
    return sent
  }
  const sendPending = () => send(() => [...pending], true).catch(() => undefined)

  const remove = useHandIn({
    verb: '删除',
    single: true,
    row: (ids: number[]) => ids.join(),
    send: (ids, signal) => delCartGoods({ ids: ids.join() }, { signal }),
    arrived: async (ids) => !listOf(await getCartList()).some(({ id }) => ids.includes(id)),
    refused: record.reload, // one of them may have gone before
    done(ids) {
      record.data.value = withPending(items.value.filter(({ id }) => !ids.includes(id)))
    },
  })

  onShow(record.reload)
  onHide(sendPending)
  onUnload(sendPending)

  return {
    record,
    items,
    setCount(id: number, count: number) {
      pending.set(id, count)
      record.data.value = withPending(items.value)
    },
    sendCounts: (rows: CartItem[]) => send(() => rows.map(({ id, buyNum }) => [id, buyNum])),
    remove,
  }
}
