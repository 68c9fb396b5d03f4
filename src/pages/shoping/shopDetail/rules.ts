import { ON_SALE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { escapeHtml } from '@/utils/html'
import { centsOf, fromCents } from '@/utils/prices'

export type Way = 'cart' | 'buy'
export const WAY_LABELS: Record<Way, string> = { cart: '加入购物车', buy: '立即购买' }

/** Why goods can't be bought: as the footer says it, and as the sheet does. */
export function obstacleOf({ upShelf, skuUpShelf, stock }: GoodsDetailRecord) {
  if (upShelf !== ON_SALE || skuUpShelf !== ON_SALE) return { line: '商品已下架了～', refusal: '当前商品已下架' }
  return stock !== 0 ? undefined : { line: '商品库存不足', refusal: '当前商品库存不足，无法购买' }
}

/** The specifications of these ids as one. The ids keep the order of choosing, the texts that of the list. */
export function combine(skus: GoodsSku[], ids: number[]) {
  const chosen = skus.filter(({ goodsSkuId }) => ids.includes(goodsSkuId))
  if (!chosen.length) return undefined
  return {
    ids: ids.join(),
    text: chosen.map((one) => one.goodsSkuSpecification).join('+'),
    price: fromCents(chosen.reduce((sum, one) => sum + centsOf(one.goodsSkuPrice), 0)),
    stock: Math.min(...chosen.map((one) => one.goodsInventory ?? 0)),
    picture: chosen[0].goodsSkuPicture,
  }
}

export const purchaseNotice = (days: number) =>
  [
    '1.购买商品使用健康豆支付结算后：',
    '1）取消订单/订单自动关闭，使用的健康豆数会返还至健康豆账户；',
    '2）订单支付成功，则不会返还健康豆；',
    '3）健康豆不足时，可结合现金支付；',
    `2.订单发货后，系统会在${days}天内自动确认收货，请关注配送信息。`,
    '3.支付成功后暂不支持取消订单和退货。',
  ]
    .map((line) => `<p>${escapeHtml(line)}</p>`)
    .join('')
