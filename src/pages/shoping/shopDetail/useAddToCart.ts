import { requireData } from '@/apis/http'
import type { CartItem } from '@/apis/records/shop'
import { addGoodsToCart } from '@/apis/shop'
import { useSubmission } from '@/composables'

/** The fields that are sent to add a product to the cart. */
interface CartFields {
  goodsId?: number
  /** The quantity. */
  goodsNum: number
  /** The id of the SKU. Missing for lodging, which has `skuIds` instead. */
  skuId?: string
  /** Only for lodging: the ids of its SKUs, with commas between. */
  skuIds?: string
}

interface AddToCartOptions {
  goodsId: string
  /** Loads the cart. Resolves with `undefined` if that fails. */
  loadCart(): Promise<CartItem[] | undefined>
  onAdded(): unknown
}

/**
 * Adds a product to the cart. If the response gets lost, the quantity in the cart shows whether the product was added.
 * The number of items wouldn't show it, because adding a product again only raises the quantity of its item.
 */
export function useAddToCart({ goodsId, loadCart, onAdded }: AddToCartOptions) {
  /** How many pieces of this product are in the cart. Missing if the cart could not be loaded. */
  let quantityInCart: number | undefined

  async function refreshQuantityInCart() {
    quantityInCart = undefined
    const cart = await loadCart()
    const items = cart?.filter((item) => String(item.goodsId) === goodsId) // One for each SKU.
    quantityInCart = items?.reduce((sum, { buyNum = 0 }) => sum + buyNum, 0)
    return quantityInCart
  }

  const addToCart = useSubmission({
    verb: '添加',
    send: async (fields: CartFields, signal) => requireData(await addGoodsToCart({ ...fields }, { signal })),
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

  /**
   * Call this when the user opens the sheet from which they can add the product. From then on, adding the same product
   * is a new request, and not a retry.
   */
  async function prepareToAdd() {
    await addToCart.checkUnconfirmed()
    await refreshQuantityInCart()
  }

  return { addToCart, prepareToAdd }
}
