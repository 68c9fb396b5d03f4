/** How a page sells something: from the tap on the buy button to the result of the payment. */

import { beforeEach, describe, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { config } from '@/config'
import { back, getCurrentPath, getOpenPages, push } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { launchState } from '@/services/launchState'
import { PAY_METHOD } from '@/services/purchase'
import { advanceTime } from '../support/clock'
import { NETWORK_FAILURE, server } from './fakeServer'
import {
  getLastPaymentState,
  getPurchase,
  hasCalledOtherApps,
  openSellingPageBeforeEach,
  OTHER_PAGE,
  purchaseOptions,
  reopenSellingPage,
  SELLING_PAGE,
} from './sellingPage'
import { phone, setOs } from './simulatedPhone'
import { letAppReact, waitForNextPage, waitForNextStatusCheck } from './waits'

// The hook opens the page with default options. Tests that need other options replace that page
// with `reopenSellingPage`.
openSellingPageBeforeEach()

const PRICE = '9.90'
/**
 * The current purchase is looked up at each call, since many tests reopen the page first.
 */
const payWithWechat = () => getPurchase().pay({ method: PAY_METHOD.WECHAT, amount: PRICE })

/** Whether the app has set the flag that tells the next page of a successful payment. */
const wasMarkedAsPaid = () => storage.get('pay') === 1

describe('before the payment', () => {
  test('two taps create one order', async () => {
    // Both calls start before either can finish, so the first must lock the purchase before it
    // waits for anything. A lock that is set only after the order has arrived would let the second
    // tap through.
    await Promise.all([payWithWechat(), payWithWechat()])
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
    expect(phone.calls).toEqual(['payWithWechat'])
  })

  test('the page asks once per purchase whether the user owns the product', async () => {
    const refreshOwnership = vi.fn(async () => false)
    await reopenSellingPage({ refreshOwnership })
    // `start` asks about the ownership and opens the pay sheet. `pay` then belongs to the same
    // purchase and must not ask again.
    await getPurchase().start({ priceInfo: { price: PRICE } })
    await payWithWechat()
    expect(refreshOwnership).toHaveBeenCalledOnce()
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()

    // The cancellation ends the purchase, so the next `start` counts as a new one and asks a
    // second time.
    phone.reportOutcome('unpaid')
    await letAppReact()
    await getPurchase().start({ priceInfo: { price: PRICE } })
    expect(refreshOwnership).toHaveBeenCalledTimes(2)
  })

  test('what the user has bought on another phone is not sold again', async () => {
    await reopenSellingPage({ refreshOwnership: async () => true })
    // The refusal comes from `start`, before there is a pay sheet in which the user could choose a
    // method.
    await getPurchase().start({ priceInfo: { price: PRICE } })
    expect(feedback.toast?.text).toBe('您已购买，无需再次支付')
    expect(getPurchase().sheetOffer).toBeUndefined()
    expect(purchaseOptions.getOrderToPay).not.toHaveBeenCalled()
  })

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
    // This is true unless a case sets it to false, so the first case fails only for want of a
    // method.
    phone.hasPaymentApps = hasPaymentApps
    await getPurchase().pay(choice)
    expect(feedback.toast?.text).toBe(message)
    expect(purchaseOptions.getOrderToPay).not.toHaveBeenCalled()
    // Each refusal must release the lock, or the user couldn't try again after installing the app.
    expect(getPurchase().isLocked).toBe(false)
  })

  test.each([null, {}])('the pay sheet stays closed if the server sends %j in place of a price', async (priceInfo) => {
    // `start` also accepts a function that loads the offer. The cast lets the test pass values
    // that the type of `priceInfo` rules out: null, which has no properties to read, and an object
    // whose `price` is undefined.
    await getPurchase().start(async () => ({ priceInfo: priceInfo as never }))
    expect(getPurchase().sheetOffer).toBeUndefined()
    expect(feedback.toast?.text).toBe('价格没有加载出来，请稍后再试')
  })

  test('an order that has expired while the pay sheet was open is not paid', async () => {
    // The order is still valid when the sheet opens, so it is `pay` that has to compare
    // `expiresAt` with the clock.
    await getPurchase().start({ priceInfo: { price: PRICE }, expiresAt: Date.now() + 1000 })
    await advanceTime(1000)
    await payWithWechat()
    expect(feedback.toast?.text).toBe('订单已关闭')
    expect(purchaseOptions.getOrderToPay).not.toHaveBeenCalled()
    expect(hasCalledOtherApps()).toBe(false)
  })

  // The amount '0.00' matters because such an order needs no other app. Without a check of the id,
  // it would go straight to the success message and set the flag.
  test.each([PRICE, '0.00'])('an order for %s yuan is not paid for if the server has sent no id', async (amount) => {
    purchaseOptions.getOrderToPay.mockResolvedValue({ orderNo: 'N1' })
    await getPurchase().pay({ method: PAY_METHOD.WECHAT, amount })
    expect(feedback.toast?.text).toBe('订单没有生成，请稍后再试')
    expect(server.requests).toEqual([])
    expect(wasMarkedAsPaid()).toBe(false)
    expect(getPurchase().isLocked).toBe(false)
  })

  test('`onSheetCanceled` runs when the user closes the pay sheet, but not when they pay', async () => {
    const onSheetCanceled = vi.fn()
    await reopenSellingPage({ onSheetCanceled })
    await getPurchase().start({ priceInfo: { price: PRICE } })
    await payWithWechat()
    // This ends the first purchase, so that the sheet can be opened a second time below.
    phone.reportOutcome('unpaid')
    await letAppReact()
    expect(onSheetCanceled).not.toHaveBeenCalled()

    await getPurchase().start({ priceInfo: { price: PRICE } })
    getPurchase().closeSheet()
    // One call in total: the payment added none, and closing the sheet added one.
    expect(onSheetCanceled).toHaveBeenCalledOnce()
  })
})

