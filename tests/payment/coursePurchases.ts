/** Shared steps of the tests of course purchases. The ids come from the seed data of the mock server. */

import { expect } from 'vitest'
import { startAppAsBuyer, type Buyer, type PaymentMethod } from './buyer'
import { getCoursePage, getPaymentNotice, openCourse, tapButton } from './buyerPages'
import { returnToApp } from './simulatedPhone'
import { waitForNextPage, waitForReportTimeout } from './waits'

export const COURSE_ID = 2043
export const OTHER_COURSE_ID = 2044

/** A column is a series of courses that is also sold as a whole. This one contains both courses. */
export const COLUMN_ID = 21

// Values of the course's field `userBuyStatus`. The server calls every user a member.
export const NOT_BOUGHT = 'MEMBER'
export const COURSE_BOUGHT = 'SINGLE'
export const COLUMN_BOUGHT = 'COLUMN'
export const getBuyStatus = () => getCoursePage().courseRequest.data.value?.userBuyStatus

/** Whether the page says that the server still has to confirm a payment, instead of selling the course. */
export const isCourseConfirming = () => getCoursePage().isConfirming.value

/** The endpoints that take the money from a bank card or the coins. Their responses contain the result. */
export const CHARGE_ENDPOINTS = ['payConfirm', 'buyRightnow'] as const

export async function startAppOnCoursePage(method: PaymentMethod): Promise<Buyer> {
  const buyer = await startAppAsBuyer(method)
  await openCourse(COURSE_ID)
  return buyer
}

/**
 * Waits for the next page, and returns whether it shows the buyer's teaching assistant. This proves that a purchase is
 * complete: a new page of the course then replaces the old one, and shows the assistant.
 */
export async function isAssistantShownOnNextPage(): Promise<boolean> {
  await waitForNextPage()
  return getCoursePage().assistantPopup.card.value !== undefined
}

/**
 * Pays for the course, while the network loses every response that would tell the app the result. Then the buyer closes
 * the notice that the result isn't known, and the network works again.
 */
export async function buyCourseWithLostResult(buyer: Buyer) {
  const restoreNetwork = buyer.server.loseResponses(...CHARGE_ENDPOINTS, 'orderPayQuery', 'getCourseDetail')
  await buyer.buyCourse()
  await buyer.payWithoutReport()
  // About coins, only a toast says that the result isn't known.
  if (buyer.paymentMethod !== 'COINS') await closeUnknownResultNotice(buyer)
  expect(getBuyStatus()).toBe(NOT_BOUGHT)
  restoreNetwork()
}

async function closeUnknownResultNotice(buyer: Buyer) {
  if (buyer.paymentMethod !== 'CARD') await returnToApp() // The card page is in the app.
  await waitForReportTimeout()
  expect(getPaymentNotice()).toEqual({ outcome: 'unknown', product: buyer.getFirstOrderTitle() })
  await tapButton('稍后再说')
}
