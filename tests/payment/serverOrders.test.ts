/** How the mock server takes the money for an order. The orders are tips, which any user can place. */

import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { Database } from '../../server/core/database'
import type { Call } from '../../server/core/endpoints'
import { getSeedUser, type User } from '../../server/core/users'
import { closeOrder, onOrderPaid, placeOrder, type NewOrder, type Order } from '../../server/database/payment/orders'
import { getBankSmsCodes, getBankCards } from '../../server/payment/bank'
import paymentEndpoints from '../../server/payment/payment.endpoints'
import { PAY_METHOD, QUERY_TYPE } from '../../src/services/payCodes'
import { createApiClient } from '../support/apiClient'

/** In cents. */
const PRICE = 1000

/** In hundredths of a bean. One bean replaces one yuan. */
const USED_BEANS = 300
const TIPPED_POST_ID = 7

/**
 * Recreated for each test, so that orders, balances and cards don't carry over. `createCall` and
 * `callApi` must use the same database, since orders are placed directly but paid through the API.
 */
let db: Database
let user: User
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  user = getSeedUser(db, 'main')
  callApi = createApiClient('main', db)
})

/** Creates what the functions of the mock server need to know about a request. */
const createCall = (fields = {}) => ({ db, fields, requireUser: () => user, log() {} }) as unknown as Call
/**
 * The changes come last and replace the defaults, so a test names only what matters to it, such as
 * `beans` or `expiresAt`.
 */
const placeTip = (changes: Partial<NewOrder> = {}) =>
  placeOrder(createCall(), { kind: 'tip', productId: TIPPED_POST_ID, title: '', price: PRICE, ...changes })

test('an order cannot take more beans than it costs', () => {
  // Cents and hundredths of a bean have the same value, so the two numbers can be compared
  // directly: 1001 is one more than the price of 1000.
  expect(() => placeTip({ beans: PRICE + 1 })).toThrow('健康豆抵扣金额有误')
})

test('a closed order returns its beans', () => {
  const beansBefore = user.beans
  const order = placeTip({ beans: USED_BEANS })
  expect(user.beans).toBe(beansBefore - USED_BEANS)
  closeOrder(createCall(), order)
  expect(user.beans).toBe(beansBefore)
})

test('the beans of an expired order can be spent on the next one', () => {
  // Leaves the user exactly enough for one order. The second one can only get its 300 if the
  // expired order has given them back.
  user.beans = USED_BEANS
  // Expires at the moment it is placed, so the test doesn't have to wait.
  placeTip({ beans: USED_BEANS, expiresAt: db.now() })
  expect(placeTip({ beans: USED_BEANS }).beans).toBe(USED_BEANS)
})

