import { formatPrice, type Amount } from '@/utils/prices'

/** `¥6`, `¥6.50` or `6.50Lumiq币`. */
export function formatTipAmount(amount: Amount, isInCoins: boolean): string {
  const price = formatPrice(amount)
  return isInCoins ? `${price}Lumiq币` : `¥${price}`
}
