/** What members read of their money in several places. */
export const COIN = 'Lumiq币'
export const CONFIRMING = '支付结果确认中'
