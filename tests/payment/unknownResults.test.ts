/** The user returns to the app before the app knows how the payment has ended. */

import { beforeEach, describe, expect, onTestFinished, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD } from '@/services/purchase'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { endSession, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { NETWORK_FAILURE, REJECTION, server } from './fakeServer'
import {
  getLastPaymentState,
  getNoticeOutcome,
  getPurchase,
  HOME_PAGE,
  openSellingPageBeforeEach,
  purchaseOptions,
  reopenSellingPage,
} from './sellingPage'
import { phone, returnToApp } from './simulatedPhone'
import { letAppReact, waitForMaxServerDelay, waitForNextStatusCheck, waitForReportTimeout } from './waits'

// The hook is registered for the whole file, so it runs before the `beforeEach` of the tips
// further down, which then replaces the page with one for tips.
openSellingPageBeforeEach()

const PRICE = '9.90'
/**
 * It differs from the first order in both fields, so a test can tell which of two orders a notice
 * belongs to.
 */
const SECOND_ORDER = { orderNo: 'N2', orderId: 2 }
/**
 * `getPurchase()` is called anew for each payment, because a test can replace the page, and with
 * it the purchase, after this function is defined.
 */
const payWithWechat = () => getPurchase().pay({ method: PAY_METHOD.WECHAT, amount: PRICE })

/** Pays with the cashier, a mini program in WeChat. It reopens this app with its result as launch arguments. */
const payWithCashier = () => getPurchase().pay({ method: PAY_METHOD.CASHIER, amount: PRICE })

/** Whether the app has set the flag that tells the next page of a successful payment. */
const wasMarkedAsPaid = () => storage.get('pay') === 1

describe('a return without a result', () => {
  test('a user who returns without a result learns it from the server', async () => {
    await payWithWechat()
    server.responses.orderPayQuery = 'SUCCESS'
    await returnToApp()
    expect(getLastPaymentState()).toBe('paying') // WeChat may still report the result.
    // Once the 3 s for a report are over, the app asks the server. The state then becomes
    // 'confirmed', which stands for an answer from the server, while a report from the phone leads
    // to 'paid'.
    await waitForReportTimeout()
    expect(wasMarkedAsPaid()).toBe(true)
    expect(getLastPaymentState()).toBe('confirmed')
  })

  test('the user sees that the result is unknown, even if WeChat then reports an error', async () => {
    await payWithWechat()
    await returnToApp()
    // The same error without a return beforehand means 'unpaid'. After the return it proves
    // nothing about the money, so the app shows no failure toast and keeps the result open.
    phone.reportError()
    await letAppReact()
    expect(feedback.toast).toBeUndefined()
    expect(getNoticeOutcome()).toBe('unknown')
    expect(getLastPaymentState()).toBe('unknown')

    server.responses.orderPayQuery = 'SUCCESS'
    await waitForNextStatusCheck()
    expect(getLastPaymentState()).toBe('confirmed')
    // The confirmation came from repeated questions about the first order, not from a second one.
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
  })

  test('there is no notice if WeChat, which has opened in place of the cashier, may still report the result', async () => {
    await reopenSellingPage({ purpose: 'lodging' }) // The cashier doesn't accept these orders.
    await payWithCashier()
    // The phone got an ordinary WeChat payment although the cashier was chosen. That's why the
    // state stays 'paying' after the return, whereas a return from the cashier without a result
    // leads to the notice 'unknown' at once.
    expect(phone.calls).toEqual(['payWithWechat'])
    await returnToApp()
    expect(getNoticeOutcome()).toBeUndefined()
    expect(getLastPaymentState()).toBe('paying')
  })

  test('the user can pay for the same order with Alipay, whatever WeChat then reports about the first attempt', async () => {
    await payWithWechat()
    // This keeps the callback of the first attempt, so that the test can still report for it once
    // the Alipay payment has begun.
    const { reportOutcome: reportFirstOutcome } = phone
    await returnToApp()
    await waitForReportTimeout()
    // After this delay the app no longer waits for the WeChat payment. Without it, the Alipay
    // payment would be held back and the fake clock would never release it.
    await waitForMaxServerDelay()
    await getPurchase().pay({ method: PAY_METHOD.ALIPAY, amount: PRICE })
    reportFirstOutcome('unknown')
    await letAppReact()
    // This is the state of the Alipay payment. If the late report were applied to the last
    // payment, the state would be 'unknown' here.
    expect(getLastPaymentState()).toBe('paying')
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('the user learns the result after the next login if the session has expired meanwhile', async () => {
    // Registered before the session starts, so the user is also logged out if an assertion below
    // fails.
    onTestFinished(() => endSession('logout')) // The other tests run without a user.
    const login = { token: 't', userinfo: { userId: 3 } }
    startSession(login)
    await payWithWechat()
    // The session ends while the payment is open, and the relaunch removes the selling page. The
    // report therefore arrives with neither a user nor the page that started the payment.
    endSession('expired')
    await relaunch(HOME_PAGE)
    phone.reportOutcome('paid')
    await letAppReact()
    expect(getNoticeOutcome()).toBeUndefined()

    server.responses.orderPayQuery = 'SUCCESS'
    // The same `userId` logs in again, and the server already knows the result, so the check after
    // the login can find it.
    startSession(login)
    await letAppReact()
    expect(getNoticeOutcome()).toBe('paid')
  })

  test('the user cannot order again while the server cannot be asked, and does not pay twice', async () => {
    await payWithCashier()
    server.responses.orderPayQuery = NETWORK_FAILURE
    await returnToApp()
    expect(getNoticeOutcome()).toBe('unknown')
    // The button isn't locked, so what prevents a second order below is the open payment, which
    // the app looks up before it creates an order.
    expect(getPurchase().isLocked).toBe(false)

    await payWithCashier()
    expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()

    server.responses.orderPayQuery = 'SUCCESS'
    // The third tap asks about the first order again, and this time gets an answer. It ends as a
    // successful purchase with the first order, and the notice 'unknown' disappears.
    await payWithCashier()
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
    expect(wasMarkedAsPaid()).toBe(true)
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('the user can order again after the usual delay if the server rejects questions about the first order', async () => {
    await payWithCashier()
    // A rejection is treated differently from a network failure: the next tap isn't refused with a
    // toast, but waits until the delay is over and then creates an order.
    server.responses.orderPayQuery = REJECTION
    await returnToApp()
    // Not awaited, because this promise settles only after the clock has been advanced below.
    const secondPurchase = payWithCashier()
    // Some of the delay has already passed, so the test looks shortly before and after its end.
    const MARGIN_MS = 2000
    await advanceTime(MAX_SERVER_DELAY_MS - MARGIN_MS)
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledTimes(1)
    await advanceTime(2 * MARGIN_MS)
    await secondPurchase
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledTimes(2)
  })
})

describe('a second tip after one with an unknown result', () => {
  const tip = () => getPurchase().pay({ method: PAY_METHOD.CASHIER, amount: '1.00' })
  // Tips set a flag of their own instead of 'pay'.
  const wasTipMarkedAsPaid = () => storage.get('trendPaySuccess') === 1

  beforeEach(async () => {
    await reopenSellingPage({ purpose: 'postTip' })
    await tip()
    await returnToApp()
    // The first tip already has its order, so only the second one can receive this.
    purchaseOptions.getOrderToPay.mockResolvedValue(SECOND_ORDER)
    // Not awaited, because the app first waits for the result of the first tip, for at most `MAX_SERVER_DELAY_MS`.
    void tip()
    await waitForNextStatusCheck()
  })

  test('the user does not pay for a second tip if the first one is confirmed meanwhile', async () => {
    // The second tip is still waiting at this point. The confirmation of the first one ends it
    // before it asks for an order.
    server.responses.orderPayQuery = 'SUCCESS'
    await waitForMaxServerDelay()
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledOnce()
    expect(wasTipMarkedAsPaid()).toBe(true)
  })

  test('the user learns the result of the second tip as soon as the server knows it', async () => {
    // The server stays silent about the first tip for the whole delay, so the second tip now gets
    // its order and opens the cashier.
    await waitForMaxServerDelay()
    await returnToApp('success')
    await waitForNextStatusCheck()
    // The reported 'success' could belong to either tip, so the app asks the server and shows an
    // overlay meanwhile, not a notice.
    expect(purchaseOptions.getOrderToPay).toHaveBeenCalledTimes(2)
    expect(feedback.loadingOverlays[0]?.text).toBe('支付结果确认中')
    expect(getNoticeOutcome()).toBeUndefined()

    server.responses.orderPayQuery = 'SUCCESS'
    await waitForNextStatusCheck()
    expect(wasTipMarkedAsPaid()).toBe(true)
    expect(getLastPaymentState()).toBe('confirmed')
    expect(feedback.loadingOverlays).toEqual([])
  })
})

// The cashier and the card page report results without an order number.
describe('results without an order number', () => {
  test('a result without an order number belongs to the payment that was started last', async () => {
    await payWithCashier()
    await returnToApp('success')
    expect(wasMarkedAsPaid()).toBe(true)
    // The result is removed once it has been used, so it can't count for a later payment.
    expect(phone.launchArguments).toBe('')
    // Only one payment can be meant here, so the app believes the report without asking the
    // server.
    expect(server.requests).toEqual([])
  })

  test('a result that is left over from an earlier payment is ignored', async () => {
    // Both places from which a result can be read are filled before the payment starts. Whatever
    // is there at that moment must not count as the result of the new payment.
    storage.set('fastPayStatus', 'success')
    phone.launchArguments = 'success'
    await getPurchase().pay({ method: PAY_METHOD.CARD, amount: PRICE })
    await back()
    await letAppReact()
    expect(wasMarkedAsPaid()).toBe(false)
    expect(getLastPaymentState()).toBe('unpaid')
    expect(getPurchase().isLocked).toBe(false)
  })

  test('a result that could also belong to an earlier payment with the cashier is checked with the server', async () => {
    await payWithCashier()
    await returnToApp()
    // This lets the second payment start without waiting for the first, whose result stays
    // unknown.
    await waitForMaxServerDelay()
    purchaseOptions.getOrderToPay.mockResolvedValue(SECOND_ORDER)
    await getPurchase().pay({ method: PAY_METHOD.CASHIER, amount: '5.00' })
    await returnToApp('success')
    await waitForMaxServerDelay()
    // Had the app believed the 'success', a late report about the first order would have marked
    // the second one as paid.
    expect(wasMarkedAsPaid()).toBe(false)
    expect(findUnreadNotice()?.orderNo).toBe(SECOND_ORDER.orderNo)
    expect(getNoticeOutcome()).toBe('unknown')
  })
})
