import { expect } from 'vitest'
import { MAX_SERVER_DELAY_MS } from '@/services/purchase/paymentDeadlines'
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

/** The requests that pay with a bank card and with coins. Their responses contain the result. */
export const PAY_REQUESTS = ['payConfirm', 'buyRightnow']

export async function startOnCourse(method: PaymentMethod): Promise<Buyer> {
  const buyer = await createBuyer(method)
  await openCourse(COURSE)
  return buyer
}

/**
 * After a purchase, a new page of the course replaces the old one, and shows the buyer's teaching assistant. Waits for the new
 * page, and returns whether it shows the assistant.
 */
export async function isAssistantShown(): Promise<boolean> {
  await advanceTime(1600)
  return getCoursePage().assistantPopup.card.value !== undefined
}

/** Waits so long that the server knows of every payment that was made before. */
export const waitForServer = () => advanceTime(MAX_SERVER_DELAY_MS)

/**
 * Pays for the course, while all responses are lost from which the app could learn the result. Then the buyer closes the notice
 * that the result isn't known, and the network works again.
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
