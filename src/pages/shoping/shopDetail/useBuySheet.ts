import { reactive } from 'vue'
import type { CartItem, GoodsDetailRecord } from '@/apis/records/shop'
import { useAction } from '@/composables'
import { useCanReturnToLiveRoom } from '@/features/shop/liveRoom'
import { toast } from '@/platform/feedback'
import { getObstacle, type BuyOption } from './buyOptions'
import { findLiveTrade, orderAtOnce } from './orderAtOnce'
import { useCartAddition } from './useCartAddition'
import type { SkuSelection } from './useSkuSelection'

interface BuySheetOptions {
  getGoods(): GoodsDetailRecord
  /** Returns the id of the delivery address. */
  getAddressId(): number | undefined
  /** Returns whether the user has a phone number. If not, the user is asked for it. */
  requirePhone(): boolean
  /** Loads the cart. Resolves with `undefined` if that fails. */
  loadCart(): Promise<CartItem[] | undefined>
  /** Runs before the page that confirms the order opens. */
  beforeCheckout(): void
}

/**
 * The sheet in which the user selects a variant and a quantity, and then adds the goods to the cart or orders them at
 * once.
 */
export function useBuySheet(goodsId: string, selection: SkuSelection, options: BuySheetOptions) {
  // Both are known before the goods have loaded: a live room marks the page that it opens, and the lodging has a fixed
  // id.
  const isLiveRoomPurchase = useCanReturnToLiveRoom() && findLiveTrade(goodsId) !== undefined
  const buyOptions = getBuyOptions(isLiveRoomPurchase, selection.isLodging)
  const state = reactive({ isOpen: false, options: buyOptions })

  const { addToCart, startNewAddition } = useCartAddition({
    goodsId,
    loadCart: options.loadCart,
    onAdded() {
      state.isOpen = false
      selection.quantity = 1
      toast('添加商品成功!')
      void options.loadCart()
    },
  })

  /** Opens the sheet. `offeredOptions` are its buttons. */
  const open = useAction(async (offeredOptions: BuyOption[] = buyOptions) => {
    if (!options.requirePhone()) return
    if (offeredOptions.includes('addToCart')) void startNewAddition()
    await selection.loadSkus()
    Object.assign(state, { isOpen: true, options: offeredOptions })
  })

  /** Runs when the user taps a button at the bottom of the page. The sheet then has only this button. */
  function openFor(option: BuyOption) {
    if (getObstacle(options.getGoods())) return
    if (selection.stock) void open([option])
    else toast('商品无库存，请选择其他商品!')
  }

  async function buyNow(skuIds: string) {
    state.isOpen = false
    options.beforeCheckout()
    // After a purchase, the app forgets the room's data. So if the user buys the goods again, that is an ordinary
    // order.
    const trade = isLiveRoomPurchase ? findLiveTrade(goodsId) : undefined
    await orderAtOnce({ skuIds, quantity: selection.quantity, addressId: options.getAddressId() }, trade)
  }

  /** Runs when the user taps a button of the sheet. */
  const confirm = useAction(async (option: BuyOption) => {
    const obstacle = getObstacle(options.getGoods())
    if (obstacle) {
      state.isOpen = false
      return toast(obstacle.toast)
    }
    const { skuIds, quantity: goodsNum, isLodging } = selection
    if (!skuIds) return toast('请选择商品规格')
    if (option === 'buyNow') return buyNow(skuIds)
    const sku = isLodging ? { skuIds } : { skuId: skuIds }
    await addToCart({ goodsId: options.getGoods().id, goodsNum, ...sku })
  })

  return { state, buyOptions, isLiveRoomPurchase, open, openFor, confirm }
}

/** Goods from a live room can only be ordered at once, and the lodging only through the cart. */
function getBuyOptions(isLiveRoomPurchase: boolean, isLodging: boolean): BuyOption[] {
  if (isLiveRoomPurchase) return ['buyNow']
  return isLodging ? ['addToCart'] : ['addToCart', 'buyNow']
}
