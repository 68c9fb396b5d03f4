import type { IconName } from '@/components/icon/glyphs'
import type { PayOutcome } from '@/services/purchase'

/** How the end of a payment looks, on a card and as a page. */
export const signs: Record<PayOutcome, IconName> = {
  paid: 'check-circle-fill',
  unpaid: 'x-circle-fill',
  unknown: 'clock-fill',
}
export const unknown = {
  title: '支付结果确认中',
  text: '暂时没有查到付款结果。如果已经付款，请不要重复支付，稍后再查询一次',
}
