import { computed } from 'vue'
import { CHECKOUT_SOURCE, ON_SALE, type CartItem } from '@/apis/records/shop'
import { useAction, useHasUserLeft } from '@/composables'
import { openCheckout } from '@/features/shop/checkout'
import { onShow } from '@/navigation'
import { toast } from '@/platform/feedback'
import { openContent } from '@/services/content'
import { session } from '@/store/session'
import { formatCentsShort } from '@/utils/prices'
import { getTotalCents } from './cartItem'
import { useCartDeletion } from './useCartDeletion'
import { useCartItems } from './useCartItems'
import { EMPTY_CART_MESSAGE, useCartSelection } from './useCartSelection'

/** The cart: its items, which of them are selected, and what happens to the selected ones. */
export function useCartPage() {
  const hasUserLeft = useHasUserLeft()
  const cart = useCartItems()
  const { cartRequest, items, setQuantity, sendQuantities } = cart
  const selection = useCartSelection(items)
  const deletion = useCartDeletion(cart, selection)

  let tokenWhenLastShown = session.token
  onShow(() => {
    const hasJustLoggedIn = session.token !== tokenWhenLastShown
    tokenWhenLastShown = session.token
    if (hasJustLoggedIn) return // The login has only interrupted the user, so the selection stays.
    selection.clearBothSelections()
    deletion.closeDialog()
  })

  function openGoods({ upShelf, goodsId }: CartItem) {
    if (selection.isDeleting) return
    if (upShelf === ON_SALE) void openContent('goods', goodsId)
    else toast('商品已下架')
  }

  const checkOut = useAction(async () => {
    const itemsToBuy = selection.selectedItems
    if (!items.value.length) return toast(EMPTY_CART_MESSAGE)
    // Free goods can't be ordered on their own, so a total of 0 counts as an empty selection.
    const isAnythingToPay = getTotalCents(itemsToBuy) > 0
    if (!isAnythingToPay) return toast('请选择商品!')
    try {
      // The order contains the quantities that the server knows, so these must be up to date.
      await sendQuantities(itemsToBuy)
    } catch (error) {
      void cartRequest.reload() // One of the items may be gone.
      throw error
    }
    if (hasUserLeft()) return
    const itemIds = itemsToBuy.map(({ id }) => id).join(',')
    await openCheckout({
      type: CHECKOUT_SOURCE.CART,
      skuIds: itemIds, // From the cart, this field contains the ids of cart items, not of SKUs.
      goodsNums: '', // The server has the quantities.
    })
  })

  return {
    cartRequest,
    items,
    selection,
    deletion,
    /** The price of the selected items, in health beans. One bean is worth one yuan. */
    totalText: computed(() => formatCentsShort(getTotalCents(selection.selectedItems))),
    setQuantity,
    openGoods,
    checkOut,
  }
}
