import { beforeEach, describe, expect, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { PAY_METHOD } from '@/services/purchase'
import { findUnreadNotice } from '@/services/purchase/paymentNotices'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { endSession, startSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import {
  getLastPaymentState,
  getNoticeOutcome,
  HOME_PAGE,
  NO_NETWORK,
  openSellingPageBeforeEach,
  purchase,
  REJECTION,
  reopenSellingPage,
  seller,
  server,
  setPaymentStatus,
} from './sellingPage'
import { letAppReact, phone, returnToApp } from './simulatedPhone'

/** The user returns to the app before anybody has told the app how the payment has ended. */

openSellingPageBeforeEach()

const PRICE = '9.90'
const payWithWechat = () => purchase.pay({ method: PAY_METHOD.WECHAT, amount: PRICE })
const payWithCashier = () => purchase.pay({ method: PAY_METHOD.CASHIER, amount: PRICE })
/** The page that shows what was bought finds this flag. */
const wasMarkedAsPaid = () => storage.get('pay') === 1

describe('a user who returns without a result', () => {
  test('is told the result that the server knows', async () => {
    await payWithWechat()
    setPaymentStatus('SUCCESS')
    await returnToApp()
    expect(getLastPaymentState(), 'WeChat may still report the result').toBe('paying')
    await advanceTime(3000)
    expect(wasMarkedAsPaid()).toBe(true)
    expect(getLastPaymentState()).toBe('confirmed')
  })

  test('sees that the result is unknown, even if WeChat then reports an error', async () => {
    await payWithWechat()
    await returnToApp()
    phone.reportOutcome(Promise.reject(new Error('-1')))
    await letAppReact()
    expect(feedback.toast).toBeUndefined()
    expect(getNoticeOutcome()).toBe('unknown')
    expect(getLastPaymentState()).toBe('unknown')

    setPaymentStatus('SUCCESS')
    await advanceTime(1000)
    expect(getLastPaymentState()).toBe('confirmed')
    expect(seller.createOrder).toHaveBeenCalledOnce()
  })

  test('is told the result after the next login, if the login has ended meanwhile', async () => {
    const login = { token: 't', userinfo: { userId: 3 } }
    startSession(login)
    await payWithWechat()
    endSession('expired')
    await relaunch(HOME_PAGE)
    phone.reportOutcome('paid')
    await letAppReact()
    expect(getNoticeOutcome()).toBeUndefined()

    setPaymentStatus('SUCCESS')
    startSession(login)
    await letAppReact()
    const outcome = getNoticeOutcome()
    endSession('logout')
    expect(outcome).toBe('paid')
  })

  test('can buy again once the server can be asked, and does not pay twice', async () => {
    await payWithCashier()
    setPaymentStatus(NO_NETWORK)
    await returnToApp()
    expect(getNoticeOutcome()).toBe('unknown')
    expect(purchase.isLocked).toBe(false)

    await payWithCashier()
    expect(feedback.toast?.text).toBe('网络异常，请稍后再试!')
    expect(seller.createOrder).toHaveBeenCalledOnce()

    setPaymentStatus('SUCCESS')
    await payWithCashier()
    expect(seller.createOrder).toHaveBeenCalledOnce()
    expect(wasMarkedAsPaid()).toBe(true)
    expect(getNoticeOutcome()).toBeUndefined()
  })

  test('can buy again after the usual delay, if the server rejects questions about the order', async () => {
    await payWithCashier()
    setPaymentStatus(REJECTION)
    await returnToApp()
    const secondPurchase = payWithCashier()
    await advanceTime(MAX_SERVER_DELAY_MS - 2000)
    expect(seller.createOrder).toHaveBeenCalledTimes(1)
    await advanceTime(3000)
    await secondPurchase
    expect(seller.createOrder).toHaveBeenCalledTimes(2)
  })
})

describe('a user who tips again after a tip with an unknown result', () => {
  const tip = () => purchase.pay({ method: PAY_METHOD.CASHIER, amount: '1.00' })
  const wasTipMarkedAsPaid = () => storage.get('trendPaySuccess') === 1

  beforeEach(async () => {
    await reopenSellingPage({ purpose: 'postTip' })
    await tip()
    await returnToApp()
    seller.createOrder.mockResolvedValue({ orderNo: 'N2', orderId: 2 })
    void tip()
    await advanceTime(2000)
  })

  test('does not pay twice if the first tip is confirmed meanwhile', async () => {
    setPaymentStatus('SUCCESS')
    await advanceTime(MAX_SERVER_DELAY_MS)
    expect(seller.createOrder).toHaveBeenCalledOnce()
    expect(wasTipMarkedAsPaid()).toBe(true)
  })

  test('is told the result of the second tip as soon as the server knows it', async () => {
    await advanceTime(MAX_SERVER_DELAY_MS)
    await returnToApp('success')
    await advanceTime(1500)
    expect(seller.createOrder).toHaveBeenCalledTimes(2)
    expect(feedback.loadingOverlays[0]?.text).toBe('支付结果确认中')
    expect(getNoticeOutcome()).toBeUndefined()

    setPaymentStatus('SUCCESS')
    await advanceTime(2000)
    expect(wasTipMarkedAsPaid()).toBe(true)
    expect(getLastPaymentState()).toBe('confirmed')
    expect(feedback.loadingOverlays).toEqual([])
  })
})

describe('the results of the cashier and of the card page, which name no order,', () => {
  test('count for the cashier that was opened last', async () => {
    await payWithCashier()
    await returnToApp('success')
    expect(wasMarkedAsPaid()).toBe(true)
    expect(phone.launchArguments).toBe('')
    expect(server.requests).toEqual([])
  })

  test('do not count if they are from an earlier payment', async () => {
    storage.set('fastPayStatus', 'success')
    phone.launchArguments = 'success'
    await purchase.pay({ method: PAY_METHOD.CARD, amount: PRICE })
    await back()
    await letAppReact()
    expect(wasMarkedAsPaid()).toBe(false)
    expect(getLastPaymentState()).toBe('unpaid')
    expect(purchase.isLocked).toBe(false)
  })

  test('are checked with the server while an earlier cashier may still be open', async () => {
    await payWithCashier()
    await returnToApp()
    await advanceTime(MAX_SERVER_DELAY_MS)
    seller.createOrder.mockResolvedValue({ orderNo: 'N2', orderId: 2 })
    await purchase.pay({ method: PAY_METHOD.CASHIER, amount: '5.00' })
    await returnToApp('success')
    await advanceTime(MAX_SERVER_DELAY_MS)
    expect(wasMarkedAsPaid()).toBe(false)
    expect(findUnreadNotice()?.orderNo).toBe('N2')
    expect(getNoticeOutcome()).toBe('unknown')
  })
})
