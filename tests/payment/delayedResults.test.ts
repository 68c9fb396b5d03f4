/**
 * The result of a payment arrives late or never. The user must neither pay twice, nor be kept from buying forever.
 * `buyer.ts` explains the messages that can be late. A column is a series of courses that is also sold as a whole.
 */

import { expect, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
import { advanceTime } from '../support/clock'
import {
  findPendingPayment,
  getPaymentNotice,
  HOME_PAGE,
  isConfirmationOverlayShown,
  openCourse,
  restartApp,
  tapButton,
} from './buyerPages'
import {
  CHARGE_ENDPOINTS,
  COLUMN_ID,
  COURSE_BOUGHT,
  COURSE_ID,
  startAppOnCoursePage,
  getBuyStatus,
  isCourseConfirming,
  OTHER_COURSE_ID,
  isAssistantShownOnNextPage,
} from './coursePurchases'
import { countPaymentAppStarts, returnToApp, setOs } from './simulatedPhone'
import { letAppReact, waitForMaxServerDelay, waitForNextPage, waitForNextStatusCheck } from './waits'

// `getOrders` shows the state in the fake server, which is 'paid' from the start here, although
// the app can't see that yet. A second entry in the list would mean that the second tap had
// ordered again.
test('a second tap orders nothing while the server does not know of the payment', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  await buyer.buyCourse()
  await buyer.payWithoutReport()
  const notifyServer = buyer.server.hideLastPayment()
  await buyer.returnWithoutReport()
  await buyer.buyCourse()
  expect(isConfirmationOverlayShown()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])

  notifyServer()
  // The app only learns of the payment when it asks again, so the clock has to reach the next
  // check.
  await waitForNextStatusCheck()
  // This waits for the new page, so it has to come before `getBuyStatus`, which reads the page
  // that is open.
  expect(await isAssistantShownOnNextPage()).toBe(true)
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
})

test('an unknown result blocks another course at first, but not once the server would know of a payment', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  await buyer.buyCourse()
  // Nothing was paid here, but the app can't tell this from a payment that the server doesn't know
  // of yet.
  await buyer.returnWithoutReport()
  await openCourse(OTHER_COURSE_ID)
  await buyer.buyCourse()
  await waitForNextStatusCheck()
  expect(isConfirmationOverlayShown()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'unpaid' }])

  await relaunch(HOME_PAGE)
  await waitForMaxServerDelay()
  // The wait has to be over for the restarted app too, so this also covers what it reads from
  // storage.
  await restartApp()
  await returnToApp() // Only for the same course, the app would wait again after a later return from WeChat.
  await openCourse(OTHER_COURSE_ID)
  await buyer.buyCourse()
  // The old order is closed by the time the second one exists, so the buyer doesn't end up with
  // two open orders.
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE_ID, state: 'closed' },
    { productId: OTHER_COURSE_ID, state: 'unpaid' },
  ])
})

test('if the user goes back to WeChat and pays there, buying the course again does not open WeChat again', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  await buyer.buyCourse()
  await buyer.returnWithoutReport()
  await waitForMaxServerDelay()
  // The payment happens after the usual delay is over, when a new purchase would otherwise be
  // possible. The later return from WeChat makes the app wait once more for this course.
  const notifyServer = buyer.payWithoutNotification()
  await returnToApp()
  await buyer.buyCourse()
  expect(isConfirmationOverlayShown()).toBe(true)
  // The count stays at 1, the start from the first purchase. A second start would let the user pay
  // twice.
  expect(countPaymentAppStarts()).toBe(1)

  notifyServer()
  await waitForNextStatusCheck()
  expect(await isAssistantShownOnNextPage()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
  expect(countPaymentAppStarts()).toBe(1)
})

test.each(['WECHAT', 'ALIPAY', 'CASHIER'] as const)(
  'a purchase with coins closes the order that was not paid with %s',
  async (method) => {
    const buyer = await startAppOnCoursePage(method)
    await buyer.buyCourse()
    await buyer.returnWithoutReport()
    await waitForMaxServerDelay()
    setOs('ios') // The user continues on an iPhone, where courses cost coins.
    await buyer.buyCourse()
    expect(await isAssistantShownOnNextPage()).toBe(true)
    // The order matters: the first entry is the abandoned one, and the second was paid with coins.
    // No payment may remain pending, or it could block later purchases.
    expect(buyer.getOrders()).toEqual([
      { productId: COURSE_ID, state: 'closed' },
      { productId: COURSE_ID, state: 'paid' },
    ])
    expect(findPendingPayment()).toBeUndefined()
  },
)

