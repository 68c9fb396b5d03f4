import { reactive } from 'vue'
import { requireData } from '@/apis/http'
import { CHECKOUT_SOURCE, NO_ADDRESS_ID, type CartItem, type GoodsDetailRecord } from '@/apis/records/shop'
import { addGoodsToCart } from '@/apis/shop'
import { openCheckout } from '@/features/shop/checkout'
import { useCanReturnToLiveRoom } from '@/features/shop/routes'
import { useAction, useSubmission } from '@/composables'
import { toast } from '@/platform/feedback'
import { liveOrder, liveTrade } from '@/services/live/contexts'
import { getObstacle, type BuyOption } from './rules'
import type { SkuChoice } from './useChoice'

interface BuyingOptions {
  getGoods(): GoodsDetailRecord
  /** Id of the delivery address. */
  getAddressId(): number | undefined
  /** Returns whether the user has a phone number. If not, the user is asked for it. */
  requirePhone(): boolean
  /** Loads the cart, whose number of goods the page shows. Resolves with nothing if that fails. */
  loadCart(): Promise<CartItem[] | undefined>
  /** Runs before the page that confirms the order opens. */
  beforeCheckout(): void
}

/** The sheet in which the user chooses a specification, and what follows: the goods go into the cart, or are ordered at once. */
export function useBuying(goodsId: string, choice: SkuChoice, options: BuyingOptions) {
  /** What the live room has passed to the app, if it is about these goods. */
  function getLiveTrade() {
    const trade = liveTrade.get()
    const isForTheseGoods = trade && String(trade.goodsId || trade.thirdPartyGoodsId) === goodsId
    return isForTheseGoods ? trade : undefined
  }
  const isLive = useCanReturnToLiveRoom() && getLiveTrade() !== undefined
  const buyOptions = getBuyOptions(isLive, choice.isLodging)
  const sheet = reactive({ shown: false, options: buyOptions })

  const { add, prepare } = useCartAddition(goodsId, options.loadCart, () => {
    sheet.shown = false
    choice.count = 1
    toast('添加商品成功!')
    void options.loadCart()
  })

  const openSheet = useAction(async (offeredOptions: BuyOption[] = buyOptions) => {
    if (!options.requirePhone()) return
    if (offeredOptions.includes('cart')) void prepare()
    await choice.loadSkus()
    Object.assign(sheet, { shown: true, options: offeredOptions })
  })

  /** Runs when the user taps a button at the bottom of the page. The sheet then has only this button. */
  function begin(option: BuyOption) {
    if (getObstacle(options.getGoods())) return
    if (choice.stock) void openSheet([option])
    else toast('商品无库存，请选择其他商品!')
  }

  function addToCart(skuIds: string) {
    const sku = choice.isLodging ? { skuIds } : { skuId: skuIds }
    return add({ goodsId: options.getGoods().id, goodsNum: choice.count, ...sku })
  }

  async function buyNow(skuIds: string) {
    const trade = isLive ? getLiveTrade() : undefined
    if (trade) liveOrder.set(trade)
    else liveOrder.clear()
    const liveInfos = trade && ({ liveTrade: 1, liveReentry: 1, liveTradeContext: trade } as const)
    sheet.shown = false
    options.beforeCheckout()
    await openCheckout(
      { type: CHECKOUT_SOURCE.GOODS_PAGE, skuIds, goodsNums: choice.count, ...liveInfos },
      { newAddressId: options.getAddressId() ?? NO_ADDRESS_ID, liveReentry: isLive ? 1 : undefined },
    )
  }

  /** Runs when the user taps a button of the sheet. */
  const confirm = useAction(async (option: BuyOption) => {
    const obstacle = getObstacle(options.getGoods())
    if (obstacle) {
      sheet.shown = false
      return toast(obstacle.refusal)
    }
    if (!choice.skuIds) return toast('请选择商品规格')
    await (option === 'cart' ? addToCart(choice.skuIds) : buyNow(choice.skuIds))
  })

  return { isLive, buyOptions, sheet, openSheet, begin, confirm }
}

/** Goods from a live room can only be ordered at once, and lodging only through the cart. */
function getBuyOptions(isLive: boolean, isLodging: boolean): BuyOption[] {
  if (isLive) return ['buy']
  return isLodging ? ['cart'] : ['cart', 'buy']
}

/** The fields that are sent to add goods to the cart. Only lodging can have several specifications. */
interface CartAddition {
  goodsId?: number
  goodsNum: number
  skuId?: string
  skuIds?: string
}

/**
 * Adds goods to the cart. The cart has one row for equal goods, with their quantity. So after a lost response, the quantity
 * tells whether the goods have arrived.
 */
function useCartAddition(goodsId: string, loadCart: BuyingOptions['loadCart'], onAdded: () => unknown) {
  /** How many of these goods are in the cart. Missing if the cart could not be loaded. */
  let countInCart: number | undefined

  async function refreshCount() {
    countInCart = undefined
    const cart = await loadCart()
    const rows = cart?.filter((row) => String(row.goodsId) === goodsId)
    countInCart = rows?.reduce((sum, { buyNum = 0 }) => sum + buyNum, 0)
    return countInCart
  }

  const add = useSubmission({
    verb: '添加',
    send: async (addition: CartAddition, signal) => requireData(await addGoodsToCart({ ...addition }, { signal })),
    receiptCheck: {
      takeSnapshot: () => countInCart,
      async wasReceived({ goodsNum }, previousCount) {
        const count = await refreshCount()
        if (previousCount === undefined || count === undefined) return 'unknown'
        return count >= previousCount + goodsNum
      },
    },
    onSuccess: onAdded,
  })

  /** Call this when the sheet opens. From then on, adding the same goods again means more of them, and isn't a retry. */
  async function prepare() {
    await add.checkUnconfirmed()
    await refreshCount()
  }
  return { add, prepare }
}