describe('after a payment', () => {
  test('the page reloads after the user has had time to read that they have paid', async () => {
    await payWithWechat()
    // The page is kept so that its key can be compared later. The new page has the same path, so
    // the path alone wouldn't show a reload.
    const payingPage = getOpenPages().at(-1)!
    phone.reportOutcome('paid')
    await letAppReact()
    expect(feedback.toast?.text).toBe('购买成功')
    expect(wasMarkedAsPaid()).toBe(true)
    // The purchase stays locked after a success until the page is replaced. Otherwise the user
    // could buy the product again while the message is visible.
    expect(getPurchase().isLocked).toBe(true)
    expect(getLastPaymentState()).toBe('paid')
    expect(getOpenPages().at(-1)!.key).toBe(payingPage.key)

    // Only 20 ms of the 1.5 s have passed so far, so the old page was still open above. After 1620
    // ms in total it has been replaced.
    await waitForNextPage()
    expect(getOpenPages(), 'the home page, and a new page in place of the old one').toHaveLength(2)
    expect(getOpenPages().at(-1)!.key).not.toBe(payingPage.key)
  })

  test('if the user has opened another page, the selling page reloads only when they return to it', async () => {
    await payWithWechat()
    phone.reportOutcome('paid')
    await letAppReact()
    const payingPage = getOpenPages().at(-1)!
    // The other page opens within the 1.5 s before the reload. The wait that follows goes beyond
    // that time, to show that the app doesn't navigate away from the page the user is reading.
    await push(OTHER_PAGE)
    await waitForNextPage()
    expect(getCurrentPath()).toBe(OTHER_PAGE)

    await back()
    await letAppReact()
    expect(getCurrentPath(), 'a new copy of the page').toBe(SELLING_PAGE)
    // The path is the same as before, so the closed view is the proof that the user sees a new
    // copy, not the page on which they paid.
    expect(payingPage.view.isClosed).toBe(true)
  })
})

