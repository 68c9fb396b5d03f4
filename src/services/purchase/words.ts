/** What members read of their money in several places. */
export const COIN = 'Lumiq币'
export const CLOSED = '订单已关闭'
export const CONFIRMING = '支付结果确认中'
