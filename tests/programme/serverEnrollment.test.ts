/** How users become students of a period on the mock server. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder, type Order } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'
import { EXAM_PERIOD_ID, UPCOMING_PERIOD_ID } from './seedData'

test('paying for a period enrolls the user, whose days are locked until the period starts', async () => {
  const db = new Database()
  const order: Order = {
    id: 1,
    orderNo: '1',
    userId: getSeedUser(db, 'newcomer').userId,
    kind: 'practicalClass',
    productId: UPCOMING_PERIOD_ID,
    title: '',
    price: 100,
    beans: 0,
    state: 'unpaid',
    createdAt: db.now(),
    details: { activityId: UPCOMING_PERIOD_ID },
  }
  getOrders(db).push(order)
  payOrder(db, order)

  const callApi = createApiClient('newcomer', db)
  const overview = await callApi('getZarvicLearningOverview', { activityId: UPCOMING_PERIOD_ID })
  expect(overview.currentLearningDayId).toBeUndefined()
  expect(overview.learningDays?.[0].status).toBe('LOCKED')
})

test('the numbers in an enrollment profile may have spaces around them', async () => {
  const callApi = createApiClient('main')
  const profile = await callApi('saveZarvicProfile', {
    activityId: EXAM_PERIOD_ID,
    name: '文字',
    teacher: '文字',
    occupation: '文字',
    family: '文字',
    firstSession: '文字',
    problem: '文字',
    expectation: '文字',
    age: ' 35 ',
    repeatCount: '0',
  })
  expect(profile.age).toBe(35)
})
