import { LODGING_GOODS_ID, type GoodsOrderConfirmation } from '@/apis/records/shop'
import { formatFreight } from '@/features/shop/amounts'
import { clamp } from '@/utils/numbers'
import { formatCents, formatCentsShort, toCentsOrZero } from '@/utils/prices'

export interface OrderAmounts {
  /** The part of the price that the user pays in health beans. */
  beans: string
  /** The part that the user pays in cash, including the freight. In yuan. */
  cash: string
  /** The rows of the table above the total. */
  rows: Array<{ label: string; value: string }>
}

/**
 * Calculates how an order is paid. The user's beans pay as much of the goods as possible, and cash pays the rest. Beans
 * can't pay the freight, nor any part of an order with lodging.
 */
export function calculateAmounts(confirmation: GoodsOrderConfirmation): OrderAmounts {
  const { goodsList = [], integral: userBeans, payablePrice, deliveryCosts } = confirmation
  const totalCents = toCentsOrZero(payablePrice)
  const goodsCents = totalCents - toCentsOrZero(deliveryCosts)
  const hasLodging = goodsList.some(({ goodsId }) => goodsId === LODGING_GOODS_ID)
  // One bean is worth one yuan, so the beans can be counted in cents, too.
  const beanCents = hasLodging ? 0 : clamp(toCentsOrZero(userBeans), 0, goodsCents)
  const doBeansCoverGoods = beanCents === goodsCents
  // The price of the goods is always shown with two decimals, and the user's beans without needless zeros.
  const beans = doBeansCoverGoods ? formatCents(beanCents) : formatCentsShort(beanCents)
  return {
    beans,
    cash: formatCentsShort(totalCents - beanCents),
    rows: [
      { label: '商品总额', value: `${formatCents(goodsCents)}豆` },
      { label: '快递费用', value: formatFreight(deliveryCosts) },
      { label: '健康豆支付', value: `${beans}豆` },
      { label: '差价支付', value: `¥${doBeansCoverGoods ? 0 : formatCents(goodsCents - beanCents)}` },
    ],
  }
}
