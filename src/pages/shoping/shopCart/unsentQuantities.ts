import type { CartItem } from '@/apis/records/shop'
import { updateCartGoods } from '@/apis/shop'
import { canBuy } from './cartItem'

interface ItemQuantity {
  /** The id of the item in the cart. */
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
export function createUnsentQuantities() {
  /** By the id of the item. */
  const unsentQuantities = new Map<number, number>()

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
        if (unsentQuantities.get(id) === quantity) unsentQuantities.delete(id)
      }
    })
    latestUpdate = update.catch(() => undefined)
    return update
  }

  /** Lowers the quantities to the stock, and forgets those of items that are gone or can't be bought. */
  function dropImpossibleQuantities(items: CartItem[]) {
    for (const [id, quantity] of unsentQuantities) {
      const item = items.find((candidate) => candidate.id === id)
      if (item && canBuy(item)) unsentQuantities.set(id, Math.min(quantity, item.stock))
      else unsentQuantities.delete(id)
    }
  }

  return {
    setQuantity: (id: number, quantity: number) => unsentQuantities.set(id, quantity),

    /** Returns the items with the quantities that the user has chosen, as far as these are possible. */
    applyTo(items: CartItem[]): CartItem[] {
      dropImpossibleQuantities(items)
      return items.map((item) => ({ ...item, buyNum: unsentQuantities.get(item.id) ?? item.buyNum }))
    },

    /** Sends the quantities of these items, whether or not the user has changed them. Rejects if that fails. */
    sendQuantitiesOf: (items: CartItem[]) => send(() => items.map(({ id, buyNum: quantity }) => ({ id, quantity }))),

    /**
     * Sends what the user has changed. If that fails, the quantities are sent the next time, unless the page has closed
     * by then.
     */
    sendChanged() {
      const getChanged = () => [...unsentQuantities].map(([id, quantity]) => ({ id, quantity }))
      return send(getChanged, { ignoreToast: true }).catch(() => undefined)
    },
  }
}
