/** A payment that the app finds in the phone's storage when it starts. */

import { storage } from '@/platform/storage'
import { PAY_METHOD } from '@/services/purchase'
import { resumePayments } from '@/services/purchase/paymentResults'
import type { Payment } from '@/services/purchase/payments'
import { PRODUCT, SELLING_PAGE_URL } from './sellingPage'

const STORAGE_KEY = 'money:payments'
export const ORDER_NO = 'K1'

/** Stores a payment for the product of the selling page, and does what the app does with payments when it starts. */
export async function restartWithPayment(changes: Partial<Payment>) {
  const payment: Payment = {
    createdAt: Date.now(),
    orderNo: ORDER_NO,
    purpose: 'course',
    product: PRODUCT,
    method: PAY_METHOD.WECHAT,
    target: SELLING_PAGE_URL,
    pageUrl: SELLING_PAGE_URL,
    state: 'paying',
    ...changes,
  }
  storage.set(STORAGE_KEY, [payment])
  await resumePayments()
}
export const getStoredState = () => storage.get<Payment[]>(STORAGE_KEY)![0].state
