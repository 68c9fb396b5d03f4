import { LODGING_GOODS, ON_SALE, type ConfirmedGoods, type GoodsOrderConfirmation } from '@/apis/records/shop'
import { freightText } from '@/features/shop/amounts'
import { clamp } from '@/utils/numbers'
import { centsOf, fromCents, tidyCents } from '@/utils/prices'

export const isVirtualGoodsOnly = (goods: ConfirmedGoods[]) =>
  goods.length > 0 && goods.every((one) => one.isPhysical === 0)

/** Why a line can't be ordered; nothing when it can. */
export function troubleOf({ enable, upShelf, stock = Infinity, buyNum }: ConfirmedGoods) {
  if (upShelf !== ON_SALE) return '已下架'
  return enable === false || !stock || buyNum > stock ? '库存不足' : undefined
}

/** Beans pay for the goods as far as they go, never for the freight, and never in an order with lodging. */
export function billOf({ goodsList = [], integral, payablePrice, deliveryCosts }: GoodsOrderConfirmation) {
  const payable = centsOf(payablePrice)
  const goods = payable - centsOf(deliveryCosts)
  const hasLodging = goodsList.some(({ goodsId }) => goodsId === LODGING_GOODS)
  const deducted = hasLodging ? 0 : clamp(centsOf(integral), 0, goods)
  const covered = deducted === goods
  const beans = covered ? fromCents(deducted) : tidyCents(deducted)
  return {
    beans,
    cash: tidyCents(payable - deducted),
    rows: [
      { label: '商品总额', value: `${fromCents(goods)}豆` },
      { label: '快递费用', value: freightText(deliveryCosts) },
      { label: '健康豆支付', value: `${beans}豆` },
      { label: '差价支付', value: `¥${covered ? 0 : fromCents(goods - deducted)}` },
    ],
  }
}
