import { formatPrice, type Amount } from '@/utils/prices'

/** Returns an amount such as `¥6` or `¥6.50`, or `6.50Lumiq币` for one in coins, the currency of the app. */
export function formatTipAmount(amount: Amount, isInCoins: boolean): string {
  const price = formatPrice(amount)
  return isInCoins ? `${price}Lumiq币` : `¥${price}`
}
