import { describe, expect, test } from 'vitest'
import { ITEM_TYPE } from '@/apis/records/player'
import { back, relaunch } from '@/navigation'
import { completeLogin } from '@/services/login'
import { payingPages } from '@/services/purchase/payingPages'
import { resumePayments } from '@/services/purchase/paymentResults'
import { hasPaymentsToFollowUp, getPayments } from '@/services/purchase/payments'
import { player, playRecording } from '@/store/player'
import { endSession } from '@/store/session'
import { advanceTime } from '../support/clock'
import { findPendingPayment, getPaymentNotice, HOME_PAGE, openCourse, PAYMENT_METHODS, type Buyer } from './buyer'
import {
  buyCourseWithLostResult,
  COURSE,
  COURSE_BOUGHT,
  getBuyStatus,
  isAssistantShown,
  NOT_BOUGHT,
  OTHER_COURSE,
  startOnCourse,
} from './coursePurchases'
import { letAppReact } from './simulatedPhone'

/** What the user does between the tap on the buy button and the result of the payment. */

async function logInAgain({ user: { userId } }: Buyer) {
  completeLogin({ token: 'again', userinfo: { userId } })
  await letAppReact()
}

describe.each(PAYMENT_METHODS)('%s', (method) => {
  test('a double tap makes one order', async () => {
    const buyer = await startOnCourse(method)
    playRecording({ id: COURSE, type: ITEM_TYPE.COURSE, src: 'sample.mp3' })
    expect(player.item?.id).toBe(COURSE)
    await buyer.buyCourse({ taps: 2 })
    await buyer.payAndReport()
    expect(await isAssistantShown()).toBe(true)
    expect(getBuyStatus()).toBe(COURSE_BOUGHT)
    expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
    expect(player.item, 'the player no longer holds the sample').toBeUndefined()
  })

  test('a user who leaves the page at once sees the assistant when they return to the course', async () => {
    const buyer = await startOnCourse(method)
    await buyer.buyCourse()
    await buyer.payAndReport()
    await back()
    await openCourse(OTHER_COURSE)
    expect(await isAssistantShown()).toBe(false)
    expect(getBuyStatus()).toBe(NOT_BOUGHT)
    await openCourse(COURSE)
    expect(await isAssistantShown()).toBe(true)
  })
})

const MONEY_METHODS = PAYMENT_METHODS.filter((method) => method !== 'COINS')

test.each(MONEY_METHODS)('%s: a payment is found after the app was killed', async (method) => {
  const buyer = await startOnCourse(method)
  buyer.holdResponses('payConfirm')
  await buyer.buyCourse()
  await buyer.payInChannel()

  // A killed app doesn't run what its pages do when they close, so they must not find the payment.
  const storedPayments = localStorage.getItem('money:payments')!
  localStorage.removeItem('money:payments')
  await relaunch(HOME_PAGE)
  payingPages.clear()
  localStorage.setItem('money:payments', storedPayments)
  await resumePayments()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(findPendingPayment()).toBeUndefined()
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
})

test('a payment is confirmed after the next login if the login ended before the server knew of the money', async () => {
  const buyer = await startOnCourse('WECHAT')
  await buyer.buyCourse()
  const reportToApp = await buyer.payInChannel()
  const notifyServer = buyer.hideLastPayment()
  await reportToApp()
  endSession('expired')
  await relaunch(HOME_PAGE)
  await advanceTime(5000)
  notifyServer()
  await logInAgain(buyer)
  expect(getPayments().map(({ state }) => state)).toEqual(['confirmed'])
})

test('a user who goes back from the list of cards can order again at once', async () => {
  const buyer = await startOnCourse('CARD')
  buyer.loseResponses('orderPayQuery')
  await buyer.buyCourse()
  await back()
  await letAppReact()
  expect(getPaymentNotice()).toBeUndefined()
  expect(findPendingPayment()).toBeUndefined()

  await buyer.buyCourse()
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE, state: 'closed' },
    { productId: COURSE, state: 'unpaid' },
  ])
})

test.each(['logout', 'expired'] as const)(
  'after the end of the login (%s), only the user who has paid is told the result',
  async (reason) => {
    const buyer = await startOnCourse('WECHAT')
    await buyCourseWithLostResult(buyer, 'WECHAT')
    const courseTitle = buyer.getFirstOrderTitle()
    endSession(reason)
    await relaunch(HOME_PAGE)
    completeLogin({ token: 'other', userinfo: { userId: -1 } })
    await letAppReact()
    expect(getPaymentNotice()).toBeUndefined()
    expect(hasPaymentsToFollowUp()).toBe(false)

    endSession('logout')
    await logInAgain(buyer)
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: courseTitle })
    expect(findPendingPayment()).toBeUndefined()
  },
)
