import { beforeEach, describe, expect, test, vi } from 'vitest'
import { Database } from '../../server/core/database'
import type { Call } from '../../server/core/endpoints'
import { getSeedUser, type User } from '../../server/core/users'
import { closeOrder, onOrderPaid, placeOrder, type NewOrder } from '../../server/database/payment/orders'
import { getBankSmsCodes, getBankCards } from '../../server/payment/bank'
import paymentEndpoints from '../../server/payment/payment.endpoints'
import { PAY_METHOD, QUERY_TYPE } from '../../src/services/payCodes'
import { createApiClient } from '../support/apiClient'

/** How the mock server takes the money for an order. The orders are tips, which any user can place. */

const PRICE = 1000
/** In hundredths of a bean, as the price is in cents. */
const USED_BEANS = 300
const TIPPED_POST_ID = 7

let db: Database
let user: User
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  user = getSeedUser(db, 'main')
  callApi = createApiClient('main', db)
})

const createCall = (fields = {}) => ({ db, fields, requireUser: () => user, log() {} }) as unknown as Call
const placeTip = (changes: Partial<NewOrder> = {}) =>
  placeOrder(createCall(), { kind: 'tip', subject: TIPPED_POST_ID, title: '', price: PRICE, ...changes })

test('an order cannot take more beans than it costs', () => {
  expect(() => placeTip({ beans: PRICE + 1 })).toThrow('健康豆抵扣金额有误')
})

test('a closed order returns its beans', () => {
  const beansBefore = user.beans
  const order = placeTip({ beans: USED_BEANS })
  expect(user.beans).toBe(beansBefore - USED_BEANS)
  closeOrder(createCall(), order)
  expect(user.beans).toBe(beansBefore)
})

describe('an order that is paid with WeChat', () => {
  /** WeChat tells the server that the user has paid. */
  const notifyServer = (prepayId: string) => {
    const notice = paymentEndpoints['/channel/notice'] as unknown as { unsigned(call: Call): void }
    notice.unsigned(createCall({ order: prepayId }))
  }
  const askForResult = (orderNO: string, payType: number) =>
    callApi('orderPayQuery', { orderNO, payType, queryType: QUERY_TYPE.TIP, businessId: 0 })

  test('is paid once, although WeChat sends its notice twice', async () => {
    const onPaid = vi.fn()
    onOrderPaid('tip', ({ order }) => onPaid(order.subject))
    const beansBefore = user.beans
    const { orderNo } = placeTip({ beans: USED_BEANS })
    const { prepayId } = (await callApi('callWeixin', { orderCode: orderNo, payType: PAY_METHOD.WECHAT })) as {
      prepayId: string
    }
    expect(await askForResult(orderNo, PAY_METHOD.WECHAT)).toBe('NOTPAY')

    vi.useFakeTimers()
    notifyServer(prepayId)
    notifyServer(prepayId)
    expect(await askForResult(orderNo, PAY_METHOD.WECHAT), 'the money arrives a moment later').toBe('NOTPAY')
    vi.runAllTimers()
    vi.useRealTimers()
    expect(await askForResult(orderNo, PAY_METHOD.WECHAT)).toBe('SUCCESS')
    expect(await askForResult(orderNo, PAY_METHOD.ALIPAY), 'only the method that was used finds it').toBe('NOTPAY')
    expect(onPaid).toHaveBeenCalledExactlyOnceWith(TIPPED_POST_ID)
    expect(user.beans).toBe(beansBefore - USED_BEANS)
    await expect(callApi('callWeixin', { orderCode: orderNo })).rejects.toThrow('订单已支付')
  })
})

describe('an order that is paid with a bank card', () => {
  const OWN_CARD = 'own'
  const OTHER_CARD = 'of another user'
  beforeEach(() => {
    getBankCards(db).push(
      { id: 1, userId: user.userId, agreeId: OWN_CARD, bankName: '', number: '' },
      { id: 2, userId: getSeedUser(db, 'customer').userId, agreeId: OTHER_CARD, bankName: '', number: '' },
    )
  })

  test("needs the user's own card", async () => {
    const fields = { orderCode: placeTip().orderNo, payType: PAY_METHOD.CARD, agreeId: OTHER_CARD }
    await expect(callApi('callWeixin', fields)).rejects.toThrow('银行卡未绑定')
  })

  test('needs the SMS code of the bank', async () => {
    const order = placeTip()
    const fields = { orderCode: order.orderNo, payType: PAY_METHOD.CARD, agreeId: OWN_CARD }
    const { thpinfo } = (await callApi('callWeixin', fields)) as { thpinfo: string }
    await expect(callApi('payConfirm', { ...fields, thpinfo, smsCode: '0' })).rejects.toThrow('短信验证码错误')
    expect(order.state).toBe('unpaid')

    await callApi('payConfirm', { ...fields, thpinfo, smsCode: getBankSmsCodes(db).get(thpinfo)!.code })
    expect(order.state).toBe('paid')
  })
})
