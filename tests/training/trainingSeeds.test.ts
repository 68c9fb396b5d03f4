/** The user `main` finds trainings and orders in every state that the app can show. */

import { describe, expect, test } from 'vitest'
import { BUY_MESSAGE } from '@/apis/records/training'
import { ORDER_STATUS } from '@/apis/records/trainingOrders'
import { TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'

describe('the seed data of the user `main`', () => {
  // Both tables of cases share this client, so each case looks at the seeded orders of the same
  // user.
  const callApi = createApiClient('main')

  // Each row pairs a seeded training with the label expected on its buy button. A user who bought
  // alone is offered a companion's ticket, while one who bought with a companion only sees that
  // the training is bought. Changing the state of one of these seeds breaks its row.
  test.each([
    { trainingId: TRAINING_ID.ON_SALE, buyMessage: BUY_MESSAGE.BUY },
    { trainingId: TRAINING_ID.BOUGHT_ALONE, buyMessage: BUY_MESSAGE.ADD_COMPANION },
    { trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, buyMessage: BUY_MESSAGE.BOUGHT },
    { trainingId: TRAINING_ID.SOLD_OUT, buyMessage: BUY_MESSAGE.SOLD_OUT },
    { trainingId: TRAINING_ID.REFUNDED, buyMessage: BUY_MESSAGE.REFUNDED },
    { trainingId: TRAINING_ID.PAST, buyMessage: BUY_MESSAGE.CLOSED },
  ])('the seed data contains a training with the buy button "$buyMessage"', async ({ trainingId, buyMessage }) => {
    const status = await callApi('getTrainingTicketUserStatus', { trainingTicketId: trainingId })
    expect(status.buyMessage).toBe(buyMessage)
  })

  // `isPaid` chooses which kind of order is requested, and `status` is the answer expected. An
  // order whose companion hasn't paid is found among the unpaid ones, although its buyer has paid.
  // Refunded and partly refunded orders are found among the paid ones.
  test.each([
    { state: 'unpaid', trainingId: TRAINING_ID.UNPAID, isPaid: false, status: ORDER_STATUS.UNPAID },
    {
      state: 'paid, with a companion who was added later and is unpaid',
      trainingId: TRAINING_ID.COMPANION_UNPAID,
      isPaid: false,
      status: ORDER_STATUS.COMPANION_UNPAID,
    },
    { state: 'paid', trainingId: TRAINING_ID.BOUGHT_WITH_COMPANION, isPaid: true, status: ORDER_STATUS.PAID },
    { state: 'refunded', trainingId: TRAINING_ID.REFUNDED, isPaid: true, status: ORDER_STATUS.REFUNDED },
    {
      state: 'partly refunded',
      trainingId: TRAINING_ID.COMPANION_REFUNDED,
      isPaid: true,
      status: ORDER_STATUS.PARTLY_REFUNDED,
    },
  ])('the seed data contains an order that is $state', async ({ trainingId, isPaid, status }) => {
    // In spite of its name, this endpoint also returns paid orders. In the request, `orderStatus` chooses between them,
    // and in the response, it is one of `ORDER_STATUS`.
    const order = await callApi('getUnpaidOrder', { trainingTicketId: trainingId, orderStatus: isPaid ? 1 : 0 })
    // The number sent and the one returned have different meanings: for the refunded order, the
    // request holds 1, and the response must hold `ORDER_STATUS.REFUNDED`.
    expect(order.orderStatus).toBe(status)
  })
})
