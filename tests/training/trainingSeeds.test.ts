import { describe, expect, test } from 'vitest'
import { BUY_MESSAGE, ORDER_STATUS } from '@/apis/records/training'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'

/** The first user has a training for each state that the app can show. */
describe('the seed data of the first user', () => {
  const callApi = createApiClient('main')

  test.each([
    { trainingId: TRAINING_ID.ON_SALE, buyMessage: BUY_MESSAGE.BUY },
    { trainingId: TRAINING_ID.BOUGHT_ALONE, buyMessage: BUY_MESSAGE.ADD_COMPANION },
    { trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, buyMessage: BUY_MESSAGE.BOUGHT },
    { trainingId: TRAINING_ID.SOLD_OUT, buyMessage: BUY_MESSAGE.SOLD_OUT },
    { trainingId: TRAINING_ID.REFUNDED, buyMessage: BUY_MESSAGE.REFUNDED },
    { trainingId: TRAINING_ID.PAST, buyMessage: BUY_MESSAGE.CLOSED },
  ])('contains a ticket with the buy button "$buyMessage"', async ({ trainingId, buyMessage }) => {
    const status = await callApi('getTrainingTicketUserStatus', { trainingTicketId: trainingId })
    expect(status.buyMessage).toBe(buyMessage)
  })

  test.each([
    { state: 'unpaid', trainingId: TRAINING_ID.UNPAID, orderStatus: ORDER_STATUS.UNPAID },
    {
      state: 'paid, with a companion who was added later and is unpaid',
      trainingId: TRAINING_ID.COMPANION_UNPAID,
      orderStatus: ORDER_STATUS.COMPANION_UNPAID,
    },
  ])('contains an order that is $state', async ({ trainingId, orderStatus }) => {
    const order = await callApi('getUnpaidOrder', { trainingTicketId: trainingId, orderStatus: 0 })
    expect(order.orderStatus).toBe(orderStatus)
  })

  test.each([
    { state: 'paid', trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, orderStatus: ORDER_STATUS.PAID },
    { state: 'refunded', trainingId: TRAINING_ID.REFUNDED, orderStatus: ORDER_STATUS.REFUNDED },
    {
      state: 'partly refunded',
      trainingId: TRAINING_ID.COMPANION_REFUNDED,
      orderStatus: ORDER_STATUS.PARTLY_REFUNDED,
    },
  ])('contains an order that is $state', async ({ trainingId, orderStatus }) => {
    const order = await callApi('getUnpaidOrder', { trainingTicketId: trainingId, orderStatus: 1 })
    expect(order.orderStatus).toBe(orderStatus)
  })
})
