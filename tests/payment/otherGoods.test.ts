/**
 * The user buys something else while the result of a payment for goods is late. Several orders can wait for their
 * payments at the same time. `buyer.ts` explains the messages that can be late.
 */

import { beforeEach, expect, test } from 'vitest'
import { back, relaunch, topPage } from '@/navigation'
import { payingPages } from '@/services/purchase/payingPages'
import { MAX_PAYMENT_MS, MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { resumePayments } from '@/services/purchase/paymentResults'
import { getPayments } from '@/services/purchase/payments'
import { advanceTime } from '../support/clock'
import { startAppAsBuyer, type Buyer } from './buyer'
import {
  getPaymentNotice,
  HOME_PAGE,
  isConfirmationOverlayShown,
  openCourse,
  openGoodsCheckout,
  openOrderList,
  tapButton,
} from './buyerPages'
import { COURSE_BOUGHT, COURSE_ID, getBuyStatus } from './coursePurchases'
import {
  BRUSHES,
  orderAndOpenPayment,
  payWithUnknownResult,
  PLATES,
  retryPaymentInOrderList,
  waitForLateStatusCheck,
} from './goodsPurchases'
import { countPaymentAppStarts } from './simulatedPhone'
import { letAppReact, waitForMaxServerDelay, waitForNextStatusCheck, waitForReportTimeout } from './waits'

let buyer: Buyer
beforeEach(async () => {
  buyer = await startAppAsBuyer('WECHAT')
})

test('other goods can be ordered while a result is unknown, and the first order is not paid twice', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  // The user has paid, but neither the app nor the server has a result. Calling the returned
  // function later lets the server learn of the payment.
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  await orderAndOpenPayment(buyer, BRUSHES)
  expect(buyer.getOrders()).toEqual([
    { productId: PLATES.id, state: 'unpaid' },
    { productId: BRUSHES.id, state: 'unpaid' },
  ])
  // One start for the plates and one for the brushes. The count must stay at 2 below, which shows
  // that the retry opens no second payment for the plates.
  expect(countPaymentAppStarts()).toBe(2)

  await openOrderList()
  await retryPaymentInOrderList(buyer, PLATES)
  expect(isConfirmationOverlayShown()).toBe(true)
  expect(countPaymentAppStarts()).toBe(2)

  // The result arrives while the retry is waiting for confirmation. The next status check finds
  // it, so the retry ends with a notice and not with another payment.
  notifyServer()
  await waitForNextStatusCheck()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(countPaymentAppStarts()).toBe(2)
})

test('a late result does not lead the user away from the page on which they are buying something else', async () => {
  // The returned functions are ignored here, so the server never hears of these two payments.
  // Waiting for the maximum delay in each round lets the app give up on one order before the next
  // begins.
  for (const goods of [PLATES, BRUSHES]) {
    await orderAndOpenPayment(buyer, goods)
    await payWithUnknownResult(buyer, goods)
    await waitForMaxServerDelay()
  }
  // Both orders are unpaid now. The user tries to pay them again, one after the other.
  await openOrderList()
  const orderList = topPage.value
  await retryPaymentInOrderList(buyer, PLATES)
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  // The brushes are now being paid while the result for the plates is still open. The notice must
  // therefore name the first order, although the user is busy with the second.
  await retryPaymentInOrderList(buyer, BRUSHES)
  notifyServer()
  await waitForLateStatusCheck()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(topPage.value).toBe(orderList)
  // Two starts come from the loop and two from the retries in the order list.
  expect(countPaymentAppStarts(), 'twice for each order').toBe(4)
})

test('other goods can be ordered while the server does not know yet that the first ones are paid', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  // Payment and report are separated so that the server can be made ignorant of the payment in
  // between. The app then hears of a success that the server does not confirm.
  const reportToApp = await buyer.payWithoutReport()
  buyer.server.hideLastPayment()
  await reportToApp()
  await orderAndOpenPayment(buyer, BRUSHES)
  expect(buyer.getOrders().at(-1)).toEqual({ productId: BRUSHES.id, state: 'unpaid' })
  expect(countPaymentAppStarts()).toBe(2)
})

