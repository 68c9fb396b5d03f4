import { escapeHtml } from '@/utils/html'

/**
 * Returns the rules for buying, as HTML. `autoReceiptDays` is how many days after the delivery has begun the server
 * confirms by itself that the user has received the goods.
 */
export const createRulesHtml = (autoReceiptDays: number) =>
  [
    '1.购买商品使用健康豆支付结算后：',
    '1）取消订单/订单自动关闭，使用的健康豆数会返还至健康豆账户；',
    '2）订单支付成功，则不会返还健康豆；',
    '3）健康豆不足时，可结合现金支付；',
    `2.订单发货后，系统会在${autoReceiptDays}天内自动确认收货，请关注配送信息。`,
    '3.支付成功后暂不支持取消订单和退货。',
  ]
    .map((line) => `<p>${escapeHtml(line)}</p>`)
    .join('')
