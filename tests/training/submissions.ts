import type { Page } from '@playwright/test'
import { REFUND_STATUS } from '../../src/apis/records/electronicTickets.ts'
import type { Database } from '../../server/core/database.ts'
import { getSeedUser } from '../../server/core/users.ts'
import { getOrders } from '../../server/database/payment/orders.ts'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds.ts'
import { findValidElectronicTicket } from '../../server/training/electronicTickets.ts'
import { REFRESHER_ID } from '../../server/training/refresherCourses.ts'
import { getButtonAnywhere, getTopPage, tap } from '../support/pageActions.ts'
import { profilePage } from '../support/routes.ts'
import { defineSubmissions } from '../support/defineSubmissions.ts'
import { electronicTicketPage } from './routes.ts'

const getUserId = (db: Database) => getSeedUser(db, 'main').userId

function countClosedOrders(db: Database, kind: 'training' | 'electronicTicket'): number {
  const ownOrders = getOrders(db).filter((order) => order.kind === kind && order.userId === getUserId(db))
  return ownOrders.filter(({ state }) => state === 'closed').length
}

function hasAppliedForRefund(db: Database): boolean {
  const ticket = findValidElectronicTicket(db, getUserId(db), REFRESHER_ID.BOUGHT)
  return ticket?.refundStatus === REFUND_STATUS.APPLIED
}

/** A cancellation has no form to fill in. */
const waitForCancelButton = (page: Page) => getButtonAnywhere(page, '取消订单').waitFor()

export default defineSubmissions([
  {
    title: 'an application for a refund',
    path: profilePage(`ticketForm/TicketForm?id=${REFRESHER_ID.BOUGHT}`),
    fillForm: (page) => getTopPage(page).getByRole('textbox').fill('临时要出差'),
    submit: (page) => tap(page, '提交'),
    endpoint: 'refundTicket',
    countReceived: (db) => Number(hasAppliedForRefund(db)),
    draftText: '临时要出差',
  },
  {
    title: 'the cancellation of an unpaid order for a training',
    path: profilePage(`myNewTickets/MyNewTickets?id=${TRAINING_ID.COMPANION_UNPAID}&type=purchase`),
    fillForm: waitForCancelButton,
    submit: (page) => tap(page, '取消订单'),
    endpoint: 'closeOrder',
    countReceived: (db) => countClosedOrders(db, 'training'),
    hasNoInput: true,
  },
  {
    title: 'the cancellation of an unpaid order for an electronic ticket',
    path: electronicTicketPage(REFRESHER_ID.UNPAID),
    fillForm: waitForCancelButton,
    submit: (page) => tap(page, '取消订单'),
    endpoint: 'closeTicketOrder',
    countReceived: (db) => countClosedOrders(db, 'electronicTicket'),
    hasNoInput: true,
  },
])
