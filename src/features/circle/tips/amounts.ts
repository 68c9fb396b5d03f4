import { asPrice, type Amount } from '@/utils/prices'

/** 6 reads ¥6 and 6.5 reads ¥6.50; coins have their name behind them. */
export function tipText(amount: Amount, byCoins: boolean): string {
  const number = asPrice(amount)
  return byCoins ? `${number}Lumiq币` : `¥${number}`
}
