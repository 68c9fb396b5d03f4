import { requireData } from '@/apis/http'
import type { CartItem } from '@/apis/records/shop'
import { addGoodsToCart } from '@/apis/shop'
import { useSubmission } from '@/composables'

/** What the user adds to the cart. The names are the server's. */
interface CartFields {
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
 * Adds a product to the cart. If the response is lost, the quantity in the cart tells whether the product was added.
 * Counting the items isn't enough, because a product that is already in the cart gets no new item.
 */
export function useAddToCart({ goodsId, loadCart, onAdded }: AddToCartOptions) {
  /** How many pieces of this product are in the cart. Missing if the cart could not be loaded. */
  let quantityInCart: number | undefined

  async function refreshQuantityInCart() {
    quantityInCart = undefined
    const cart = await loadCart()
    // The cart has a separate item for each SKU of the product.
    const items = cart?.filter((item) => String(item.goodsId) === goodsId)
    quantityInCart = items?.reduce((sum, { buyNum = 0 }) => sum + buyNum, 0)
    return quantityInCart
  }

  const addToCart = useSubmission({
    verb: '添加',
    send: async (fields: CartFields, signal) => requireData(await addGoodsToCart({ goodsId, ...fields }, { signal })),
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

  /** Loads the quantity in the cart, which `addToCart` needs. Call this when the user opens the sheet for adding. */
  async function prepareToAdd() {
    // If an earlier request has arrived although its response was lost, the next one is new, and not a retry.
    await addToCart.checkUnconfirmed()
    await refreshQuantityInCart()
  }

  return { addToCart, prepareToAdd }
}
