import { reactive } from 'vue'
import type { CartItem, GoodsDetailRecord } from '@/apis/records/shop'
import { useAction } from '@/composables'
import { useCanReturnToLiveRoom } from '@/features/shop/liveRoom'
import { toast } from '@/platform/feedback'
import { getUnavailability, type BuyAction } from './buyActions'
import { findLiveTrade, openCheckoutForGoods } from './goodsCheckout'
import { useAddToCart } from './useAddToCart'
import type { SkuSelection } from './useSkuSelection'

interface BuySheetOptions {
  getGoods(): GoodsDetailRecord
  /** Returns the id of the delivery address. */
  getAddressId(): number | undefined
  /** Returns whether the user has a phone number. If not, the app asks for it. */
  requirePhoneToBuy(): boolean
  /** Loads the cart. Resolves with `undefined` if that fails. */
  loadCart(): Promise<CartItem[] | undefined>
  /** Runs before the page that confirms the order opens. */
  beforeCheckout(): void
}

/**
 * The sheet in which the user selects a variant and a quantity, and then adds the product to the cart or orders it
 * immediately.
 */
export function useBuySheet(
  goodsId: string,
  selection: SkuSelection,
  { getGoods, getAddressId, requirePhoneToBuy, loadCart, beforeCheckout }: BuySheetOptions,
) {
  const isLiveRoomPurchase = useCanReturnToLiveRoom() && findLiveTrade(goodsId) !== undefined
  /** The buttons at the bottom of the page. */
  const pageButtons = getPageButtons(isLiveRoomPurchase, selection.isLodging)
  /** `buttons` are those of the sheet. */
  const state = reactive({ isOpen: false, buttons: pageButtons })

  function close() {
    state.isOpen = false
  }

  const { addToCart, prepareToAdd } = useAddToCart({
    goodsId,
    loadCart,
    onAdded() {
      close()
      selection.quantity = 1
      toast('添加商品成功!')
      void loadCart()
    },
  })

  /** Opens the sheet with these buttons, once the variants have loaded. */
  const open = useAction(async (buttons: BuyAction[] = pageButtons) => {
    if (!requirePhoneToBuy()) return
    if (buttons.includes('addToCart')) void prepareToAdd() // Not awaited, since the user first has to make a choice.
    await selection.loadSkus()
    state.buttons = buttons
    state.isOpen = true
  })

  /** Runs when the user taps a button at the bottom of the page. The sheet then has only this button. */
  function openWithButton(button: BuyAction) {
    const isUnavailable = getUnavailability(getGoods()) !== undefined
    if (isUnavailable) return // The page already says why.
    if (!selection.currentSku.stock) return toast('商品无库存，请选择其他商品!')
    void open([button])
  }

  async function buyNow(skuIds: string) {
    close()
    beforeCheckout()
    // After a purchase, the app forgets the room's data. So if the user buys the product again, that is an ordinary
    // order.
    const trade = isLiveRoomPurchase ? findLiveTrade(goodsId) : undefined
    await openCheckoutForGoods({ skuIds, quantity: selection.quantity, addressId: getAddressId() }, trade)
  }

  /** Runs when the user taps a button of the sheet. */
  const runAction = useAction(async (action: BuyAction) => {
    const unavailability = getUnavailability(getGoods())
    if (unavailability) {
      close()
      return toast(unavailability.toast)
    }
    const { currentSku, quantity: goodsNum, isLodging } = selection
    const { ids: skuIds } = currentSku
    if (!skuIds) return toast('请选择商品规格')
    if (action === 'buyNow') return buyNow(skuIds)
    // Only lodging can have several SKUs. The server has another field for them.
    const skuFields = isLodging ? { skuIds } : { skuId: skuIds }
    await addToCart({ goodsNum, ...skuFields })
  })

  return { state, pageButtons, isLiveRoomPurchase, open, openWithButton, close, runAction }
}

/**
 * Returns the buttons at the bottom of the page. Products from a live room can't be added to the cart, and lodging can
 * only be ordered through the cart.
 */
function getPageButtons(isLiveRoomPurchase: boolean, isLodging: boolean): BuyAction[] {
  if (isLiveRoomPurchase) return ['buyNow']
  return isLodging ? ['addToCart'] : ['addToCart', 'buyNow']
}
