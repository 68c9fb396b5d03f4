/** How users enroll in a period on the mock server, and fill in their enrollment profile. */

import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { payOrder, type Order } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'
import { EXAM_PERIOD_ID, UPCOMING_PERIOD_ID } from './seedData'

/** Creates an order for a period. The server also calls it an activity, and sells it like any practical class. */
const createOrder = (userId: number, activityId: number): Order => ({
  userId,
  kind: 'practicalClass',
  details: { activityId },
  state: 'unpaid',
  // The other fields make no difference here.
  id: 1,
  orderNo: '1',
  productId: 1,
  title: '',
  price: 100,
  beans: 0,
  createdAt: 1,
})

test('paying for a period enrolls the user, but the learning days are locked until the period starts', async () => {
  const db = new Database()
  const { userId } = getSeedUser(db, 'newcomer')
  payOrder(db, createOrder(userId, UPCOMING_PERIOD_ID))

  const callApi = createApiClient('newcomer', db)
  const overview = await callApi('getZarvicLearningOverview', { activityId: UPCOMING_PERIOD_ID })
  expect(overview.currentLearningDayId).toBeUndefined()
  expect(overview.learningDays?.[0].status).toBe('LOCKED')
})

test('the numbers in an enrollment profile may have spaces around them', async () => {
  const callApi = createApiClient('main')
  const text = '文字' // The server requires these answers, but accepts any text.
  const profile = await callApi('saveZarvicProfile', {
    activityId: EXAM_PERIOD_ID,
    name: text,
    teacher: text,
    occupation: text,
    family: text,
    firstSession: text,
    problem: text,
    expectation: text,
    age: ' 35 ',
    repeatCount: '0',
  })
  expect(profile.age).toBe(35)
})
