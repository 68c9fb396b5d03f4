import { describe, expect, test } from 'vitest'
import { feedback } from '@/platform/feedback'
import { createBuyer, findPendingPayment, openCourse, PAYMENT_METHODS, tapButton } from './buyer'
import {
  buyCourseWithLostResult,
  COLUMN,
  COLUMN_BOUGHT,
  COURSE,
  COURSE_BOUGHT,
  getBuyStatus,
  isAssistantShown,
  OTHER_COURSE,
  startOnCourse,
  waitForServer,
} from './coursePurchases'
import { setSystem } from './simulatedPhone'

/** The user has paid for a course, and the response that tells the app is lost. */

describe.each(PAYMENT_METHODS)('%s: after a purchase with a lost result', (method) => {
  test('the same course is not sold again', async () => {
    const buyer = await startOnCourse(method)
    await buyCourseWithLostResult(buyer, method)
    await buyer.buyCourse()
    expect(await isAssistantShown()).toBe(true)
    expect(getBuyStatus()).toBe(COURSE_BOUGHT)
    expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
  })

  test('nothing is sold while the course cannot be loaded', async () => {
    const buyer = await startOnCourse(method)
    await buyCourseWithLostResult(buyer, method)
    buyer.loseResponses('getCourseDetail')
    await buyer.buyCourse({ wholeColumn: true })
    expect(feedback.toast?.text).toBe('暂时无法确认上一笔订单，请稍后再试')
    expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
  })

  test('the column is sold once the user has read that the course is paid', async () => {
    const buyer = await startOnCourse(method)
    await buyCourseWithLostResult(buyer, method)
    await buyer.buyCourse({ wholeColumn: true })
    expect(feedback.dialogs[0].text).toContain(buyer.getFirstOrderTitle())

    await tapButton('继续购买')
    await buyer.confirmPurchase()
    await buyer.payAndReport()
    expect(await isAssistantShown()).toBe(true)
    expect(getBuyStatus()).toBe(COLUMN_BOUGHT)
    expect(buyer.getOrders()).toEqual([
      { productId: COURSE, state: 'paid' },
      { productId: COLUMN, state: 'paid' },
    ])
  })
})

const MONEY_METHODS = PAYMENT_METHODS.filter((method) => method !== 'COINS')

describe.each(MONEY_METHODS)('%s: after a purchase with a lost result', (method) => {
  test('another course is sold once the user has read that the first one is paid', async () => {
    const buyer = await startOnCourse(method)
    await buyCourseWithLostResult(buyer, method)
    await openCourse(OTHER_COURSE)
    await buyer.buyCourse()
    expect(feedback.dialogs[0].text).toContain(buyer.getFirstOrderTitle())
    expect(feedback.toast).toBeUndefined()

    await tapButton('继续购买')
    await buyer.confirmPurchase()
    expect(feedback.toast).toBeUndefined()
    expect(buyer.getOrders()).toEqual([
      { productId: COURSE, state: 'paid' },
      { productId: OTHER_COURSE, state: 'unpaid' },
    ])
  })

  test('coins do not pay for the same course a second time', async () => {
    const buyer = await startOnCourse(method)
    const coinsBefore = buyer.user.coins
    await buyCourseWithLostResult(buyer, method)
    setSystem('ios')
    await buyer.buyCourse()
    expect(await isAssistantShown()).toBe(true)
    expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
    expect(buyer.user.coins).toBe(coinsBefore)
  })
})

test('a purchase with coins is found in the record of the course when its response is lost', async () => {
  const buyer = await startOnCourse('COINS')
  buyer.loseResponses('buyRightnow')
  await buyer.buyCourse()
  expect(feedback.toast?.text).toBe('购买成功')
  expect(await isAssistantShown()).toBe(true)
  expect(buyer.getOrders()).toEqual([{ productId: COURSE, state: 'paid' }])
})

test('the page stops selling a paid course after the user has closed the notice about its unknown result', async () => {
  const buyer = await startOnCourse('WECHAT')
  buyer.loseResponses('orderPayQuery')
  await buyer.buyCourse()
  await buyer.payInChannel()
  await buyer.returnWithoutResult()
  expect(getBuyStatus()).toBe(COURSE_BOUGHT)
  expect(await isAssistantShown()).toBe(true)
  expect(findPendingPayment()).toBeUndefined()
})

test.each(['VIP', 'UNION'] as const)('the status "%s" is not taken for the purchase of a column', async (buyStatus) => {
  const buyer = await createBuyer('WECHAT')
  buyer.setBuyStatus(buyStatus)
  await openCourse(COURSE)
  await buyer.buyCourse({ wholeColumn: true })
  await buyer.returnWithoutResult()
  expect(feedback.toast).toBeUndefined()
  expect(await isAssistantShown()).toBe(false)

  await waitForServer()
  await buyer.buyCourse({ wholeColumn: true })
  expect(buyer.getOrders()).toEqual([
    { productId: COLUMN, state: 'closed' },
    { productId: COLUMN, state: 'unpaid' },
  ])
})
