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
  /** Returns whether the user has a phone number. If not, the user is asked for it. */
  hasPhoneOrAsksForIt(): boolean
  /** Loads the cart. Resolves with `undefined` if that fails. */
  loadCart(): Promise<CartItem[] | undefined>
  /** Runs before the page that confirms the order opens. */
  beforeCheckout(): void
}

/**
 * The sheet in which the user selects a variant and a quantity, and then adds the product to the cart or orders it at
 * once.
 */
export function useBuySheet(
  goodsId: string,
  selection: SkuSelection,
  { getGoods, getAddressId, hasPhoneOrAsksForIt, loadCart, beforeCheckout }: BuySheetOptions,
) {
  const isLiveRoomPurchase = useCanReturnToLiveRoom() && findLiveTrade(goodsId) !== undefined
  /** The buttons at the bottom of the page. */
  const pageActions = getPageActions(isLiveRoomPurchase, selection.isLodging)
  /** `actions` are the buttons of the sheet. */
  const state = reactive({ isOpen: false, actions: pageActions })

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

  /** Opens the sheet once the variants have loaded. */
  const open = useAction(async (actions: BuyAction[] = pageActions) => {
    if (!hasPhoneOrAsksForIt()) return
    if (actions.includes('addToCart')) void prepareToAdd() // Not awaited, since the user first has to make a choice.
    await selection.loadSkus()
    state.actions = actions
    state.isOpen = true
  })

  /** Runs when the user taps a button at the bottom of the page. The sheet then has only this button. */
  function openForAction(action: BuyAction) {
    const isUnavailable = getUnavailability(getGoods()) !== undefined
    if (isUnavailable) return // The page already says why.
    if (selection.stock) void open([action])
    else toast('商品无库存，请选择其他商品!')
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
    const goods = getGoods()
    const unavailability = getUnavailability(goods)
    if (unavailability) {
      close()
      return toast(unavailability.toast)
    }
    const { skuIds, quantity: goodsNum, isLodging } = selection
    if (!skuIds) return toast('请选择商品规格')
    if (action === 'buyNow') return buyNow(skuIds)
    // Only lodging can have several SKUs. The server has another field for them.
    const skuFields = isLodging ? { skuIds } : { skuId: skuIds }
    await addToCart({ goodsId: goods.id, goodsNum, ...skuFields })
  })

  return { state, pageActions, isLiveRoomPurchase, open, openForAction, close, runAction }
}

/** Products from a live room can only be ordered at once, and lodging only through the cart. */
function getPageActions(isLiveRoomPurchase: boolean, isLodging: boolean): BuyAction[] {
  if (isLiveRoomPurchase) return ['buyNow']
  return isLodging ? ['addToCart'] : ['addToCart', 'buyNow']
}
