import { reactive } from 'vue'
import { required } from '@/apis/http'
import { BOUGHT_FROM, NO_ADDRESS, type GoodsDetailRecord } from '@/apis/records/shop'
import { addGoodsToCart } from '@/apis/shop'
import { openCheckout } from '@/features/shop/checkout'
import { useCameFromRoom } from '@/features/shop/places'
import { useAction } from '@/habits'
import { toast } from '@/platform/feedback'
import { liveOrder, liveTrade } from '@/services/live/contexts'
import { obstacleOf, type Way } from './rules'
import type { Choice } from './useChoice'

interface Page {
  goods(): GoodsDetailRecord
  addressId(): number | undefined
  passPhone(): boolean
  /** The goods are in the cart. */
  added(): unknown
  /** The confirmation is about to open. */
  leaving(): void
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

  const openSheet = useAction(async (offered: Way[] = ways) => {
    if (!page.passPhone()) return
    await choice.loadSkus()
    Object.assign(sheet, { shown: true, ways: offered })
  })

  /** A button of the footer: the sheet then offers only that way. */
  function begin(way: Way) {
    if (obstacleOf(page.goods())) return
    if (choice.stock) void openSheet([way])
    else toast('商品无库存，请选择其他商品!')
  }

  async function addToCart(skuIds: string) {
    const chosen = choice.isLodging ? { skuIds } : { skuId: skuIds }
    required(await addGoodsToCart({ goodsId: page.goods().id, goodsNum: choice.count, ...chosen }))
    sheet.shown = false
    choice.count = 1
    toast('添加商品成功!')
    page.added()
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
