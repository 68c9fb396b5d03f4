import { showDialog } from '@/platform/feedback'
import { toCents, trimPriceZeros, type Amount } from '@/utils/prices'

/**
 * Tells the user that the order costs more than they have agreed to. The caller then opens the order, where they can
 * pay.
 */
export function showPriceChange(orderPrice: Amount) {
  const hasPrice = !Number.isNaN(toCents(orderPrice))
  return showDialog({
    title: '价格有变化',
    text: hasPrice ? `订单金额为¥${trimPriceZeros(orderPrice)}，请核对后再支付` : '请核对订单后再支付',
    confirmText: '查看订单',
  })
}
