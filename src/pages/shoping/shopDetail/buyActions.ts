import { ON_SALE, type GoodsDetailRecord } from '@/apis/records/shop'

/** What the user can do with a product. There is a button for each action. */
export type BuyAction = 'addToCart' | 'buyNow'
export const BUY_ACTION_LABELS: Record<BuyAction, string> = { addToCart: '加入购物车', buyNow: '立即购买' }

/**
 * Says why a product can't be bought: `notice` is shown on the page, and `toast` appears when the user tries to buy the
 * product. Returns `undefined` if it can be bought.
 */
export function getUnavailability({ upShelf, skuUpShelf, stock }: GoodsDetailRecord) {
  const isOnSale = upShelf === ON_SALE && skuUpShelf === ON_SALE
  if (!isOnSale) return { notice: '商品已下架了～', toast: '当前商品已下架' }
  if (stock === 0) return { notice: '商品库存不足', toast: '当前商品库存不足，无法购买' }
  return undefined
}
