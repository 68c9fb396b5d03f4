import { ON_SALE, type CartItem } from '@/apis/records/shop'
import { toCentsOrZero } from '@/utils/prices'

/** Up to this stock, the user is told how many items are left. */
const MAX_LOW_STOCK = 10

export const canBuy = ({ upShelf, stock }: CartItem) => upShelf === ON_SALE && stock > 0

/** Returns the text on the picture of the item: why it can't be bought, or that few are left. */
export function getPictureText({ upShelf, stock }: CartItem): string {
  if (upShelf !== ON_SALE) return '已下架'
  if (!stock) return '已售罄'
  return stock <= MAX_LOW_STOCK ? `库存${stock}件` : ''
}

/** Returns the price of all these items. */
export const getTotalCents = (items: CartItem[]) =>
  items.reduce((sum, { price, buyNum: quantity }) => sum + toCentsOrZero(price) * quantity, 0)
