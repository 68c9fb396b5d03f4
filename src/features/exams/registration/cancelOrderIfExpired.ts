import { examRegistrationCancelOrder, getUnpaidExamOrder } from '@/apis/certificate'
import { ensureUnpaid, markOrderClosed } from '@/services/purchase'

/**
 * Cancels the user's unpaid order if it has expired, because the server creates no new order before that. Resolves with
 * whether the user has an order that can still be paid.
 */
export async function cancelOrderIfExpired(): Promise<{ hasPayableOrder: boolean }> {
  const { orderCode, surplusTime: secondsLeft } = (await getUnpaidExamOrder()) ?? {}
  if (!orderCode) return { hasPayableOrder: false }
  if (Number(secondsLeft) > 0) return { hasPayableOrder: true }
  await ensureUnpaid(orderCode)
  await examRegistrationCancelOrder({ orderCode })
  markOrderClosed(orderCode)
  return { hasPayableOrder: false }
}
