/**
 * What users can submit on the pages for tickets. `tests/submissions` submits each entry while something goes wrong,
 * such as a lost response.
 */

import type { Page } from '@playwright/test'
import { REFUND_STATUS } from '../../src/apis/records/electronicTickets.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getOrders } from '../../server/database/payment/orders.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { findValidElectronicTicket } from '../../server/training/electronicTickets.ts'
import { REFRESHER_ID } from '../../server/training/refresherCourses.ts'
import { getButtonOnScreen, getTopPage, tap } from '../support/pageActions.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { electronicTicketPage, refundFormPage, unpaidOrderPage } from './routes.ts'

/**
 * Submissions are counted for this user alone, so orders of other users in the same database don't
 * change the counts.
 */
const getUserId = (db: Database) => getSeedUser(db, 'main').userId

/**
 * Both typed into the form and given as `draftText`, so the two must stay the same string.
 */
const REFUND_REASON = '临时要出差'

/** Returns 1 once the server has the application for a refund. */
function countRefundApplications(db: Database): number {
  const ticket = findValidElectronicTicket(db, getUserId(db), REFRESHER_ID.BOUGHT)
  // Without a valid ticket, `ticket` is undefined and the count is 0. As this reads the status of
  // a single ticket, the result never exceeds 1.
  return ticket?.refundStatus === REFUND_STATUS.APPLIED ? 1 : 0
}

/**
 * Counts every closed order of this kind that the user has, including any closed before the test.
 * The kind keeps the two cancellations below apart, since both are read from the same list of
 * orders.
 */
function countClosedOrders(db: Database, kind: 'training' | 'electronicTicket'): number {
  const closedOrders = getOrders(db).filter(({ state }) => state === 'closed')
  return closedOrders.filter((order) => order.kind === kind && order.userId === getUserId(db)).length
}

/** What all cancellations have in common. Their form is only a button. */
const CANCELLATION = {
  // Nothing is filled in, but waiting for the button ensures that the page has rendered before
  // `submit` taps it.
  fillForm: (page: Page) => getButtonOnScreen(page, '取消订单').waitFor(),
  submit: (page: Page) => tap(page, '取消订单'),
  hasNoInput: true,
} as const

export default defineSubmissions([
  {
    title: 'an application for a refund',
    path: refundFormPage(REFRESHER_ID.BOUGHT),
    // Playwright's `fill` fails if the locator matches several elements, so the top page must have
    // exactly one text box.
    fillForm: (page) => getTopPage(page).getByRole('textbox').fill(REFUND_REASON),
    submit: (page) => tap(page, '提交'),
    endpoint: 'refundTicket',
    countSubmissions: countRefundApplications,
    draftText: REFUND_REASON,
  },
  {
    ...CANCELLATION,
    title: 'the cancellation of an unpaid order for a training',
    path: unpaidOrderPage(TRAINING_ID.COMPANION_UNPAID),
    endpoint: 'closeOrder',
    // Closing an order keeps it in the list with the state `closed`, so a successful cancellation
    // raises this count by one.
    countSubmissions: (db) => countClosedOrders(db, 'training'),
  },
  {
    ...CANCELLATION,
    title: 'the cancellation of an unpaid order for an electronic ticket',
    path: electronicTicketPage(REFRESHER_ID.UNPAID),
    endpoint: 'closeTicketOrder',
    countSubmissions: (db) => countClosedOrders(db, 'electronicTicket'),
  },
])
