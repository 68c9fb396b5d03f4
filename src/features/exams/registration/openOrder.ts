import { examRegistrationCancelOrder, examRegistrationPayDetail } from '@/apis/certificate'
import { makeSureUnpaid, noteClosed } from '@/services/purchase'

/** Whether an order of the member can be paid. One whose time is over only stands in the way of the next, and is cancelled. */
export async function hasOpenOrder(): Promise<boolean> {
  const { orderCode, surplusTime } = (await examRegistrationPayDetail()) ?? {}
  if (!orderCode) return false
  if (Number(surplusTime) > 0) return true
  await makeSureUnpaid(orderCode)
  await examRegistrationCancelOrder({ orderCode })
  noteClosed(orderCode)
  return false
}
