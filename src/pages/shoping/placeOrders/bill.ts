import { LODGING_GOODS_ID, ON_SALE, type ConfirmedGoods, type GoodsOrderConfirmation } from '@/apis/records/shop'
import { formatFreight } from '@/features/shop/amounts'
import { clamp } from '@/utils/numbers'
import { toCentsOrZero, formatCents, formatCentsShort } from '@/utils/prices'

/** Virtual goods need no delivery, and so no address. */
export const isVirtualGoodsOnly = (goods: ConfirmedGoods[]) =>
  goods.length > 0 && goods.every(({ isPhysical }) => isPhysical === 0)

/** Why these goods can't be ordered. Returns nothing if they can. */
export function getUnavailableReason({ enable, upShelf, stock = Infinity, buyNum }: ConfirmedGoods) {
  if (upShelf !== ON_SALE) return '已下架'
  const isOutOfStock = enable === false || !stock || buyNum > stock
  return isOutOfStock ? '库存不足' : undefined
}

/**
 * The amounts of an order. The user's beans pay as much of the goods as possible. They can't pay the freight, and can't be used
 * at all for an order with lodging.
 */
export function calculateAmounts({ goodsList = [], integral, payablePrice, deliveryCosts }: GoodsOrderConfirmation) {
  const payableCents = toCentsOrZero(payablePrice)
  const goodsCents = payableCents - toCentsOrZero(deliveryCosts)
  const hasLodging = goodsList.some(({ goodsId }) => goodsId === LODGING_GOODS_ID)
  const beanCents = hasLodging ? 0 : clamp(toCentsOrZero(integral), 0, goodsCents)
  const isPaidByBeans = beanCents === goodsCents
  const beans = isPaidByBeans ? formatCents(beanCents) : formatCentsShort(beanCents)
  return {
    beans,
    cash: formatCentsShort(payableCents - beanCents),
    rows: [
      { label: '商品总额', value: `${formatCents(goodsCents)}豆` },
      { label: '快递费用', value: formatFreight(deliveryCosts) },
      { label: '健康豆支付', value: `${beans}豆` },
      { label: '差价支付', value: `¥${isPaidByBeans ? 0 : formatCents(goodsCents - beanCents)}` },
    ],
  }
}