describe('no money is taken', () => {
  test('a user who cancels the payment can try again', async () => {
    await getPurchase().pay({ method: PAY_METHOD.ALIPAY, amount: PRICE })
    phone.reportOutcome('unpaid')
    await letAppReact()
    expect(feedback.toast?.text).toBe('支付未完成')
    expect(wasMarkedAsPaid()).toBe(false)
    expect(getPurchase().isLocked).toBe(false)
    expect(getLastPaymentState()).toBe('unpaid')
  })

  test('a user who leaves the page while the order is created is not asked for money', async () => {
    // Not awaited, so that the user goes back while the order is still being created.
    const payment = payWithWechat()
    await back()
    // Only when `pay` has finished is it certain that no step after the order has opened another
    // app.
    await payment
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
    expect(hasCalledOtherApps()).toBe(false)
    // There is no state at all, not 'unpaid', because no payment was started for this order.
    expect(getLastPaymentState()).toBeUndefined()
  })

  test('nothing is paid if the network fails after the order was created', async () => {
    // This request comes after the order and before WeChat opens, so its failure means that no
    // money can have moved.
    server.responses.callWeixin = NETWORK_FAILURE
    await payWithWechat()
    expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
    // The failure must also close the loading overlay, or it would stay on top of the page.
    expect(feedback.loadingOverlays).toEqual([])
    expect(hasCalledOtherApps()).toBe(false)
    expect(getPurchase().isLocked).toBe(false)
    expect(getLastPaymentState()).toBeUndefined()
  })

  test('a payment fails immediately if WeChat cannot be opened', async () => {
    await payWithWechat()
    // The user hasn't returned from anywhere before this error, so it settles the payment. After a
    // return, the same error leaves the result unknown.
    phone.reportError()
    await letAppReact()
    expect(feedback.toast?.text).toBe('微信支付失败，请重新支付')
    expect(getLastPaymentState()).toBe('unpaid')

    // Nobody can have paid, so the app doesn't ask the server.
    server.responses.orderPayQuery = 'SUCCESS'
    // The wait is longer than the 1.5 s between two questions. If the app did ask, the answer
    // 'SUCCESS' would turn the state into 'confirmed'.
    await waitForNextStatusCheck()
    expect(getLastPaymentState()).toBe('unpaid')
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
  })
})

describe('an order that costs no money', () => {
  test('an order that costs nothing is paid without another app', async () => {
    // The amount of the order decides, not that of the tap: the user chose to pay 9.90 with
    // WeChat, but the server created an order for 0.00.
    purchaseOptions.getOrderToPay.mockResolvedValue({ orderNo: 'N1', orderId: 1, amount: '0.00' })
    await payWithWechat()
    expect(feedback.toast?.text).toBe('购买成功')
    expect(wasMarkedAsPaid()).toBe(true)
    expect(server.requests).toEqual([])
    expect(hasCalledOtherApps()).toBe(false)
  })

  test('beans that cover the price are not spent twice after a lost response', async () => {
    const refreshOwnership = vi
      .fn<() => Promise<boolean | undefined>>()
      .mockResolvedValueOnce(false) // Before the first order.
      .mockResolvedValueOnce(undefined) // After its response was lost: the page can't load the record.
      .mockResolvedValueOnce(true) // At the second tap.
    await reopenSellingPage({ refreshOwnership })
    // A lost response leaves open whether the server has created the order and taken the beans, so
    // repeating the request blindly could spend them twice.
    purchaseOptions.getOrderToPay.mockRejectedValue(new RequestError('offline', 'responseLost'))
    // No method is needed here because no money is due. With an amount of 9.90, the same choice
    // would be refused.
    const payWithBeans = () => getPurchase().pay({ amount: '0.00', beans: PRICE })
    await payWithBeans()
    // The ownership is still undefined after the failure, so the app can only show the error.
    expect(feedback.toast?.text).toBe('offline')

    // Before it creates an order, the second tap asks for the ownership and gets true. It
    // therefore ends with the success message, and the count stays at one order.
    await payWithBeans()
    expect(feedback.toast?.text).toBe('购买成功')
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
  })

  test('no payment with beans stays open if the server refuses the order', async () => {
    await reopenSellingPage({ refreshOwnership: async () => false })
    // In place of an order, `getOrderToPay` can return this value. There is then nothing to pay.
    purchaseOptions.getOrderToPay.mockResolvedValue('userInformed')
    await getPurchase().pay({ amount: '0.00', beans: PRICE })
    // A payment with beans has a state even though no order came back, so the refusal has to close
    // it. If it stayed open, the app would go on treating it as a payment with an unknown result.
    expect(getLastPaymentState()).toBe('unpaid')
  })

  test('after a tip that was paid with beans, the user stays on the page and can tip again', async () => {
    await reopenSellingPage({ purpose: 'postTip' })
    await getPurchase().pay({ amount: '0.00', beans: '5' })
    expect(storage.get('trendPaySuccess'), 'tells the page of the post to show the tip').toBe(1)
    // Unlike a purchase that reloads the page, a tip releases the lock after its success, because
    // the page stays open.
    expect(getPurchase().isLocked).toBe(false)
    expect(getCurrentPath()).toBe(SELLING_PAGE)
  })
})

