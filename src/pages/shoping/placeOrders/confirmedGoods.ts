import { ON_SALE, type ConfirmedGoods } from '@/apis/records/shop'

/** Virtual goods, such as an e-book, need no delivery and no address. */
export const isVirtualGoodsOnly = (goods: ConfirmedGoods[]) =>
  goods.length > 0 && goods.every(({ isPhysical }) => isPhysical === 0)

/** Says why goods can't be ordered. Returns `undefined` if they can. */
export function getUnavailableReason({ enable, upShelf, stock = Infinity, buyNum: quantity }: ConfirmedGoods) {
  if (upShelf !== ON_SALE) return '已下架'
  const isOutOfStock = enable === false || quantity > stock || stock === 0
  return isOutOfStock ? '库存不足' : undefined
}
