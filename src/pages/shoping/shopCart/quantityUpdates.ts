import type { CartItem } from '@/apis/records/shop'
import { updateCartGoods } from '@/apis/shop'
import { canBuy } from './cartItem'

interface RowQuantity {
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
export const waitForQuantityUpdates = () => latestUpdate

/** Remembers the quantities that the user has changed, until the server has them. */
export function createQuantityUpdates() {
  /** By the id of the row. */
  const unsentQuantities = new Map<number, number>()

  /** `getQuantities` runs when all earlier updates have ended, so that it doesn't return what these have sent. */
  function send(getQuantities: () => RowQuantity[], ignoreToast = false) {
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

  return {
    setQuantity: (id: number, quantity: number) => unsentQuantities.set(id, quantity),

    /** Returns the rows with the quantities that the user has chosen, as far as these are possible. */
    applyTo(rows: CartItem[]): CartItem[] {
      for (const [id, quantity] of unsentQuantities) {
        const row = rows.find((candidate) => candidate.id === id)
        if (row && canBuy(row)) unsentQuantities.set(id, Math.min(quantity, row.stock))
        else unsentQuantities.delete(id)
      }
      return rows.map((row) => ({ ...row, buyNum: unsentQuantities.get(row.id) ?? row.buyNum }))
    },

    /** Sends the quantities of these rows, whether or not the user has changed them. Rejects if that fails. */
    sendAll: (rows: CartItem[]) => send(() => rows.map(({ id, buyNum: quantity }) => ({ id, quantity }))),

    /** Sends what the user has changed. If that fails, the quantities are sent the next time. */
    sendChanged() {
      const getChanged = () => [...unsentQuantities].map(([id, quantity]) => ({ id, quantity }))
      return send(getChanged, true).catch(() => undefined)
    },
  }
}
