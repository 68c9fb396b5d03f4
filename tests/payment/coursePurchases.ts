import { expect } from 'vitest'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentStates'
import { advanceTime } from '../support/clock'
import {
  createBuyer,
  getCoursePage,
  getPaymentNotice,
  openCourse,
  tapButton,
  type Buyer,
  type PaymentMethod,
} from './buyer'
import { returnToApp } from './simulatedPhone'

/** What the tests of course purchases share. The courses and their column are in the seed data of the mock server. */

export const COURSE = 2043
export const OTHER_COURSE = 2044
/** The column that contains both courses. */
export const COLUMN = 21

/** `userBuyStatus` of a course. */
export const NOT_BOUGHT = 'MEMBER'
export const COURSE_BOUGHT = 'SINGLE'
export const COLUMN_BOUGHT = 'COLUMN'
export const getBuyStatus = () => getCoursePage().courseRequest.data.value?.userBuyStatus

/** The requests whose responses tell the app that a bank card or the coin balance has paid. */
export const PAY_REQUESTS = ['payConfirm', 'buyRightnow']

export async function startOnCourse(method: PaymentMethod): Promise<Buyer> {
  const buyer = await createBuyer(method)
  await openCourse(COURSE)
  return buyer
}

/** After a purchase the page of the course opens anew, and shows the buyer's teaching assistant. */
export async function isAssistantShown(): Promise<boolean> {
  await advanceTime(1600)
  return getCoursePage().assistantPopup.card.value !== undefined
}

/** After this time the server would know of any money. */
export const waitForServer = () => advanceTime(MAX_SERVER_DELAY_MS)

/**
 * Pays for the course, while every response is lost that could tell the app. The buyer closes the notice that the result isn't
 * known, and the network works again.
 */
export async function buyCourseWithLostResult(buyer: Buyer, method: PaymentMethod) {
  const restoreNetwork = buyer.loseResponses(...PAY_REQUESTS, 'orderPayQuery', 'getCourseDetail')
  await buyer.buyCourse()
  await buyer.payInChannel()
  if (method !== 'COINS') {
    if (method !== 'CARD') await returnToApp()
    await advanceTime(3000)
    expect(getPaymentNotice()).toEqual({ outcome: 'unknown', product: buyer.getFirstOrderTitle() })
    await tapButton('稍后再说')
  }
  expect(getBuyStatus()).toBe(NOT_BOUGHT)
  restoreNetwork()
}