test("the bank's result for the second order does not count for the first one", async () => {
  buyer = await startAppAsBuyer('CARD') // Replaces the buyer who pays with WeChat.
  await orderAndOpenPayment(buyer, PLATES)
  // Without the response to `payConfirm`, the app cannot learn the bank's result for the plates
  // and runs into the report timeout.
  const restoreNetwork = buyer.server.loseResponses('payConfirm')
  buyer.server.hideLastPayment()
  await buyer.payWithoutReport()
  await waitForReportTimeout()
  await tapButton('稍后再说')
  // The network has to work again before the brushes are paid, or their result would be lost as
  // well and they could not become `paid`.
  restoreNetwork()
  await orderAndOpenPayment(buyer, BRUSHES)
  await buyer.payAndReport()
  // The payments are expected in the order in which they were started. The success of the brushes
  // must leave the entry for the plates untouched.
  expect(getPayments()).toMatchObject([
    { orderNo: buyer.findOrder(PLATES.id).orderNo, state: 'inBackground' }, // The result is still unknown.
    { orderNo: buyer.findOrder(BRUSHES.id).orderNo, state: 'paid' },
  ])
})

test.each([
  {
    otherPurchase: 'with WeChat',
    // `buyer` is read only when the function runs. The table itself is built before `beforeEach`
    // has assigned a buyer, and the test replaces that buyer again.
    buyBrushes: () => buyer.buyGoods('WECHAT'),
  },
  {
    otherPurchase: 'with a card, whose result is unknown',
    async buyBrushes() {
      await buyer.buyGoods()
      // These responses stay lost for the rest of the test, while those of `payConfirm` are
      // restored below. The brushes thus remain unknown, but the card page can still get the
      // bank's direct answer for the plates.
      buyer.server.loseResponses('orderPayQuery')
      const restoreNetwork = buyer.server.loseResponses('payConfirm')
      await buyer.payAndReport()
      restoreNetwork()
    },
  },
])('a card page that is still open can be used after another purchase $otherPurchase', async ({ buyBrushes }) => {
  buyer = await startAppAsBuyer('CARD') // Replaces the buyer who pays with WeChat.
  await orderAndOpenPayment(buyer, PLATES)
  const cardPage = topPage.value
  // The checkout opens above the card page, which stays in the page stack. That is why going back
  // must show the same card page again.
  await openGoodsCheckout(BRUSHES.skuId)
  await buyBrushes()
  await back()
  await letAppReact()
  expect(topPage.value).toBe(cardPage)

  await buyer.payAndReport()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
})

test('while the server cannot say whether a course is paid, goods are sold but the course is not', async () => {
  const bothUnpaid = [
    { productId: COURSE_ID, state: 'unpaid' },
    { productId: PLATES.id, state: 'unpaid' },
  ]
  await openCourse(COURSE_ID)
  await buyer.buyCourse()
  // Status queries fail from here on, so the app can tell neither that the course is paid nor that
  // it is unpaid.
  const repairServer = buyer.server.respondWithErrors('orderPayQuery')
  const notifyServer = await payWithUnknownResult(buyer, { id: COURSE_ID })
  await orderAndOpenPayment(buyer, PLATES)
  expect(buyer.getOrders()).toEqual(bothUnpaid)

  // The second attempt to buy the course must add neither an order nor a payment start. The two
  // starts belong to the first attempt and to the plates.
  await openCourse(COURSE_ID)
  await buyer.buyCourse()
  expect(buyer.getOrders()).toEqual(bothUnpaid)
  expect(countPaymentAppStarts()).toBe(2)

  // The queries must succeed again before the late check runs; otherwise the app could not see the
  // payment of which the server is now notified.
  repairServer()
  notifyServer()
  await waitForLateStatusCheck()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
})

test('hours later, a course is still not sold again while the server cannot say whether it is paid', async () => {
  await openCourse(COURSE_ID)
  await buyer.buyCourse()
  buyer.server.respondWithErrors('orderPayQuery')
  await payWithUnknownResult(buyer, { id: COURSE_ID })
  // By now, the first order can no longer be paid. But the user may have paid it in time.
  await advanceTime(MAX_PAYMENT_MS + MAX_SERVER_DELAY_MS)
  // An expired payment period does not prove that nothing was paid. As long as the queries fail,
  // this attempt must leave the single order as it is.
  await buyer.buyCourse()
  expect(buyer.getOrders()).toHaveLength(1)
})

test('after a restart, a notice tells the user of a late result, and the page for other goods stays open', async () => {
  await orderAndOpenPayment(buyer, PLATES)
  const notifyServer = await payWithUnknownResult(buyer, PLATES)
  await relaunch(HOME_PAGE)
  payingPages.clear() // After a restart, the app no longer knows on which page the user has paid.
  await openGoodsCheckout(BRUSHES.skuId)
  const checkoutPage = topPage.value
  // The server learns of the payment before the app resumes its checks, so the result is found by
  // the resumed payment and not by the page that started it.
  notifyServer()
  await resumePayments() // The app does this after each start and login.
  await waitForNextStatusCheck()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(topPage.value).toBe(checkoutPage)
})
