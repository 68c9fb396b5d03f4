/** How the mock server handles new orders for trainings. */

import { beforeEach, describe, expect, test } from 'vitest'
import { BUY_MESSAGE } from '@/apis/records/training'
import { IDENTITY_ERROR, TRAINING_ERROR } from '@/apis/records/trainingOrders'
import { Database } from '../../server/core/database'
import { getOrders } from '../../server/database/payment/orders'
import { TIME_TO_PAY_MS } from '../../server/database/payment/timeToPay'
import { getTickets } from '../../server/database/training/tickets'
import { getTraining } from '../../server/database/training/trainings'
import { EXAM_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'
import { createTicketBuyer, getIdentity, toCompanionFields } from './ticketBuyer'

const { ON_SALE, EXAM } = TRAINING_ID

/** The price for one person, in yuan. */
const ON_SALE_PRICE = 1980

let db: Database
let buyer: ReturnType<typeof createTicketBuyer>
beforeEach(() => {
  db = new Database()
  buyer = createTicketBuyer(db)
})

test('a user who has bought an exam can buy another one until that is sold out', async () => {
  // There are two exams: the user `main` has bought the first one, and there is one ticket for the second one.
  const training = getTraining(db, EXAM)
  const boughtExam = training.items!.find(({ id }) => id === EXAM_ID.HEALTH_BASIC)!
  const otherExam = { ...boughtExam, id: EXAM_ID.NUTRITION, capacity: 1 }
  training.items = [boughtExam, otherExam]
  training.formFields = [] // The order below needs no photos.

  const callApiAsMain = createApiClient('main', db)
  const getBuyMessage = async () =>
    (await callApiAsMain('getTrainingTicketUserStatus', { trainingTicketId: EXAM })).buyMessage
  expect(await getBuyMessage()).toBe(BUY_MESSAGE.BUY)
  await buyer.placeOrder(EXAM, { ticketItemIds: otherExam.id }) // Another user takes the last ticket.
  expect(await getBuyMessage()).toBe(BUY_MESSAGE.BOUGHT)
})

describe('unpaid orders', () => {
  const now = Date.now()
  beforeEach(() => {
    db.now = () => now // Stops the clock, so that the remaining time is exact.
  })

  test('an unpaid order is replaced by the next order', async () => {
    const ticketsLeft = await buyer.countTicketsLeft(ON_SALE)
    await buyer.placeOrder(ON_SALE)
    const nextOrder = await buyer.placeOrder(ON_SALE, toCompanionFields(getIdentity(db, 'teamLeader')))
    expect(nextOrder.totalPrice).toBe(2 * ON_SALE_PRICE)
    expect(await buyer.getUnpaidOrder(ON_SALE)).toMatchObject({ orderNum: nextOrder.orderCode })
    expect(await buyer.countTicketsLeft(ON_SALE)).toBe(ticketsLeft - 2)
  })

  test('an unpaid order reserves its ticket until it expires, and cannot be paid after that', async () => {
    const ticketsLeft = await buyer.countTicketsLeft(ON_SALE)
    const { orderCode } = await buyer.placeOrder(ON_SALE)
    expect(await buyer.getStatus(ON_SALE)).toMatchObject({ surplusTime: TIME_TO_PAY_MS / 1000 })
    expect(await buyer.countTicketsLeft(ON_SALE)).toBe(ticketsLeft - 1)

    db.now = () => now + TIME_TO_PAY_MS
    expect(await buyer.countTicketsLeft(ON_SALE)).toBe(ticketsLeft)
    expect(await buyer.getUnpaidOrder(ON_SALE)).toMatchObject({ orderNum: orderCode, surplusTime: 0 })
    await expect(buyer.callApi('callWeixin', { orderCode })).rejects.toMatchObject({ msg: '订单已关闭，请重新下单' })
  })
})

describe('rejected orders', () => {
  /** Somebody who has a ticket for `ON_SALE` in the seed data. */
  const getTicketHolder = () => getIdentity(db, 'certifiedExaminee')

  // The app handles these problems itself, so the server responds with a code, and not with an error.
  test.each([
    {
      reason: 'the training is sold out',
      response: { code: TRAINING_ERROR.SOLD_OUT },
      placeOrder: () => buyer.placeOrder(TRAINING_ID.SOLD_OUT),
    },
    {
      reason: 'the identity number belongs to another name',
      response: { type: IDENTITY_ERROR.BUYER_MISMATCH },
      placeOrder: () => buyer.placeOrder(ON_SALE, { idCard: getTicketHolder().idCard }),
    },
    {
      reason: 'the buyer takes part already',
      response: { type: IDENTITY_ERROR.BUYER_USED },
      placeOrder: () => buyer.placeOrder(ON_SALE, getTicketHolder()),
    },
    {
      reason: "the companion's identity number belongs to another name",
      response: { type: IDENTITY_ERROR.COMPANION_MISMATCH },
      placeOrder: () => buyer.placeOrder(ON_SALE, toCompanionFields({ ...getTicketHolder(), name: '别人' })),
    },
    {
      reason: 'the companion takes part already',
      response: { type: IDENTITY_ERROR.COMPANION_USED },
      placeOrder: () => buyer.placeOrder(ON_SALE, toCompanionFields(getTicketHolder())),
    },
  ])('an order is not stored if $reason', async ({ response, placeOrder }) => {
    expect(await placeOrder()).toEqual(response)
    expectNothingStored()
  })

  // For these, the app shows the message of the server's error.
  test.each([
    {
      reason: 'the sale has not started',
      msg: '活动尚未开始报名',
      placeOrder: () => buyer.placeOrder(TRAINING_ID.SALE_NOT_STARTED),
    },
    {
      reason: 'the price has changed since the user saw it',
      msg: '价格已变化，请重新确认',
      // This is the price for alumni. The user isn't one, and pays 2980.
      placeOrder: () => buyer.placeOrder(TRAINING_ID.AI_COURSE, { expectedTotalPrice: 2580 }),
    },
    {
      reason: 'the identity number is missing',
      msg: '请完整填写报名信息',
      placeOrder: () => buyer.placeOrder(ON_SALE, { idCard: undefined }),
    },
    {
      reason: 'it is for lodging, and the user has no ticket',
      msg: '请先支付实训营门票',
      placeOrder: () => buyer.callApi('createTrainAccMealOrder', { ticketId: ON_SALE }),
    },
  ])('an order is not stored if $reason', async ({ msg, placeOrder }) => {
    await expect(placeOrder()).rejects.toMatchObject({ msg })
    expectNothingStored()
  })

  function expectNothingStored() {
    expect(getOrders(db).filter(({ userId }) => userId === buyer.userId)).toEqual([])
    expect(getTickets(db).filter(({ order }) => order.userId === buyer.userId)).toEqual([])
  }
})
