import { METHOD } from '../../src/services/payCodes'
import type { Call } from '../core/endpoints'
import { defineTable } from '../core/database'
import { payOrder, type Order } from '../database/payment/orders'

/** WeChat and Alipay tell the app at once that they have the money, and this server a moment later. */

/** `late`: how many milliseconds later. PAID_AFTER sets the seconds. */
export const notices = defineTable(() => ({ late: Number(process.env.PAID_AFTER || 1.5) * 1000 }))

/** Under which method a bill was made, whichever app it was handed to. WeChat's bear it after "wx". */
export function methodOf(bill: string): number {
  const [, asked] = /^wx(\d)-/.exec(bill) ?? []
  return Number(asked) || (bill.startsWith('{') ? METHOD.CASHIER : METHOD.ALIPAY)
}

export function bringMoney({ db, log }: Call, order: Order, method: number) {
  const arrive = () => {
    if (order.state === 'closed') log(`The money for order ${order.orderNo} goes back: the order is closed.`)
    else payOrder(db, order, method)
  }
  setTimeout(arrive, notices(db).late).unref()
}
