/*
 * Takes several orders in turn through the order functions and the payment handlers, using
 * hand-made calls on one new `Database`. The steps share that database and one user, so their
 * order matters: the bean balance is compared with its value at the start, first after a refused
 * and a closed order, then after a paid one.
 */
import { expect, test, vi } from 'vitest'
import { bankCodes, cards } from '../../server/payment/bank'
import { users } from '../../server/core/users'
import { closeOrder, placeOrder, onOrderPaid } from '../../server/database/payment/orders'
import type { Call } from '../../server/core/endpoints'
import payment from '../../server/payment/payment.endpoints'
import { Database } from '../../server/core/database'

type Handlers = Record<string, (call: Call) => unknown>
const {
  callWeixin: prepay,
  orderPayQuery: query,
  payConfirm: confirm,
  '/channel/notice': notice,
} = payment as unknown as Handlers & { '/channel/notice': { unsigned: Handlers[string] } }

test('an order takes its beans, is paid once, and brings what it is for', () => {
  const db = new Database()
  const me = users(db).all[0]
  const beans = me.beans
  const brought = vi.fn()
  const log = vi.fn()
  const call = (fields = {}) => ({ db, fields, requireUser: () => me, log }) as unknown as Call
  const place = (more = {}) => placeOrder(call(), { kind: 'tip', subject: 7, title: '', price: 1000, ...more })
  const ask = (no: string, payType = '1') => query(call({ orderNO: no, payType, queryType: '4', businessId: '0' }))
  onOrderPaid('tip', ({ order }) => brought(order.subject))

  // With a price of 1000, 1001 beans are refused. The balance check below also shows that this
  // failed attempt has kept no beans.
  expect(() => place({ beans: 1001 })).toThrow()
  closeOrder(call(), place({ beans: 300 }))
  expect(me.beans).toBe(beans)

  const { orderNo } = place({ beans: 300 })
  const { prepayId } = prepay(call({ orderCode: orderNo, payType: '1' })) as { prepayId: string }
  expect(ask(orderNo)).not.toBe('SUCCESS')
  // The fake timers must be in place before the notice arrives, because the order becomes paid
  // only when a timer runs.
  vi.useFakeTimers()
  notice.unsigned(call({ order: prepayId }))
  // A repeated notice must not deliver twice: `brought` is expected to have one call, with subject
  // 7.
  notice.unsigned(call({ order: prepayId }))
  expect(ask(orderNo)).not.toBe('SUCCESS')
  vi.runAllTimers()
  vi.useRealTimers()
  expect([ask(orderNo), ask(orderNo, '2'), brought.mock.calls, me.beans]).toEqual([
    'SUCCESS',
    'NOTPAY',
    [[7]],
    beans - 300,
  ])
  expect(() => prepay(call({ orderCode: orderNo }))).toThrow()

  cards(db).push(
    { id: 1, userId: me.userId, agreeId: 'mine', bankName: '', number: '' },
    { id: 2, userId: 5, agreeId: 'theirs', bankName: '', number: '' },
  )
  const byCard = place()
  const payment = { orderCode: byCard.orderNo, payType: '7', agreeId: 'mine' }
  expect(() => prepay(call({ ...payment, agreeId: 'theirs' }))).toThrow('银行卡未绑定')
  const { thpinfo } = prepay(call(payment)) as { thpinfo: string }
  // A wrong code does not use up `thpinfo`, since the next call confirms with the same one.
  expect(() => confirm(call({ ...payment, thpinfo, smsCode: '0' }))).toThrow('验证码')
  confirm(call({ ...payment, thpinfo, smsCode: bankCodes(db).get(thpinfo)!.code }))
  expect(byCard.state).toBe('paid')
})
