import { ON_SALE, type CartItem } from '@/apis/records/shop'
import { centsOf } from '@/utils/prices'

/** From here down the stock is told. */
const FEW = 10

export const isValid = ({ upShelf, stock }: CartItem) => upShelf === ON_SALE && stock > 0

/** What stands over an item's picture. */
export function markOf({ upShelf, stock }: CartItem): string {
  if (upShelf !== ON_SALE) return '已下架'
  if (!stock) return '已售罄'
  return stock <= FEW ? `库存${stock}件` : ''
}

/** In cents. */
export const totalOf = (items: CartItem[]) => items.reduce((sum, { price, buyNum }) => sum + centsOf(price) * buyNum, 0)
