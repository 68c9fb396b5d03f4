import { ON_SALE, type CartItem } from '@/apis/records/shop'
import { toCentsOrZero } from '@/utils/prices'

/** The user is told how many goods are left if there are no more than this. */
const LOW_STOCK = 10

export const canBuy = ({ upShelf, stock }: CartItem) => upShelf === ON_SALE && stock > 0

/** The text on the picture of the goods: why they can't be bought, or that few are left. */
export function getPictureText({ upShelf, stock }: CartItem): string {
  if (upShelf !== ON_SALE) return '已下架'
  if (!stock) return '已售罄'
  return stock <= LOW_STOCK ? `库存${stock}件` : ''
}

export const getTotalCents = (items: CartItem[]) =>
  items.reduce((sum, { price, buyNum: quantity }) => sum + toCentsOrZero(price) * quantity, 0)
