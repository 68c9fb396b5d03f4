/** The sales reports of a salesperson contain the tickets that their customers have paid for. */

import { beforeEach, expect, test } from 'vitest'
import { INTRO_STATUS } from '../../src/apis/records/classSignUp'
import { ACTIVITY_TYPE } from '../../src/apis/records/tickets'
import { PARTICIPANT_MODE } from '../../src/apis/records/trainingOrders'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from '../training/newPeople'

let db: Database
// Both tests search for the same buyer, so a shared database would let the paid order of one
// appear in the other.
beforeEach(() => {
  db = new Database()
})

const BUYER = { name: NEW_BUYER.name, idCard: NEW_BUYER.idCard, telephone: '13800001015' }

/**
 * Has to be called inside a test, because the clients take the `db` that `beforeEach` has just
 * created.
 */
const createClients = () => ({
  callAsBuyer: createApiClient('newcomer', db),
  callAsSalesperson: createApiClient('salesperson', db),
})
/**
 * Links an order to the salesperson. The ticket order sends this id as `recommendId`, the class
 * order as `professorId`.
 */
const getSalespersonId = () => getSeedUser(db, 'salesperson').userId

/** Confirms the payment of the latest order, as a payment service would do. */
const payLatestOrder = () => payOrder(db, getOrders(db).at(-1)!)

test('the report of a training contains a ticket once it is paid', async () => {
  const { callAsBuyer, callAsSalesperson } = createClients()
  const ticketId = TRAINING_ID.ON_SALE
  // A function rather than a stored result, since the report is loaded again after the payment.
  // The search by name keeps the sales to other people out of the comparison.
  const loadSales = () => callAsSalesperson('trainingRenderSalesPageView', { ticketId, searchField: BUYER.name })
  await callAsBuyer('trainingGenerateOrder', {
    ...BUYER,
    ticketId,
    type: PARTICIPANT_MODE.BUYER,
    recommendId: getSalespersonId(),
  })
  // Shows that the payment, and not the order itself, puts the ticket on the report.
  expect(await loadSales()).toEqual([])
  payLatestOrder()
  // The array has to match in length too, so a ticket that is listed twice fails here.
  expect(await loadSales()).toMatchObject([{ buyerName: BUYER.name }])
  expect(
    (await callAsBuyer('courseBuyLog')).resultList,
    'tickets are missing from the list of courses and columns',
  ).toEqual([])
})

test('the report of a class contains a ticket once it is paid, and the salesperson earns 20%', async () => {
  const { callAsBuyer, callAsSalesperson } = createClients()
  const price = 2980
  const activityId = OFFLINE_ACTIVITY_ID.NEXT
  // The server calls a class a strategy, and each date of the class an activity. Some endpoints expect the misspelled
  // names.
  const activity = {
    strategyId: OFFLINE_STRATEGY_ID,
    activityId,
    activiteId: activityId,
    activiteType: ACTIVITY_TYPE.OFFLINE,
  }
  // Takes the same `activity` as the order below, so that the report covers the date that the
  // buyer chooses.
  const loadSales = () => callAsSalesperson('renderSalesPageView', { ...activity, searchField: BUYER.name })
  await callAsBuyer('actualCombatClassCreateOrder', {
    ...activity,
    name: BUYER.name,
    telephone: BUYER.telephone,
    idNumber: BUYER.idCard,
    professorId: getSalespersonId(),
    payType: INTRO_STATUS.BUY_TICKET, // The status of the class page is also the type of the payment.
    price,
  })
  expect(await loadSales()).toEqual([])
  payLatestOrder()
  expect(await loadSales()).toMatchObject([{ payAmount: price }])
  // The profit is searched by telephone number, not by name, so the order has to carry the same
  // number.
  const { profitPojoList } = await callAsSalesperson('practiceProfitList', { searchKey: BUYER.telephone })
  // 20% of 2980 is 596. The server sends the amount as text with two decimals, so it is compared
  // as a string.
  expect(profitPojoList).toMatchObject([{ money: '596.00', activityId }])
  expect(
    (await callAsBuyer('courseBuyLog')).resultList,
    'tickets are missing from the list of courses and columns',
  ).toEqual([])
})
