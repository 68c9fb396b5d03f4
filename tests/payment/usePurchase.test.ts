import { expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { config } from '@/config'
import { back, getCurrentRoute, getOpenPages, push } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { launchState } from '@/services/launchState'
import { PAY_METHOD } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import {
  getLastPaymentState,
  hasCalledOtherApps,
  NO_NETWORK,
  openSellingPageBeforeEach,
  OTHER_PAGE,
  purchase,
  reopenSellingPage,
  seller,
  SELLING_PAGE,
  server,
} from './sellingPage'
import { letAppReact, phone, setSystem } from './simulatedPhone'

openSellingPageBeforeEach()

const PRICE = '9.90'
const payWithWechat = () => purchase.pay({ method: PAY_METHOD.WECHAT, amount: PRICE })
/** The page that shows what was bought finds this flag. */
const wasMarkedAsPaid = () => storage.get('pay') === 1

// From the order to the paid page

test('two taps make one order', async () => {
  await Promise.all([payWithWechat(), payWithWechat()])
  expect(seller.createOrder).toHaveBeenCalledOnce()
  expect(phone.calls).toEqual(['payWithWechat'])
})

test('the page changes once the user had time to read that they have paid', async () => {
  await payWithWechat()
  const payingPage = getOpenPages().at(-1)!
  phone.reportOutcome('paid')
  await letAppReact()
  expect(feedback.toast?.text).toBe('购买成功')
  expect(wasMarkedAsPaid()).toBe(true)
  expect(purchase.isLocked).toBe(true)
  expect(getLastPaymentState()).toBe('paid')
  expect(getOpenPages().at(-1)!.key).toBe(payingPage.key)

  await advanceTime(1500)
  expect(getOpenPages(), 'the home page, and a new page in place of the old one').toHaveLength(2)
  expect(getOpenPages().at(-1)!.key).not.toBe(payingPage.key)
})

test('the page that has paid changes only when the user returns to it from another page', async () => {
  await payWithWechat()
  phone.reportOutcome('paid')
  await letAppReact()
  const payingPage = getOpenPages().at(-1)!
  await push(OTHER_PAGE)
  await advanceTime(3000)
  expect(getCurrentRoute()).toBe(OTHER_PAGE)

  await back()
  await letAppReact()
  expect(getCurrentRoute()).toBe(SELLING_PAGE)
  expect(payingPage.view.isClosed).toBe(true)
})

test('a user who cancels the payment can try again', async () => {
  await purchase.pay({ method: PAY_METHOD.ALIPAY, amount: PRICE })
  phone.reportOutcome('unpaid')
  await letAppReact()
  expect(feedback.toast?.text).toBe('支付未完成')
  expect(wasMarkedAsPaid()).toBe(false)
  expect(purchase.isLocked).toBe(false)
  expect(getLastPaymentState()).toBe('unpaid')
})

test('a user who leaves the page while the order is created is not asked for money', async () => {
  const payment = payWithWechat()
  await back()
  await payment
  expect(seller.createOrder).toHaveBeenCalledOnce()
  expect(hasCalledOtherApps()).toBe(false)
  expect(getLastPaymentState()).toBeUndefined()
})

test('nothing is paid if the network fails after the order was created', async () => {
  server.responses['/callWeixin'] = NO_NETWORK
  await payWithWechat()
  expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
  expect(feedback.loadingOverlays).toEqual([])
  expect(hasCalledOtherApps()).toBe(false)
  expect(purchase.isLocked).toBe(false)
  expect(getLastPaymentState()).toBeUndefined()
})

test('a payment fails at once if WeChat cannot be opened', async () => {
  await payWithWechat()
  phone.reportOutcome(Promise.reject(new Error('-1')))
  await letAppReact()
  expect(feedback.toast?.text).toBe('微信支付失败，请重新支付')
  expect(getLastPaymentState()).toBe('unpaid')

  server.responses['/orderPayQuery'] = 'SUCCESS'
  await advanceTime(1000)
  expect(getLastPaymentState()).toBe('unpaid')
  expect(seller.createOrder).toHaveBeenCalledOnce()
})

// What prevents an order

test.each([
  {
    problem: 'there is no payment method for something that costs money',
    choice: { amount: PRICE },
    message: '当前未配置支付方式',
  },
  {
    problem: 'WeChat is not installed',
    choice: { amount: PRICE, method: PAY_METHOD.WECHAT },
    hasPaymentApps: false,
    message: '请先安装微信',
  },
  {
    problem: 'Alipay is not installed',
    choice: { amount: PRICE, method: PAY_METHOD.ALIPAY },
    hasPaymentApps: false,
    message: '请安装支付宝',
  },
])('no order is created if $problem', async ({ choice, hasPaymentApps = true, message }) => {
  phone.hasPaymentApps = hasPaymentApps
  await purchase.pay(choice)
  expect(feedback.toast?.text).toBe(message)
  expect(seller.createOrder).not.toHaveBeenCalled()
  expect(purchase.isLocked).toBe(false)
})

test.each([null, {}])('the pay sheet stays closed if the server sends %j in place of a price', async (priceInfo) => {
  await purchase.start(async () => ({ priceInfo: priceInfo as never }))
  expect(purchase.sheetOffer).toBeUndefined()
  expect(feedback.toast?.text).toBe('价格没有加载出来，请稍后再试')
})

test('an order that has expired while the pay sheet was open is not paid', async () => {
  await purchase.start({ priceInfo: { price: PRICE }, expiresAt: Date.now() + 1000 })
  await advanceTime(1000)
  await payWithWechat()
  expect(feedback.toast?.text).toBe('订单已关闭')
  expect(seller.createOrder).not.toHaveBeenCalled()
  expect(hasCalledOtherApps()).toBe(false)
})

test('what the user has bought on another phone is not sold again', async () => {
  const refreshOwnership = vi.fn(async () => false)
  await reopenSellingPage({ refreshOwnership })
  await purchase.start({ priceInfo: { price: PRICE } })
  await payWithWechat()
  expect(refreshOwnership, 'once per purchase').toHaveBeenCalledOnce()
  expect(seller.createOrder).toHaveBeenCalledOnce()
  phone.reportOutcome('unpaid')
  await letAppReact()

  refreshOwnership.mockResolvedValue(true)
  await purchase.start({ priceInfo: { price: PRICE } })
  expect(feedback.toast?.text).toBe('您已购买，无需再次支付')
  expect(purchase.sheetOffer).toBeUndefined()
  expect(seller.createOrder).toHaveBeenCalledOnce()
})

test.each([PRICE, '0.00'])('an order without an id is not paid for, whether it costs %s', async (amount) => {
  seller.createOrder.mockResolvedValue({ orderNo: 'N1' })
  await purchase.pay({ method: PAY_METHOD.WECHAT, amount })
  expect(feedback.toast?.text).toBe('订单没有生成，请稍后再试')
  expect(server.requests).toEqual([])
  expect(wasMarkedAsPaid()).toBe(false)
  expect(purchase.isLocked).toBe(false)
})

// Orders without money

test('an order that costs nothing is paid without another app', async () => {
  seller.createOrder.mockResolvedValue({ orderNo: 'N1', orderId: 1, amount: '0.00' })
  await payWithWechat()
  expect(feedback.toast?.text).toBe('购买成功')
  expect(wasMarkedAsPaid()).toBe(true)
  expect(server.requests).toEqual([])
  expect(hasCalledOtherApps()).toBe(false)
})

test('beans that cover the price are not spent twice after a lost response', async () => {
  const isOwnedNow: Array<boolean | undefined> = [false, undefined, true]
  await reopenSellingPage({ refreshOwnership: async () => isOwnedNow.shift() })
  seller.createOrder.mockRejectedValue(new RequestError('offline', 'responseLost'))
  const payWithBeans = () => purchase.pay({ amount: '0.00', beans: PRICE })
  await payWithBeans()
  expect(feedback.toast?.text).toBe('offline')

  await payWithBeans()
  expect(feedback.toast?.text).toBe('购买成功')
  expect(seller.createOrder).toHaveBeenCalledOnce()
})

test('after a tip that beans have paid, the user stays on the page and can tip again', async () => {
  await reopenSellingPage({ purpose: 'postTip' })
  await purchase.pay({ amount: '0.00', beans: '5' })
  expect(storage.get('trendPaySuccess')).toBe(1)
  expect(purchase.isLocked).toBe(false)
  expect(getCurrentRoute()).toBe(SELLING_PAGE)
})

// Coins on iOS

test.each([
  { purpose: 'postTip', hasPaySheet: false, beans: '0' },
  { purpose: 'team', hasPaySheet: true, beans: '2' },
] as const)('on iOS, $purpose is paid with coins', async ({ purpose, hasPaySheet, beans }) => {
  setSystem('ios')
  const payWithCoins = vi.fn(async () => {})
  await reopenSellingPage({ purpose, payWithCoins })
  await purchase.start({ priceInfo: { price: '6.00', countIntegral: 2 } })
  expect(purchase.sheetOffer !== undefined).toBe(hasPaySheet)
  if (hasPaySheet) await purchase.pay({ method: PAY_METHOD.WECHAT, amount: '4.00', beans: '2' })
  expect(payWithCoins).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ beans }))
  expect(seller.createOrder).not.toHaveBeenCalled()
  expect(hasCalledOtherApps()).toBe(false)
})

test('on iOS nothing is sold until the server has said which version is in the store', async () => {
  const VERSION_PATH = '/vlmr/base/4.1.431/getUpgradeInfo'
  const offer = { priceInfo: { price: '6.00' } }
  setSystem('ios')
  launchState.onlineVersion = undefined
  server.responses[VERSION_PATH] = NO_NETWORK
  const payWithCoins = vi.fn(async () => {})
  await reopenSellingPage({ payWithCoins })
  await purchase.start(offer)
  expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
  expect(purchase.sheetOffer).toBeUndefined()
  expect(feedback.dialogs).toEqual([])

  server.responses[VERSION_PATH] = { iosUpgradeInfo: JSON.stringify({ version: config.unifiedVersion }) }
  const purchaseStep = purchase.start(offer)
  await letAppReact()
  expect(feedback.dialogs[0].text).toContain('6 Lumiq币')
  feedback.dialogs[0].close({ confirmed: true, value: '' })
  await purchaseStep
  expect(payWithCoins).toHaveBeenCalledOnce()
  expect(seller.createOrder).not.toHaveBeenCalled()
})
