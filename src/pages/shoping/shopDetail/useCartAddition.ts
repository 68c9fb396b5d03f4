import { requireData } from '@/apis/http'
import type { CartItem } from '@/apis/records/shop'
import { addGoodsToCart } from '@/apis/shop'
import { useSubmission } from '@/composables'

/** The fields that are sent to add goods to the cart. */
interface CartAddition {
  goodsId?: number
  goodsNum: number
  /** One SKU, or for the lodging `skuIds` with commas between. */
  skuId?: string
  skuIds?: string
}

interface CartAdditionOptions {
  goodsId: string
  /** Loads the cart. Resolves with `undefined` if that fails. */
  loadCart(): Promise<CartItem[] | undefined>
  onAdded(): unknown
}

/**
 * Adds goods to the cart. If the response gets lost, the quantity in the cart shows whether the goods have arrived,
 * because the cart has one row for equal goods.
 */
export function useCartAddition({ goodsId, loadCart, onAdded }: CartAdditionOptions) {
  /** How many of these goods are in the cart. Missing if the cart could not be loaded. */
  let quantityInCart: number | undefined

  async function refreshQuantityInCart() {
    quantityInCart = undefined
    const cart = await loadCart()
    const rows = cart?.filter((row) => String(row.goodsId) === goodsId)
    quantityInCart = rows?.reduce((sum, { buyNum = 0 }) => sum + buyNum, 0)
    return quantityInCart
  }

  const addToCart = useSubmission({
    verb: '添加',
    send: async (addition: CartAddition, signal) => requireData(await addGoodsToCart({ ...addition }, { signal })),
    lostResponseCheck: {
      takeSnapshot: () => quantityInCart,
      async wasReceived({ goodsNum }, previousQuantity) {
        const quantity = await refreshQuantityInCart()
        if (previousQuantity === undefined || quantity === undefined) return 'unknown'
        return quantity >= previousQuantity + goodsNum
      },
    },
    onSuccess: onAdded,
  })

  return {
    addToCart,
    /**
     * Call this when the user starts again. From then on, adding the same goods means more of them, and isn't a retry.
     */
    async startNewAddition() {
      await addToCart.checkUnconfirmed()
      await refreshQuantityInCart()
    },
  }
}
