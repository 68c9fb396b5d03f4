import { examRegistrationCancelOrder, examRegistrationPayDetail } from '@/apis/certificate'
import { ensureUnpaid, markOrderClosed } from '@/services/purchase'

/**
 * Returns whether the user has an unpaid order that can still be paid. If the order has expired, this function cancels
 * it, because the server creates no new order before that.
 */
export async function hasPayableOrder(): Promise<boolean> {
  const { orderCode, surplusTime: secondsLeft } = (await examRegistrationPayDetail()) ?? {}
  if (!orderCode) return false
  if (Number(secondsLeft) > 0) return true
  await ensureUnpaid(orderCode)
  await examRegistrationCancelOrder({ orderCode })
  markOrderClosed(orderCode)
  return false
}
