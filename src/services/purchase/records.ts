import { storage } from '@/platform/storage'
import type { Payment } from './pending'
import { trades } from './trades'

/** Result pages know their order only by these records, which the next order replaces and a login's end removes. */
export function writeRecords({ purpose, orderNo, orderId, method, queryType, businessId }: Payment) {
  const { record } = trades[purpose]
  const records = {
    ...(record ? { [record]: orderNo } : { payOrderNo: orderNo, payOrderId: orderId }),
    payType: method,
    queryType,
    businessId,
  }
  for (const [key, value] of Object.entries(records)) {
    if (value === undefined) storage.remove(key)
    else storage.set(key, value)
  }
}

/** Before an outcome opens its page, however late. Content has no result page, and coins make no order. */
export function renewRecords(payment: Payment) {
  if (payment.orderNo && !trades[payment.purpose].record) writeRecords(payment)
}
