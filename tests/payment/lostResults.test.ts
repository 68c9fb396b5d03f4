/** The user has paid for a course, and the response that tells the app is lost. */

import { describe, expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { startAppAsBuyer, MONEY_METHODS, PAYMENT_METHODS } from './buyer'
import { findPendingPayment, openCourse, tapButton } from './buyerPages'
import {
  buyCourseWithLostResult,
  COLUMN_BOUGHT,
  COLUMN_ID,
  COURSE_BOUGHT,
  COURSE_ID,
  startAppOnCoursePage,
  getBuyStatus,
  OTHER_COURSE_ID,
  isAssistantShownOnNextPage,
} from './coursePurchases'
import { setOs } from './simulatedPhone'
import { waitForMaxServerDelay } from './waits'

// In these tests the server has a paid order that the app hasn't heard of. Whatever the user tries
// to buy next, the app must first clear up that order.
describe.each(PAYMENT_METHODS)('after a purchase with %s whose result was lost', (method) => {
  test('the same course is not sold again', async () => {
    const buyer = await startAppOnCoursePage(method)
    await buyCourseWithLostResult(buyer)
    await buyer.buyCourse() // Before the app sells anything, it finds out that the first purchase was successful.
    expect(await isAssistantShownOnNextPage()).toBe(true)
    expect(getBuyStatus()).toBe(COURSE_BOUGHT)
    expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
  })

  test('nothing is sold while the course cannot be loaded', async () => {
    const buyer = await startAppOnCoursePage(method)
    await buyCourseWithLostResult(buyer)
    // The app would learn from the course whether the first order was paid. Without that answer it
    // must refuse every sale, even that of the whole column, which is a different product.
    buyer.server.loseResponses('getCourseDetail')
    await buyer.buyCourse({ wholeColumn: true })
    expect(feedback.toast?.text).toBe('暂时无法确认上一笔订单，请稍后再试')
    // The refused attempt must not leave an order behind, not even an unpaid one.
    expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
  })

  test('the column is sold once the user has read that the course is paid', async () => {
    const buyer = await startAppOnCoursePage(method)
    await buyCourseWithLostResult(buyer)
    await buyer.buyCourse({ wholeColumn: true })
    // The column is not the product that was paid, so the app can't simply report success. It
    // names the earlier order in a dialog, and the sale goes on only after the user has chosen to
    // continue.
    expect(feedback.dialogs[0].text).toContain(buyer.getFirstOrderTitle())

    await tapButton('继续购买')
    await buyer.confirmPurchase()
    await buyer.payAndReport()
    expect(await isAssistantShownOnNextPage()).toBe(true)
    expect(getBuyStatus()).toBe(COLUMN_BOUGHT)
    expect(buyer.getOrders()).toEqual([
      { productId: COURSE_ID, state: 'paid' },
      { productId: COLUMN_ID, state: 'paid' },
    ])
  })
})

// Coins are missing here, because only the page of the course itself can find out whether they were taken.
describe.each(MONEY_METHODS)('after a payment of money with %s whose result was lost', (method) => {
  test('another course is sold once the user has read that the first one is paid', async () => {
    const buyer = await startAppOnCoursePage(method)
    await buyCourseWithLostResult(buyer)
    await openCourse(OTHER_COURSE_ID)
    await buyer.buyCourse()
    expect(feedback.dialogs[0].text).toContain(buyer.getFirstOrderTitle())
    // The dialog alone tells of the earlier payment. A toast here would mean that the app had also
    // refused the purchase or reported a result.
    expect(feedback.toast).toBeUndefined()

    await tapButton('继续购买')
    await buyer.confirmPurchase()
    expect(feedback.toast).toBeUndefined()
    // The second order stays unpaid because the test stops after the confirmation and never pays.
    // It only has to show that the sale was allowed.
    expect(buyer.getOrders()).toEqual([
      { productId: COURSE_ID, state: 'paid' },
      { productId: OTHER_COURSE_ID, state: 'unpaid' },
    ])
  })

  test('coins do not pay for the same course a second time', async () => {
    const buyer = await startAppOnCoursePage(method)
    // The balance is copied as a number before anything is bought, so the last line can show that
    // the switch to coins has cost nothing.
    const coinsBefore = buyer.user.coins
    await buyCourseWithLostResult(buyer)
    setOs('ios') // The user continues on an iPhone, where courses cost coins.
    await buyer.buyCourse()
    expect(await isAssistantShownOnNextPage()).toBe(true)
    expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
    expect(buyer.user.coins).toBe(coinsBefore)
  })
})

test('if the response to a purchase with coins is lost, the record of the course shows the purchase', async () => {
  const buyer = await startAppOnCoursePage('COINS')
  // The server takes the coins and records the purchase, but the app gets no answer. The success
  // message below can therefore only come from looking up the course.
  buyer.server.loseResponses('buyRightnow')
  await buyer.buyCourse()
  expect(feedback.toast?.text).toBe('购买成功')
  expect(await isAssistantShownOnNextPage()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
})

test('the page finds out that the course is paid, even after the notice about it was closed', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  // With this query lost as well, neither the payment app nor the payment query can tell the
  // result. Only the status of the course is left to reveal it.
  buyer.server.loseResponses('orderPayQuery')
  await buyer.buyCourse()
  await buyer.payWithoutReport()
  await buyer.returnWithoutReport()
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  expect(await isAssistantShownOnNextPage()).toBe(true)
  // Once the course counts as bought, the stored payment has to go. Otherwise it would hold up
  // later purchases as an open question.
  expect(findPendingPayment()).toBeUndefined()
})

test.each(['VIP', 'UNION'] as const)('the status "%s" does not prove that the column was paid', async (buyStatus) => {
  const buyer = await startAppAsBuyer('WECHAT')
  // The status must be set before the course is opened, so that the page already loads with it.
  buyer.server.setBuyStatus(buyStatus)
  await openCourse(COURSE_ID)
  await buyer.buyCourse({ wholeColumn: true })
  // The user comes back without having paid. An app that took the status for proof of payment
  // would now report a success, which the next two checks rule out.
  await buyer.returnWithoutReport()
  expect(feedback.toast).toBeUndefined()
  expect(await isAssistantShownOnNextPage()).toBe(false)

  await waitForMaxServerDelay() // By now, the server would know of a payment, so the column can be ordered again.
  await buyer.buyCourse({ wholeColumn: true })
  // The abandoned order is closed before the new one is made, so there are never two orders for
  // the column that could both be paid.
  expect(buyer.getOrders()).toEqual([
    { productId: COLUMN_ID, state: 'closed' },
    { productId: COLUMN_ID, state: 'unpaid' },
  ])
})
