import { expect, test } from 'vitest'
import { back, relaunch } from '@/navigation'
import { feedback } from '@/platform/feedback'
import { payingPages } from '@/services/purchase/payingPages'
import { resumePayments } from '@/services/purchase/paymentResults'
import { advanceTime } from '../support/clock'
import {
  findPendingPayment,
  getCoursePage,
  getPaymentNotice,
  HOME_PAGE,
  isConfirmingResult,
  openCourse,
  tapButton,
} from './buyer'
import {
  COLUMN,
  COURSE,
  COURSE_BOUGHT,
  getBuyStatus,
  isAssistantShown,
  OTHER_COURSE,
  PAY_REQUESTS,
  startOnCourse,
  waitForServer,
} from './coursePurchases'
import { countPaymentAppStarts, letAppReact, returnToApp, setSystem } from './simulatedPhone'

/** The app, the server and the bank don't learn the result of a payment at the same time. */

test('a second tap waits for the result, and orders nothing, while the server does not know of the payment', async () => {
  const buyer = await startOnCourse('WECHAT')
  await buyer.buyCourse()
  await buyer.payInChannel()
  const notifyServer = buyer.hideLastPayment()
  await buyer.returnWithoutResult()
  await buyer.buyCourse()
  expect(isConfirmingResult()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])

  notifyServer()
  await advanceTime(2000)
  expect(await isAssistantShown()).toBe(true)
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
})

test('another course waits for the result only after the first return from WeChat', async () => {
  const buyer = await startOnCourse('WECHAT')
  await buyer.buyCourse()
  await buyer.returnWithoutResult()
  await openCourse(OTHER_COURSE)
  void buyer.buyCourse()
  await advanceTime(1000)
  expect(isConfirmingResult()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'unpaid' }])

  await relaunch(HOME_PAGE)
  await waitForServer()
  payingPages.clear() // as if the app had been restarted
  await resumePayments()
  await returnToApp()
  await openCourse(OTHER_COURSE)
  await buyer.buyCourse()
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE, state: 'closed' },
    { productId: OTHER_COURSE, state: 'unpaid' },
  ])
})

test('WeChat is not opened again after the user has paid on a later visit', async () => {
  const buyer = await startOnCourse('WECHAT')
  await buyer.buyCourse()
  await buyer.returnWithoutResult()
  await waitForServer()
  const notifyServer = buyer.payUnnoticed()
  await returnToApp()
  await buyer.buyCourse()
  expect(isConfirmingResult()).toBe(true)
  expect(countPaymentAppStarts()).toBe(1)

  notifyServer()
  await advanceTime(2000)
  expect(await isAssistantShown()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
  expect(countPaymentAppStarts()).toBe(1)
})

test.each(['WECHAT', 'ALIPAY', 'CASHIER'] as const)(
  'coins replace an order that was not paid with %s',
  async (method) => {
    const buyer = await startOnCourse(method)
    await buyer.buyCourse()
    await buyer.returnWithoutResult()
    await waitForServer()
    setSystem('ios')
    await buyer.buyCourse()
    expect(await isAssistantShown()).toBe(true)
    expect(buyer.getOrders()).toEqual([
      { productId: COURSE, state: 'closed' },
      { productId: COURSE, state: 'paid' },
    ])
    expect(findPendingPayment()).toBeUndefined()
  },
)

test('the column is sold once the record of the course confirms the payment, even without a response about the order', async () => {
  const buyer = await startOnCourse('WECHAT')
  buyer.loseResponses('orderPayQuery')
  await buyer.buyCourse()
  await buyer.payAndReport()
  await advanceTime(1600)
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  expect(getCoursePage().isConfirming.value).toBe(false)

  await buyer.buyCourse({ wholeColumn: true })
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE, state: 'paid' },
    { productId: COLUMN, state: 'unpaid' },
  ])
})

test('a payment that the server never confirms delays the next course only for the time that the server may need', async () => {
  const buyer = await startOnCourse('WECHAT')
  await buyer.buyCourse()
  const reportToApp = await buyer.payInChannel()
  buyer.hideLastPayment()
  await reportToApp()
  await openCourse(OTHER_COURSE)
  void buyer.buyCourse()
  await advanceTime(6000)
  expect(isConfirmingResult()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])

  await waitForServer()
  await buyer.confirmPurchase()
  expect(buyer.getOrders()).toEqual([
    { productId: COURSE, state: 'paid' },
    { productId: OTHER_COURSE, state: 'unpaid' },
  ])
  await relaunch(HOME_PAGE)
  await openCourse(COURSE)
  expect(getCoursePage().isConfirming.value).toBe(true)
})

test('a late response of the bank about the course does not count for the column', async () => {
  const buyer = await startOnCourse('CARD')
  const releaseBankResponse = buyer.holdResponses('payConfirm')
  await buyer.buyCourse()
  await buyer.payInChannel()
  buyer.hideLastPayment()
  await back()
  await tapButton('稍后再说')
  await waitForServer()
  await buyer.buyCourse({ wholeColumn: true })
  await releaseBankResponse()
  expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
  expect(feedback.toast).toBeUndefined()

  await back()
  await letAppReact()
  expect(feedback.toast).toBeUndefined()
  expect(findPendingPayment()).toBeUndefined()
  expect(buyer.getOrders().at(-1)).toEqual({ productId: COLUMN, state: 'unpaid' })
})

test.each(['CARD', 'COINS'] as const)(
  '%s: a late response names its course to a user on another page',
  async (method) => {
    const buyer = await startOnCourse(method)
    const releaseResponse = buyer.holdResponses(...PAY_REQUESTS)
    buyer.loseResponses('orderPayQuery')
    await buyer.buyCourse()
    await buyer.payInChannel()
    await relaunch(HOME_PAGE)
    await openCourse(OTHER_COURSE)
    await releaseResponse()
    expect(getPaymentNotice()).toEqual({ outcome: 'paid', product: buyer.getFirstOrderTitle() })
    expect(feedback.toast).toBeUndefined()
    expect(await isAssistantShown()).toBe(false)
  },
)
