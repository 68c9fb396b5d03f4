/** The sales reports of a salesperson contain the tickets that their customers have paid. */

import { beforeEach, expect, test } from 'vitest'
import { INTRO_STATUS } from '../../src/apis/records/tickets'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { OFFLINE_ACTIVITY_ID } from '../../server/database/practice/activitySeeds'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from '../training/newPeople'

let db: Database
beforeEach(() => {
  db = new Database()
})

const { name, idCard } = NEW_BUYER
const telephone = '13800001015'

function createClients() {
  const salespersonId = getSeedUser(db, 'salesperson').userId
  return {
    callAsBuyer: createApiClient('newcomer', db),
    callAsSeller: createApiClient('salesperson', db),
    salespersonId,
  }
}

/** Confirms the payment of the latest order, as a payment service would do. */
const payLatestOrder = () => payOrder(db, getOrders(db).at(-1)!)

test('the report of a training contains a ticket once it is paid', async () => {
  const { callAsBuyer, callAsSeller, salespersonId } = createClients()
  const ticketId = TRAINING_ID.ON_SALE
  const loadSales = () => callAsSeller('trainingRenderSalesPageView', { ticketId, searchField: name })
  await callAsBuyer('trainingGenerateOrder', {
    name,
    telephone,
    idCard,
    ticketId,
    type: 1,
    recommendId: salespersonId,
  })
  expect(await loadSales()).toEqual([])
  payLatestOrder()
  expect(await loadSales()).toMatchObject([{ buyerName: name }])
  expect((await callAsBuyer('courseBuyLog')).resultList, 'courses and columns').toEqual([])
})

test('the report of a class contains a ticket once it is paid, and the salesperson earns 20%', async () => {
  const { callAsBuyer, callAsSeller, salespersonId } = createClients()
  const price = 2980
  const activityId = OFFLINE_ACTIVITY_ID.NEXT
  // Some endpoints spell the id and the type of an activity in another way.
  const activity = { strategyId: OFFLINE_STRATEGY_ID, activityId, activiteId: activityId, activiteType: 1 }
  const loadSales = () => callAsSeller('renderSalesPageView', { ...activity, searchField: name })
  await callAsBuyer('actualCombatClassCreateOrder', {
    ...activity,
    name,
    telephone,
    idNumber: idCard,
    professorId: salespersonId,
    payType: INTRO_STATUS.BUY_TICKET,
    price,
  })
  expect(await loadSales()).toEqual([])
  payLatestOrder()
  expect(await loadSales()).toMatchObject([{ payAmount: price }])
  const { profitPojoList } = await callAsSeller('practiceProfitList', { searchKey: telephone })
  expect(profitPojoList).toMatchObject([{ money: '596.00', activityId }])
  expect((await callAsBuyer('courseBuyLog')).resultList, 'courses and columns').toEqual([])
})
