import { ON_SALE, type GoodsDetailRecord, type GoodsSku } from '@/apis/records/shop'
import { escapeHtml } from '@/utils/html'
import { toCentsOrZero, formatCents } from '@/utils/prices'

/** The two buttons with which the user can buy goods. */
export type BuyOption = 'cart' | 'buy'
export const BUY_OPTION_LABELS: Record<BuyOption, string> = { cart: '加入购物车', buy: '立即购买' }

/** Why the goods can't be bought: `line` is shown on the page, and `refusal` as a toast when the user tries. */
export function getObstacle({ upShelf, skuUpShelf, stock }: GoodsDetailRecord) {
  if (upShelf !== ON_SALE || skuUpShelf !== ON_SALE) return { line: '商品已下架了～', refusal: '当前商品已下架' }
  if (stock === 0) return { line: '商品库存不足', refusal: '当前商品库存不足，无法购买' }
  return undefined
}

/**
 * Combines the chosen specifications into one, with their total price and the lowest stock. The ids are in the order in which
 * the user chose them, and the texts in the order of the list.
 */
export function combineSkus(skus: GoodsSku[], chosenIds: number[]) {
  const chosenSkus = skus.filter(({ goodsSkuId }) => chosenIds.includes(goodsSkuId))
  if (!chosenSkus.length) return undefined
  const totalCents = chosenSkus.reduce((sum, { goodsSkuPrice }) => sum + toCentsOrZero(goodsSkuPrice), 0)
  return {
    ids: chosenIds.join(),
    text: chosenSkus.map((sku) => sku.goodsSkuSpecification).join('+'),
    price: formatCents(totalCents),
    stock: Math.min(...chosenSkus.map((sku) => sku.goodsInventory ?? 0)),
    picture: chosenSkus[0].goodsSkuPicture,
  }
}

/** Rules for buying, as HTML. The server confirms the receipt of goods by itself after `days`. */
export const createRulesHtml = (days: number) =>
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
