/**
 * The user wants to pay for an order, or to order the same goods again, while the result of the first payment is late.
 * Unlike courses, goods can be bought repeatedly. `buyer.ts` explains the messages that can be late.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { ORDER_STATE } from '@/apis/records/shop'
import { topPage } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { completeLogin } from '@/services/login'
import { resumePayments } from '@/services/purchase/paymentResults'
import { getPayments } from '@/services/purchase/payments'
import { endSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { startAppAsBuyer, type Buyer } from './buyer'
import {
  getOrdersPage,
  getPaymentNotice,
  isConfirmationOverlayShown,
  openGoodsCheckout,
  openOrderList,
  tapButton,
} from './buyerPages'
import {
  BRUSHES,
  findOrderRow,
  orderAndOpenPayment,
  payWithUnknownResult,
  PLATES,
  retryPaymentInOrderList,
} from './goodsPurchases'
import { countPaymentAppStarts, returnToApp } from './simulatedPhone'
import { letAppReact, waitForMaxServerDelay, waitForNextStatusCheck, waitForReportTimeout } from './waits'

/**
 * In the background, the app checks a payment at growing intervals. In the first minute after the payment, they are
 * shorter than this.
 */
const BACKGROUND_CHECK_MS = 9000

let buyer: Buyer
beforeEach(async () => {
  buyer = await startAppAsBuyer('WECHAT')
})

test.each([
  { visit: 'the first', isLaterVisit: false },
  { visit: 'a later', isLaterVisit: true },
])('WeChat is not opened again for an order right after $visit visit to WeChat', async ({ isLaterVisit }) => {
  await orderAndOpenPayment(buyer, PLATES)
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  if (isLaterVisit) {
    await waitForMaxServerDelay()
    await returnToApp() // The user has switched to WeChat and back once more.
  }
  await buyer.buyGoods() // The checkout page is still open, so this is for the same order.
  expect(isConfirmationOverlayShown()).toBe(true)
  expect(countPaymentAppStarts()).toBe(1)

  notifyServer()
  await waitForNextStatusCheck()
  expect(feedback.toast?.text).toBe('购买成功')
  expect(buyer.getOrders()).toEqual([{ productId: PLATES.id, state: 'paid' }])
  expect(countPaymentAppStarts()).toBe(1)
})

test('a payment with WeChat is found after the user has opened Alipay for the same order', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  await waitForMaxServerDelay()
  await buyer.buyGoods('ALIPAY')
  notifyServer()
  await returnToApp()
  await waitForReportTimeout()
  expect(countPaymentAppStarts()).toBe(2)
  expect(getPayments().map(({ state }) => state)).toEqual(['confirmed'])
})

test('a user who orders the same goods again is led to the first order, whose result is unknown', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  await payWithUnknownResult(buyer, PLATES)
  await orderAndOpenPayment(buyer, PLATES)
  await tapButton('查看订单')
  expect(topPage.value?.query).toMatchObject({ orderId: String(buyer.findOrder(PLATES.id).id) })
  expect(buyer.getOrders()).toEqual([{ productId: PLATES.id, state: 'unpaid' }])
  expect(countPaymentAppStarts()).toBe(1)
})

describe('after the response to an order was lost', () => {
  beforeEach(async () => {
    await openGoodsCheckout(PLATES.skuId)
    const restoreNetwork = buyer.server.loseResponses('generateGoodsOrder')
    await buyer.buyGoods()
    restoreNetwork()
    buyer.server.emptyFirstOrderPage()
  })

  /** Orders other goods first. The app must not take that order for the lost one. */
  async function orderPlatesAgain() {
    await orderAndOpenPayment(buyer, BRUSHES)
    await buyer.payAndReport()
    await orderAndOpenPayment(buyer, PLATES)
  }

  test('the app asks before it repeats an order that may be on a later page of the list', async () => {
    await orderPlatesAgain()
    expect(feedback.dialogs).toHaveLength(1)
    expect(buyer.getOrders().map(({ productId }) => productId)).toEqual([PLATES.id, BRUSHES.id])
  })

  test('the app repeats the order without a question if it was certainly not placed', async () => {
    // The mock server has created the order. Once it is deleted, the app sees the same as if the request had never
    // arrived.
    buyer.findOrder(PLATES.id).details.isDeleted = true
    await orderPlatesAgain()
    expect(feedback.dialogs).toEqual([])
    // The first one is the deleted order.
    expect(buyer.getOrders().map(({ productId }) => productId)).toEqual([PLATES.id, BRUSHES.id, PLATES.id])
  })
})

test('the order list is unlocked again if an order turns out to be paid when the user wants to pay it', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  await waitForMaxServerDelay()
  await openOrderList()
  notifyServer()
  const releaseResult = buyer.server.holdResponses('orderPayQuery')
  await retryPaymentInOrderList(buyer, PLATES)
  // The response to the status check for this tap is held back. Meanwhile, a check in the background confirms the
  // payment.
  await advanceTime(BACKGROUND_CHECK_MS)
  expect(getPayments()[0].state).toBe('confirmed')
  expect(getOrdersPage().purchase.isLocked).toBe(true)

  await releaseResult()
  expect(countPaymentAppStarts()).toBe(1)
  expect(getOrdersPage().purchase.isLocked).toBe(false)
})

test('the order list shows that an order is closed when the user wants to pay it', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  await payWithUnknownResult(buyer, PLATES)
  await waitForMaxServerDelay()
  await openOrderList()
  expect(findOrderRow(buyer, PLATES).orderState).toBe(ORDER_STATE.UNPAID)

  buyer.findOrder(PLATES.id).state = 'closed'
  await retryPaymentInOrderList(buyer, PLATES)
  expect(findOrderRow(buyer, PLATES).orderState).toBe(ORDER_STATE.CLOSED)
  expect(feedback.toast?.text).toBe('订单已关闭，请重新下单')
  expect(countPaymentAppStarts()).toBe(1)
})

test('after a new login, the page on which the user has paid still closes when the payment is confirmed', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  endSession('expired')
  await letAppReact()
  completeLogin({ token: 'again', userinfo: { userId: buyer.user.userId } })
  const checkoutPage = topPage.value!
  notifyServer()
  await resumePayments()
  await waitForNextStatusCheck()
  expect(getPaymentNotice()).toBeUndefined()
  expect(checkoutPage.view.isClosed).toBe(true)
})