describe('payments with WeChat', () => {
  beforeEach(() => {
    // The server handles a notice from WeChat with a delay. Simulated timers let a test look at
    // the order before and after that moment.
    vi.useFakeTimers()
  })
  afterEach(() => {
    vi.useRealTimers()
  })

  async function openWechat({ orderNo }: Order): Promise<string> {
    const response = await callApi('callWeixin', { orderCode: orderNo, payType: PAY_METHOD.WECHAT })
    return (response as { prepayId: string }).prepayId
  }
  /**
   * Tells the server, as WeChat does, that the user has paid. WeChat isn't a user of the app, so `callApi` can't do
   * this.
   */
  function notifyServer(prepayId: string) {
    // The entry keeps its handler under `unsigned`, so it is called directly. The notice names the
    // payment by the `prepayId` from `openWechat`, not by the order number.
    const notice = paymentEndpoints['/channel/notice'] as unknown as { unsigned(call: Call): void }
    notice.unsigned(createCall({ order: prepayId }))
  }
  const queryPayment = ({ orderNo }: Order, payType: number = PAY_METHOD.WECHAT) =>
    callApi('orderPayQuery', { orderNO: orderNo, payType, queryType: QUERY_TYPE.TIP, businessId: 0 })

  test('an order is paid once, although WeChat sends its notice twice', async () => {
    const onPaid = vi.fn() // Also runs in the later tests, because listeners can't be removed.
    onOrderPaid('tip', ({ order }) => onPaid(order.productId))
    const beansBefore = user.beans
    const order = placeTip({ beans: USED_BEANS })
    const prepayId = await openWechat(order)
    notifyServer(prepayId)
    // Sent before any timer has run, so the second notice arrives while the first is still waiting
    // to be handled.
    notifyServer(prepayId)
    vi.runAllTimers()
    expect(onPaid).toHaveBeenCalledExactlyOnceWith(TIPPED_POST_ID)
    // The beans were taken when the order was placed. The payment must neither take them again nor
    // return them.
    expect(user.beans).toBe(beansBefore - USED_BEANS)
    await expect(openWechat(order)).rejects.toThrow('订单已支付')
  })

  test('the server knows of a payment after a moment, and only for the method that was used', async () => {
    const order = placeTip()
    notifyServer(await openWechat(order))
    // The notice has arrived, but its timer hasn't run yet, so the payment is still unknown.
    expect(await queryPayment(order)).toBe('NOTPAY')

    vi.runAllTimers()
    expect(await queryPayment(order)).toBe('SUCCESS')
    // The order is paid by now, yet a query for Alipay must not report the payment made with
    // WeChat.
    expect(await queryPayment(order, PAY_METHOD.ALIPAY)).toBe('NOTPAY')
  })

  test('an order is not mistaken for one with a shorter number that begins the same', async () => {
    const otherOrder = placeTip()
    const order = placeTip()
    // If the other number were 12, this one would be 120. A search by the beginning of the number
    // could find the other order, which was placed first. The number has to change before
    // `openWechat` sends it.
    order.orderNo = `${otherOrder.orderNo}0`
    notifyServer(await openWechat(order))
    vi.runAllTimers()
    expect([order.state, otherOrder.state]).toEqual(['paid', 'unpaid'])
  })
})

describe('payments with a bank card', () => {
  const OWN_CARD = 'own'
  const OTHER_CARD = 'of another user'
  beforeEach(() => {
    // Both cards go into the one list that the server reads, and only `userId` tells whose they
    // are.
    getBankCards(db).push(
      { id: 1, userId: user.userId, agreeId: OWN_CARD, bankName: '', number: '' },
      { id: 2, userId: getSeedUser(db, 'customer').userId, agreeId: OTHER_CARD, bankName: '', number: '' },
    )
  })

  const createFields = ({ orderNo }: Order, agreeId: string) => ({
    orderCode: orderNo,
    payType: PAY_METHOD.CARD,
    agreeId,
  })

  test('users can only pay with their own card', async () => {
    // Another user's card gets the message for a card that isn't bound. The request is
    // `callWeixin` for cards too; `payType` selects the method.
    await expect(callApi('callWeixin', createFields(placeTip(), OTHER_CARD))).rejects.toThrow('银行卡未绑定')
  })

  test('a payment with a card needs the SMS code of the bank', async () => {
    const order = placeTip()
    const fields = createFields(order, OWN_CARD)
    // `thpinfo` is the reference of the SMS code.
    const { thpinfo } = (await callApi('callWeixin', fields)) as { thpinfo: string }
    // A wrong code leaves the order unpaid and doesn't use up the reference: the same `thpinfo`
    // succeeds below with the right code.
    await expect(callApi('payConfirm', { ...fields, thpinfo, smsCode: '0' })).rejects.toThrow('短信验证码错误')
    expect(order.state).toBe('unpaid')

    // Reads the code from the simulated bank, where a real user would read it in the SMS. Unlike
    // with WeChat, the order is paid as soon as the request returns.
    await callApi('payConfirm', { ...fields, thpinfo, smsCode: getBankSmsCodes(db).get(thpinfo)!.code })
    expect(order.state).toBe('paid')
  })
})
