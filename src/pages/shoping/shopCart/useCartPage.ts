import { computed } from 'vue'
import { CHECKOUT_SOURCE, ON_SALE, type CartItem } from '@/apis/records/shop'
import { useAction } from '@/composables'
import { openCheckout } from '@/features/shop/checkout'
import { onShow, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { session } from '@/store/session'
import { formatCentsShort } from '@/utils/prices'
import { getTotalCents } from './cartItem'
import { useCartDeletion } from './useCartDeletion'
import { useCartItems } from './useCartItems'
import { EMPTY_CART_MESSAGE, useCartSelection } from './useCartSelection'

/** The cart: its goods, which of them are selected, and what happens to the selected ones. */
export function useCartPage() {
  const page = usePage()
  const cart = useCartItems()
  const { cartRequest, items, setQuantity, sendQuantitiesOf } = cart
  const selection = useCartSelection(items)
  const deletion = useCartDeletion(cart, selection)

  let tokenWhenLastShown = session.token
  onShow(() => {
    // When users return to the page, nothing is selected any more. If they only had to log in, the selection stays.
    const hasLoggedIn = session.token !== tokenWhenLastShown
    tokenWhenLastShown = session.token
    if (hasLoggedIn) return
    selection.clearAll()
    deletion.dialog.isOpen = false
  })

  function openGoods({ upShelf, goodsId }: CartItem) {
    if (selection.isDeleting) return
    if (upShelf === ON_SALE) void openContent('goods', goodsId)
    else toast('商品已下架')
  }

  const checkOut = useAction(async () => {
    const itemsToBuy = selection.selectedItems
    if (!items.value.length) return toast(EMPTY_CART_MESSAGE)
    if (!getTotalCents(itemsToBuy)) return toast('请选择商品!')
    try {
      await sendQuantitiesOf(itemsToBuy)
    } catch (error) {
      void cartRequest.reload() // One of the rows may be gone.
      throw error
    }
    if (topPage.value !== page) return
    // For an order from the cart, `skuIds` contains the ids of the rows, and the server knows their quantities.
    const rowIds = itemsToBuy.map(({ id }) => id).join()
    await openCheckout({ type: CHECKOUT_SOURCE.CART, skuIds: rowIds, goodsNums: '' })
  })

  return {
    cartRequest,
    items,
    selection,
    deletion,
    total: computed(() => formatCentsShort(getTotalCents(selection.selectedItems))),
    setQuantity,
    openGoods,
    checkOut,
  }
}
