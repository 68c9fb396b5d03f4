import { dialog } from '@/platform/feedback'
import { tidyPrice, toCents, type Amount } from '@/utils/prices'

/** An order asks more than the member has agreed to: they hear so before its own page opens, which takes the payment. */
export const tellPrice = (asked: Amount) =>
  dialog({
    title: '价格有变化',
    text: Number.isNaN(toCents(asked)) ? '请核对订单后再支付' : `订单金额为¥${tidyPrice(asked)}，请核对后再支付`,
    confirmText: '查看订单',
  })
