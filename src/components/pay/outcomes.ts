import type { IconName } from '@/components/icon/glyphs'
import type { PayOutcome } from '@/services/purchase'

/** The icon for the result of a payment, in `PaymentCard` and `PayResult`. */
export const outcomeIcons: Record<PayOutcome, IconName> = {
  paid: 'check-circle-fill',
  unpaid: 'x-circle-fill',
  unknown: 'clock-fill',
}

/** What `PaymentCard` and `PayResult` say while the result isn't known. */
export const unknownOutcome = {
  title: '支付结果确认中',
  text: '暂时没有查到付款结果。如果已经付款，请不要重复支付，稍后再查询一次',
}
