import { reactive } from 'vue'
import { required } from '@/apis/http'
import { BOUGHT_FROM, NO_ADDRESS, type CartItem, type GoodsDetailRecord } from '@/apis/records/shop'
import { addGoodsToCart } from '@/apis/shop'
import { openCheckout } from '@/features/shop/checkout'
import { useCameFromRoom } from '@/features/shop/places'
import { useAction, useHandIn } from '@/habits'
import { toast } from '@/platform/feedback'
import { liveOrder, liveTrade } from '@/services/live/contexts'
import { obstacleOf, type Way } from './rules'
import type { Choice } from './useChoice'

interface Page {
  goods(): GoodsDetailRecord
  addressId(): number | undefined
  passPhone(): boolean
  /** Looks into the cart; nothing where that fails. The page shows how much is in it. */
  loadCart(): Promise<CartItem[] | undefined>
  /** The confirmation is about to open. */
  leaving(): void
}

/** What goes into the cart; only the lodging has several specifications at once. */
interface Addition {
  goodsId?: number
  goodsNum: number
  skuId?: string
  skuIds?: string
}

/** Puts goods into the cart. More of the same is one row with a larger count, so the count tells whether they arrived. */
function useAddition(goodsId: string, loadCart: Page['loadCart'], added: () => unknown) {
  /** How many of these goods are in the cart, by the last look into it. */
  let known: number | undefined
  async function count() {
    known = undefined
    const rows = (await loadCart())?.filter((row) => String(row.goodsId) === goodsId)
    known = rows?.reduce((sum, { buyNum = 0 }) => sum + buyNum, 0)
    return known
  }

  const add = useHandIn({
    verb: '添加',
    send: async (what: Addition, signal) => required(await addGoodsToCart({ ...what }, { signal })),
    before: () => known,
    async arrived({ goodsNum }, before) {
      const now = await count()
      return before === undefined || now === undefined ? undefined : now >= before + goodsNum
    },
    done: added,
  })
  return {
    add,
    /** The sheet is opened: from now on the same once more is wanted once more. */
    async look() {
      await add.look()
      await count()
    },
  }
}

/** The specification sheet, and the two ways on from it. */
export function useBuying(goodsId: string, choice: Choice, page: Page) {
  /** What a live room has handed over, if it is these goods. */
  function handedOver() {
    const trade = liveTrade.get()
    return trade && String(trade.goodsId || trade.thirdPartyGoodsId) === goodsId ? trade : undefined
  }
  const isLive = useCameFromRoom() && handedOver() !== undefined
  const ways: Way[] = isLive ? ['buy'] : choice.isLodging ? ['cart'] : ['cart', 'buy']
  const sheet = reactive({ shown: false, ways })

  const { add, look } = useAddition(goodsId, page.loadCart, () => {
    sheet.shown = false
    choice.count = 1
    toast('添加商品成功!')
    void page.loadCart()
  })

  const openSheet = useAction(async (offered: Way[] = ways) => {
    if (!page.passPhone()) return
    if (offered.includes('cart')) void look()
    await choice.loadSkus()
    Object.assign(sheet, { shown: true, ways: offered })
  })

  /** A button of the footer: the sheet then offers only that way. */
  function begin(way: Way) {
    if (obstacleOf(page.goods())) return
    if (choice.stock) void openSheet([way])
    else toast('商品无库存，请选择其他商品!')
  }

  function addToCart(skuIds: string) {
    const chosen = choice.isLodging ? { skuIds } : { skuId: skuIds }
    return add({ goodsId: page.goods().id, goodsNum: choice.count, ...chosen })
  }

  async function buyNow(skuIds: string) {
    const trade = isLive ? handedOver() : undefined
    if (trade) liveOrder.set(trade)
    else liveOrder.clear()
    const live = trade && ({ liveTrade: 1, liveReentry: 1, liveTradeContext: trade } as const)
    sheet.shown = false
    page.leaving()
    await openCheckout(
      { type: BOUGHT_FROM.GOODS, skuIds, goodsNums: choice.count, ...live },
      { newAddressId: page.addressId() ?? NO_ADDRESS, liveReentry: isLive ? 1 : undefined },
    )
  }

  const confirm = useAction(async (way: Way) => {
    const obstacle = obstacleOf(page.goods())
    if (obstacle) {
      sheet.shown = false
      toast(obstacle.refusal)
    } else if (!choice.skuIds) toast('请选择商品规格')
    else await (way === 'cart' ? addToCart(choice.skuIds) : buyNow(choice.skuIds))
  })

  return { isLive, ways, sheet, openSheet, begin, confirm }
}
