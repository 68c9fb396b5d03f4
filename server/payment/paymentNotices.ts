/**
 * When a user has paid, WeChat and Alipay tell the app at once, and this server a moment later. Until then the server
 * counts the order as unpaid.
 */

import { PAY_METHOD, type PayMethod } from '../../src/services/payCodes'
import { defineTable, type Database } from '../core/database'
import { rejectRequest, type Call } from '../core/endpoints'
import { getOrders, payOrder, type Order } from '../database/payment/orders'

/** How much later the server learns of a payment. The environment variable PAID_AFTER sets it in seconds. */
export const getNoticeSettings = defineTable(() => ({ delayMs: Number(process.env.PAID_AFTER || 1.5) * 1000 }))

/** Call this when the user has paid. The order counts as paid after the delay. */
export function scheduleNotice({ db, log }: Call, order: Order, method: PayMethod) {
  const receiveNotice = () => {
    if (order.state === 'closed') log(`The money for order ${order.orderNo} goes back: the order is closed.`)
    else payOrder(db, order, method)
  }
  setTimeout(receiveNotice, getNoticeSettings(db).delayMs).unref()
}

// `paymentData` is what the app passes to WeChat or Alipay when the user pays: WeChat gets the `prepayId`, Alipay the
// signed order, and the cashier (a mini program in WeChat) the fields of the order as JSON. All of them contain the
// number of the order.

export const createPrepayId = ({ orderNo }: Order, method: PayMethod) => `wx${method}-${orderNo}`
/** Matches a `prepayId` such as "wx1-2024030512", where 1 is the payment method. */
const PREPAY_ID = /^wx(\d)-/

/** Returns the payment method under which the server files a payment. This is the method that the app has requested. */
export function parseMethod(paymentData: string): PayMethod {
  const requestedMethod = Number(PREPAY_ID.exec(paymentData)?.[1])
  if (requestedMethod) return requestedMethod as PayMethod
  const isForCashier = paymentData.startsWith('{')
  return isForCashier ? PAY_METHOD.CASHIER : PAY_METHOD.ALIPAY
}

/** Finds the order for which the app has opened WeChat or Alipay. */
export function findOrderByPaymentData(db: Database, paymentData = ''): Order {
  // The number must end there, because 2024030512 is also the beginning of 20240305123.
  const hasOrderNo = ({ orderNo }: Order) => new RegExp(`${orderNo}(?!\\d)`).test(paymentData)
  return getOrders(db).find(hasOrderNo) ?? rejectRequest('订单不存在')
}
