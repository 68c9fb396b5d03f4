import { COIN_NAME, getDiscountCents, type Offer } from '@/services/purchase'
import { formatCents, formatPrice, type Amount } from '@/utils/prices'

export interface PriceRow {
  label: string
  value: string
}

/** The details below the price in the pay sheet. Most offers have none. `usesCoins`: see `PayForm`. */
export function getPriceRows(offer: Offer, usesCoins: boolean): PriceRow[] {
  const { variant, priceInfo } = offer
  const discountCents = getDiscountCents(offer)
  const rows: PriceRow[] = []
  if (variant === 'team' || discountCents) {
    rows.push({ label: '专栏价格', value: formatWithCurrency(priceInfo.price, usesCoins) })
  }
  if (discountCents) {
    const discount = formatWithCurrency(formatCents(discountCents), usesCoins)
    rows.push({ label: `优惠（${priceInfo.levelName ?? '会员'}）`, value: `-${discount}` })
  }
  if (variant === 'team') {
    rows.push({ label: '有效期', value: `${priceInfo.validityDay ?? 0}天` })
    rows.push({ label: '支付方式', value: usesCoins ? `${COIN_NAME}余额` : '微信支付' })
  }
  return rows
}

export const formatWithCurrency = (amount: Amount, usesCoins: boolean) =>
  usesCoins ? `${formatPrice(amount)} ${COIN_NAME}` : `¥${formatPrice(amount)}`
