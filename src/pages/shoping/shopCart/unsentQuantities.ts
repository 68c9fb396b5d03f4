import type { CartItem } from '@/apis/records/shop'
import { updateCartGoods } from '@/apis/shop'
import { canBuy } from './cartItem'

interface ItemQuantity {
  /** The id of the item in the cart. */
  id: number
  quantity: number
}

/**
 * Ends when all requests that change quantities have ended. They are sent one after the other, and the cart is loaded
 * after them. All cart pages share this variable, because a request may still be running when its page has closed and
 * the next one opens.
 */
let latestUpdate: Promise<unknown> = Promise.resolve()
export const waitForQuantityUpdates = () => latestUpdate

/** Remembers the quantities that the user has changed, until the server has them. */
export function createUnsentQuantities() {
  const quantityById = new Map<number, number>()

  /**
   * Sends quantities once all earlier updates have ended. `getQuantities` runs only then, because the earlier updates
   * may have sent some of the quantities.
   */
  function send(getQuantities: () => ItemQuantity[], { ignoreToast = false } = {}) {
    const update = latestUpdate.then(async () => {
      const quantities = getQuantities()
      if (!quantities.length) return
      const ids = quantities.map(({ id }) => id).join(',')
      const goodsNums = quantities.map(({ quantity }) => quantity).join(',')
      await updateCartGoods({ ids, goodsNums }, { ignoreToast })
      for (const { id, quantity } of quantities) {
        // If the user has changed the quantity again in the meantime, the new one still has to be sent.
        if (quantityById.get(id) === quantity) quantityById.delete(id)
      }
    })
    latestUpdate = update.catch(() => undefined)
    return update
  }

  /** Lowers the quantities to the stock, and forgets those of items that are gone or can't be bought. */
  function dropImpossibleQuantities(items: CartItem[]) {
    for (const [id, quantity] of quantityById) {
      const item = items.find((candidate) => candidate.id === id)
      if (item && canBuy(item)) quantityById.set(id, Math.min(quantity, item.stock))
      else quantityById.delete(id)
    }
  }

  return {
    setQuantity: (id: number, quantity: number) => quantityById.set(id, quantity),

    /**
     * Returns the items with the quantities that the user has chosen. Quantities that are no longer possible are lowered
     * or forgotten, so `items` has to be the whole cart.
     */
    updateItems(items: CartItem[]): CartItem[] {
      dropImpossibleQuantities(items)
      return items.map((item) => ({ ...item, buyNum: quantityById.get(item.id) ?? item.buyNum }))
    },

    /** Sends the quantities of these items, whether or not the user has changed them. Rejects if that fails. */
    sendQuantities(items: CartItem[]) {
      const quantities = items.map(({ id, buyNum: quantity }) => ({ id, quantity }))
      return send(() => quantities)
    },

    /**
     * Sends what the user has changed. If that fails, the quantities are sent the next time, unless the page has closed
     * by then.
     */
    sendChanged() {
      const getChanged = () => [...quantityById].map(([id, quantity]) => ({ id, quantity }))
      return send(getChanged, { ignoreToast: true }).catch(() => undefined)
    },
  }
}