test('the column can be bought once the record of the course shows the payment, even if orderPayQuery fails', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  // Never restored, so every `orderPayQuery` in this test fails, and only the record of the course
  // can prove the payment.
  buyer.server.loseResponses('orderPayQuery')
  await buyer.buyCourse()
  await buyer.payAndReport()
  await waitForNextPage()
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  // The column contains this course, so a payment that still counted as unconfirmed could hold up
  // the purchase below.
  expect(isCourseConfirming()).toBe(false)

  await buyer.buyCourse({ wholeColumn: true })
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE_ID, state: 'paid' },
    { productId: COLUMN_ID, state: 'unpaid' },
  ])
})

test('a payment that the server never confirms delays the next course only for a limited time', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  await buyer.buyCourse()
  const reportToApp = await buyer.payWithoutReport()
  // Has to come before the report. Otherwise, the app's first question to the server could already
  // find the payment.
  buyer.server.hideLastPayment() // The server is never notified.
  await reportToApp()
  await openCourse(OTHER_COURSE_ID)
  await buyer.buyCourse()
  // After half of the delay, the second purchase is still waiting and has ordered nothing. The
  // full wait below brings the total to one and a half times the delay, which is past the limit.
  await advanceTime(MAX_SERVER_DELAY_MS / 2)
  expect(isConfirmationOverlayShown()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])

  // Now the purchase continues by itself, and its pay sheet opens.
  await waitForMaxServerDelay()
  // Only confirms the sheet. Calling `buyCourse` again would start another purchase, and hide
  // whether the waiting one continued.
  await buyer.confirmPurchase()
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE_ID, state: 'paid' },
    { productId: OTHER_COURSE_ID, state: 'unpaid' },
  ])

  // The paid course itself is still not sold again.
  await relaunch(HOME_PAGE)
  // The limit only frees other products. For the course with the reported payment, the page keeps
  // saying that it is being confirmed.
  await openCourse(COURSE_ID)
  expect(isCourseConfirming()).toBe(true)
})

test('a late response of the bank about the course does not count for the column', async () => {
  const buyer = await startAppOnCoursePage('CARD')
  // Has to be set up before paying, so that the response is still outstanding when the column is
  // ordered.
  const releaseBankResponse = buyer.server.holdResponses('payConfirm')
  await buyer.buyCourse()
  await buyer.payWithoutReport()
  buyer.server.hideLastPayment() // The server is never notified.
  await back() // Leaves the card page, although the bank hasn't responded.
  await tapButton('稍后再说') // "Later": closes the notice that the result isn't known.

  await waitForMaxServerDelay()
  await buyer.buyCourse({ wholeColumn: true })
  // The response about the course arrives while the card page for the column is open. The notice
  // has to name the first order, and a toast would look like a result for the column.
  await releaseBankResponse()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(feedback.toast).toBeUndefined()

  await back() // Closes the card page that was opened to pay for the column.
  await letAppReact()
  expect(feedback.toast).toBeUndefined()
  // The column's order was opened but never paid, so leaving its page must not leave a payment
  // that the app waits for.
  expect(findPendingPayment()).toBeUndefined()
  expect(buyer.getOrders().at(-1)).toEqual({ productId: COLUMN_ID, state: 'unpaid' })
})

test.each(['CARD', 'COINS'] as const)(
  '%s: if the user has moved on to another course, a notice about the late result names the paid one',
  async (method) => {
    const buyer = await startAppOnCoursePage(method)
    // Holds both endpoints, though each method uses only one: `payConfirm` for the card,
    // `buyRightnow` for coins. As `orderPayQuery` fails too, the held response is the only source
    // of the result.
    const releaseResponse = buyer.server.holdResponses(...CHARGE_ENDPOINTS)
    buyer.server.loseResponses('orderPayQuery')
    await buyer.buyCourse()
    await buyer.payWithoutReport()
    await relaunch(HOME_PAGE)
    await openCourse(OTHER_COURSE_ID)
    await releaseResponse()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
    expect(feedback.toast).toBeUndefined()
    // The assistant belongs to the page of the purchased course, so the page of the other course
    // must not show it.
    expect(await isAssistantShownOnNextPage()).toBe(false)
  },
)