describe('on iOS', () => {
  const payWithCoins = vi.fn(async () => {})
  // The outer hook has already opened a page before the system is switched to iOS. Each test here
  // therefore reopens the page, which also passes `payWithCoins` to it.
  beforeEach(() => {
    setOs('ios')
    // The mock is shared by these tests. `mockClear` resets its count but keeps its
    // implementation, so `toHaveBeenCalledOnce` refers to the current test alone.
    payWithCoins.mockClear()
  })
  // Payments with coins bypass the usual path entirely: the page's `getOrderToPay` isn't called,
  // and no other app opens.
  function expectOnlyCoinsRequested() {
    expect(payWithCoins).toHaveBeenCalledOnce()
    expect(purchaseOptions.getOrderToPay).not.toHaveBeenCalled()
    expect(hasCalledOtherApps()).toBe(false)
  }
  /** The user has beans (`countIntegral`) that are worth two yuan. */
  const offer = { priceInfo: { price: '6.00', countIntegral: 2 } }

  test('a tip is paid with coins immediately, without the pay sheet and without beans', async () => {
    await reopenSellingPage({ purpose: 'postTip', payWithCoins })
    await getPurchase().start(offer)
    expect(getPurchase().sheetOffer).toBeUndefined()
    // The offer includes beans worth two yuan, but a tip has no sheet in which the user could
    // agree to use them, so '0' is passed.
    expect(payWithCoins).toHaveBeenCalledWith(expect.objectContaining({ beans: '0' }))
    expectOnlyCoinsRequested()
  })

  test('a team column is paid with coins and beans on iOS, in the pay sheet', async () => {
    await reopenSellingPage({ purpose: 'team', payWithCoins })
    await getPurchase().start(offer)
    expect(getPurchase().sheetOffer).toBeDefined()
    // The sheet always passes a method. It doesn't matter for coins.
    await getPurchase().pay({ method: PAY_METHOD.WECHAT, amount: '4.00', beans: '2' })
    // The price of 6.00 less beans worth 2 leaves the 4.00 that the sheet passed as the amount.
    // The beans must reach `payWithCoins` unchanged.
    expect(payWithCoins).toHaveBeenCalledWith(expect.objectContaining({ beans: '2' }))
    expectOnlyCoinsRequested()
  })

  test('nothing is sold on iOS until the server has said which version is in the store', async () => {
    // Clearing the version makes the app ask the server for it, and that request fails.
    launchState.onlineVersion = undefined
    server.responses.getUpgradeInfo = NETWORK_FAILURE
    await reopenSellingPage({ payWithCoins })
    await getPurchase().start(offer)
    expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
    expect(getPurchase().sheetOffer).toBeUndefined()
    expect(feedback.dialogs).toEqual([])

    // The network is back.
    server.responses.getUpgradeInfo = { iosUpgradeInfo: JSON.stringify({ version: config.unifiedVersion }) }
    // Not awaited, because `start` doesn't finish until the dialog below is closed.
    const started = getPurchase().start(offer)
    await letAppReact()
    // The price '6.00' appears as 6 coins, without decimals.
    expect(feedback.dialogs[0].text).toContain('6 Lumiq币')
    // The coins are requested only after this confirmation.
    feedback.dialogs[0].close({ confirmed: true, value: '' })
    await started
    expectOnlyCoinsRequested()
  })
})
