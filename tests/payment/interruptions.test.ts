/** The user taps twice, leaves the page, logs out, or the app is killed, before the result of a payment is known. */

import { describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { back, relaunch } from '@/navigation'
import { completeLogin } from '@/services/login'
import { hasPaymentsToFollowUp, getPayments } from '@/services/purchase/payments'
import { player, playRecording } from '@/store/player'
import { endSession } from '@/store/session'
import { MONEY_METHODS, PAYMENT_METHODS, type Buyer } from './buyer'
import { findPendingPayment, getPaymentNotice, HOME_PAGE, openCourse, restartApp } from './buyerPages'
import {
  buyCourseWithLostResult,
  COURSE_BOUGHT,
  COURSE_ID,
  startAppOnCoursePage,
  getBuyStatus,
  NOT_BOUGHT,
  OTHER_COURSE_ID,
  isAssistantShownOnNextPage,
} from './coursePurchases'
import { letAppReact, waitForNextStatusCheck } from './waits'

describe.each(PAYMENT_METHODS)('with the payment method %s', (method) => {
  test('a double tap creates one order', async () => {
    const buyer = await startAppOnCoursePage(method)
    await buyer.buyCourse({ taps: 2 })
    await buyer.payAndReport()
    expect(await isAssistantShownOnNextPage()).toBe(true)
    expect(getBuyStatus()).toBe(COURSE_BOUGHT)
    // Compares the complete list, so a second order would fail the test even if it stayed unpaid.
    expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
  })

  test('the player closes when it has the free sample of a course that the user buys', async () => {
    const buyer = await startAppOnCoursePage(method)
    playRecording({ id: COURSE_ID, type: ITEM_TYPE.COURSE, src: 'sample.mp3' })
    // Without this check, the last one would also hold for a player that never opened.
    expect(player.item?.id).toBe(COURSE_ID)
    await buyer.buyCourse()
    await buyer.payAndReport()
    expect(player.item).toBeUndefined()
  })

  test('a user who leaves the page right after the payment sees the assistant when they return to the course', async () => {
    const buyer = await startAppOnCoursePage(method)
    await buyer.buyCourse()
    await buyer.payAndReport()
    // The user leaves without having seen the assistant, so it is still due for this course. The
    // other course, opened next, must neither show it nor use it up.
    await back()
    await openCourse(OTHER_COURSE_ID)
    expect(await isAssistantShownOnNextPage()).toBe(false)
    expect(getBuyStatus()).toBe(NOT_BOUGHT)
    await openCourse(COURSE_ID)
    expect(await isAssistantShownOnNextPage()).toBe(true)
  })
})

/**
 * The app's own key in the local storage. `killAndRestartApp` has to use the same one to hide the
 * payment.
 */
const PAYMENTS_KEY = 'money:payments'

/**
 * Restarts the app as if it had been killed. `restartApp` alone closes the pages, which then store what they know of
 * the payment, and a killed app can't do that. So the payment is hidden while the pages close.
 */
async function killAndRestartApp() {
  // A payment must have begun before this. Without a stored value, `getItem` returns null, and
  // `setItem` would later store the text "null".
  const storedPayments = localStorage.getItem(PAYMENTS_KEY)!
  localStorage.removeItem(PAYMENTS_KEY)
  await restartApp() // Closes the pages.
  // Puts back the state at the moment of the kill, over anything stored during the first restart.
  // The second restart then begins with it.
  localStorage.setItem(PAYMENTS_KEY, storedPayments)
  await restartApp()
}

test.each(MONEY_METHODS)('%s: a payment is found after the app was killed', async (method) => {
  const buyer = await startAppOnCoursePage(method)
  buyer.server.holdResponses('payConfirm') // The card page must not learn the result before the app is killed.
  await buyer.buyCourse()
  // Drops the returned function, which would report the result to the app. The restarted app has
  // to find the payment from what it stored and what the server says.
  await buyer.payWithoutReport()
  await killAndRestartApp()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(findPendingPayment()).toBeUndefined()
  expect(buyer.getOrders()).toEqual([{ productId: COURSE_ID, state: 'paid' }])
})

/**
 * Gives the same user a new token. The user ID must stay the same, because the app does not show
 * the payment to another user.
 */
async function logInAgain({ user: { userId } }: Buyer) {
  completeLogin({ token: 'again', userinfo: { userId } })
  await letAppReact()
}

test('if the server learns of a payment only after the session has expired, the next login confirms it', async () => {
  const buyer = await startAppOnCoursePage('WECHAT')
  await buyer.buyCourse()
  const reportToApp = await buyer.payWithoutReport()
  // Has to come between the payment and the report, so that the app hears of a success which the
  // server does not confirm yet.
  const notifyServer = buyer.server.hideLastPayment()
  await reportToApp()
  endSession('expired')
  await relaunch(HOME_PAGE)
  // Lets the time of a status check pass while nobody is logged in. The server learns of the
  // payment afterwards, so it is the next login that has to confirm it.
  await waitForNextStatusCheck()
  notifyServer()
  await logInAgain(buyer)
  expect(getPayments().map(({ state }) => state)).toEqual(['confirmed'])
})

test('a user who goes back from the list of cards can order again immediately', async () => {
  const buyer = await startAppOnCoursePage('CARD')
  buyer.server.loseResponses('orderPayQuery') // The app must know without the server that nothing was paid.
  await buyer.buyCourse()
  await back()
  await letAppReact()
  expect(getPaymentNotice()).toBeUndefined()
  expect(findPendingPayment()).toBeUndefined()

  await buyer.buyCourse()
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE_ID, state: 'closed' },
    { productId: COURSE_ID, state: 'unpaid' },
  ])
})

test.each(['logout', 'expired'] as const)(
  'after the end of the session (%s), only the user who has paid is told the result',
  async (reason) => {
    const buyer = await startAppOnCoursePage('WECHAT')
    await buyCourseWithLostResult(buyer)
    const courseTitle = buyer.getFirstOrderTitle()
    endSession(reason)
    await relaunch(HOME_PAGE)
    completeLogin({ token: 'other', userinfo: { userId: -1 } })
    await letAppReact()
    expect(getPaymentNotice()).toBeUndefined()
    // The payment is not even followed up in the background while the other user is logged in.
    expect(hasPaymentsToFollowUp()).toBe(false)

    endSession('logout')
    await logInAgain(buyer)
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: courseTitle })
    expect(findPendingPayment()).toBeUndefined()
  },
)
