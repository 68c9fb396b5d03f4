/**
 * When a user has paid, WeChat and Alipay tell the app immediately, and this server a moment later. Until then the
 * server counts the order as unpaid.
 */

import { PAY_METHOD, type PayMethod } from '../../src/services/payCodes'
import { defineTable, type Database } from '../core/database'
import { throwRejection, type Call } from '../core/endpoints'
import { getOrders, payOrder, type Order } from '../database/payment/orders'

/**
 * How much later the server learns of a payment. The environment variable PAID_AFTER changes this delay, in seconds.
 */
export const getPaymentNoticeSettings = defineTable(() => ({ delayMs: Number(process.env.PAID_AFTER || 1.5) * 1000 }))

/** Marks an order as paid after the delay. Call this when the user has paid. */
export function schedulePaymentNotice({ db, log }: Call, order: Order, method: PayMethod) {
  const receiveNotice = () => {
    if (order.state === 'closed') log(`The money for order ${order.orderNo} goes back: the order is closed.`)
    else payOrder(db, order, method)
  }
  setTimeout(receiveNotice, getPaymentNoticeSettings(db).delayMs).unref()
}

// `paymentData` is what the app passes on when the user pays. It always contains the number of the order:
// - WeChat gets the `prepayId`.
// - Alipay gets the signed order, which is URL-encoded.
// - The cashier, a mini program in WeChat, gets the fields of the order as JSON.

export const createPrepayId = ({ orderNo }: Order, method: PayMethod) => `wx${method}-${orderNo}`

/** Matches a `prepayId` such as "wx1-2024030512", where 1 is the payment method. */
const PREPAY_ID = /^wx(\d)-/

/** Returns the payment method that the app had requested when it got this data from the server. */
export function parsePaymentMethod(paymentData: string): PayMethod {
  const requestedMethod = Number(PREPAY_ID.exec(paymentData)?.[1])
  if (requestedMethod) return requestedMethod as PayMethod
  const isForCashier = paymentData.startsWith('{')
  return isForCashier ? PAY_METHOD.CASHIER : PAY_METHOD.ALIPAY
}

/** Finds the order for which the app has opened WeChat or Alipay. */
export function findOrderByPaymentData(db: Database, paymentData = ''): Order {
  // No digit may follow the number, because 2024030512 is also the beginning of 20240305123. Digits may precede it, as
  // in "%222024030512%22", where "%22" is an encoded quotation mark.
  const hasOrderNo = ({ orderNo }: Order) => new RegExp(`${orderNo}(?!\\d)`).test(paymentData)
  return getOrders(db).find(hasOrderNo) ?? throwRejection('订单不存在')
}
