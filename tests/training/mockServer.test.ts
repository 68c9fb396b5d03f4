/** Orders for trainings on the mock server, placed by a user who has no ticket yet. */

import { beforeEach, describe, expect, test } from 'vitest'
import {
  BUY_MESSAGE,
  IDENTITY_ERROR,
  ORDER_STATUS,
  PARTICIPANT_MODE,
  PERSON_STATUS,
  TRAINING_ERROR,
} from '@/apis/records/training'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { TIME_TO_PAY_MS } from '../../server/database/payment/timeToPay'
import { findIdentity, type Identity } from '../../server/database/training/identities'
import { getTickets, getUserTickets, refundTrainingTicket } from '../../server/database/training/tickets'
import { getTraining } from '../../server/database/training/trainings'
import { EXAM_ID, OPTION_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from './newPeople'

const { ON_SALE, SUMMIT, EXAM } = TRAINING_ID
/** In yuan, for one person. */
const ON_SALE_PRICE = 1980

let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  callApi = createApiClient('newcomer', db)
})

const placeOrder = (ticketId: number, fields = {}) =>
  callApi('trainingGenerateOrder', {
    ticketId,
    type: PARTICIPANT_MODE.BUYER,
    ...NEW_BUYER,
    telephone: getSeedUser(db, 'newcomer').telephone,
    ...fields,
  })
const toCompanionFields = ({ name, idCard }: Identity) => ({
  type: PARTICIPANT_MODE.BUYER_AND_COMPANION,
  colleaguesName: name,
  colleaguesIdCard: idCard,
  colleaguesTelephone: '13900000000',
})
const getIdentity = (user: SeedUserKey) => findIdentity(db, getSeedUser(db, user).userId)!
const getUserStatus = (trainingTicketId: number) => callApi('getTrainingTicketUserStatus', { trainingTicketId })
const countTicketsLeft = async (trainingTicketId: number) =>
  (await callApi('getTrainingTicketDetail', { trainingTicketId })).surplusCount!

// Despite its name, the endpoint `getUnpaidOrder` also returns paid orders.
const getUnpaidOrder = (trainingTicketId: number) => callApi('getUnpaidOrder', { trainingTicketId, orderStatus: 0 })
const getPaidOrder = (trainingTicketId: number, orderId?: number) =>
  callApi('getUnpaidOrder', { trainingTicketId, orderStatus: 1, orderId })

function pay(orderId: number | undefined) {
  const order = getOrders(db).find(({ id }) => id === orderId)!
  payOrder(db, order)
}

test('a user who has bought an exam can buy another one until that is sold out', async () => {
  const training = getTraining(db, EXAM)
  // The first user has bought this exam.
  const boughtExam = training.items!.find(({ id }) => id === EXAM_ID.HEALTH_BASIC)!
  const lastExam = { ...boughtExam, id: EXAM_ID.NUTRITION, capacity: 1 }
  Object.assign(training, { items: [boughtExam, lastExam], formFields: [] })
  const getBuyMessage = async () => {
    const status = await createApiClient('main', db)('getTrainingTicketUserStatus', { trainingTicketId: training.id })
    return status.buyMessage
  }
  expect(await getBuyMessage()).toBe(BUY_MESSAGE.BUY)
  await placeOrder(training.id, { ticketItemIds: lastExam.id })
  expect(await getBuyMessage()).toBe(BUY_MESSAGE.BOUGHT)
})

describe('an unpaid order', () => {
  const now = Date.now()
  beforeEach(() => {
    db.now = () => now // Stops the clock, so that the remaining time is exact.
  })

  test('is replaced by the next order', async () => {
    const ticketsLeft = await countTicketsLeft(ON_SALE)
    await placeOrder(ON_SALE)
    const nextOrder = await placeOrder(ON_SALE, toCompanionFields(getIdentity('teamLeader')))
    expect(nextOrder.totalPrice).toBe(2 * ON_SALE_PRICE)
    expect(await getUnpaidOrder(ON_SALE)).toMatchObject({ orderNum: nextOrder.orderCode })
    expect(await countTicketsLeft(ON_SALE)).toBe(ticketsLeft - 2)
  })

  test('reserves its ticket until it expires, and can not be paid after that', async () => {
    const ticketsLeft = await countTicketsLeft(ON_SALE)
    const { orderCode } = await placeOrder(ON_SALE)
    expect(await getUserStatus(ON_SALE)).toMatchObject({ surplusTime: TIME_TO_PAY_MS / 1000 })
    expect(await countTicketsLeft(ON_SALE)).toBe(ticketsLeft - 1)

    db.now = () => now + TIME_TO_PAY_MS
    expect(await countTicketsLeft(ON_SALE)).toBe(ticketsLeft)
    expect(await getUnpaidOrder(ON_SALE)).toMatchObject({ orderNum: orderCode, surplusTime: 0 })
    await expect(callApi('callWeixin', { orderCode })).rejects.toMatchObject({ msg: '订单已关闭，请重新下单' })
  })
})

describe('a rejected order', () => {
  /** Somebody who has a ticket for `ON_SALE` in the seed data. */
  const getTicketHolder = () => getIdentity('certifiedExaminee')

  test.each([
    {
      reason: 'if the training is sold out',
      code: TRAINING_ERROR.SOLD_OUT,
      place: () => placeOrder(TRAINING_ID.SOLD_OUT),
    },
    {
      reason: 'if the identity number belongs to another name',
      type: IDENTITY_ERROR.BUYER_MISMATCH,
      place: () => placeOrder(ON_SALE, { idCard: getTicketHolder().idCard }),
    },
    {
      reason: 'if the buyer takes part already',
      type: IDENTITY_ERROR.BUYER_USED,
      place: () => placeOrder(ON_SALE, getTicketHolder()),
    },
    {
      reason: "if the companion's identity number belongs to another name",
      type: IDENTITY_ERROR.COMPANION_MISMATCH,
      place: () => placeOrder(ON_SALE, toCompanionFields({ ...getTicketHolder(), name: '别人' })),
    },
    {
      reason: 'if the companion takes part already',
      type: IDENTITY_ERROR.COMPANION_USED,
      place: () => placeOrder(ON_SALE, toCompanionFields(getTicketHolder())),
    },
  ])('is not stored $reason', async ({ code, type, place }) => {
    expect(await place()).toEqual({ code, type })
    expectNothingStored()
  })

  test.each([
    {
      reason: 'before the sale',
      msg: '活动尚未开始报名',
      place: () => placeOrder(TRAINING_ID.SALE_NOT_STARTED),
    },
    {
      reason: 'if the price has changed since the user saw it',
      msg: '价格已变化，请重新确认',
      // This is the price for alumni. The user isn't one, and pays 2980.
      place: () => placeOrder(TRAINING_ID.AI_COURSE, { expectedTotalPrice: 2580 }),
    },
    {
      reason: 'if the identity number is missing',
      msg: '请完整填写报名信息',
      place: () => placeOrder(ON_SALE, { idCard: undefined }),
    },
    {
      reason: 'if it is for lodging, and the user has no ticket',
      msg: '请先支付实训营门票',
      place: () => callApi('createTrainAccMealOrder', { ticketId: ON_SALE }),
    },
  ])('is not stored $reason', async ({ msg, place }) => {
    await expect(place()).rejects.toMatchObject({ msg })
    expectNothingStored()
  })

  function expectNothingStored() {
    const { userId } = getSeedUser(db, 'newcomer')
    expect(getOrders(db).filter((order) => order.userId === userId)).toEqual([])
    expect(getTickets(db).filter(({ order }) => order.userId === userId)).toEqual([])
  }
})

test('an upgrade costs the difference, and replaces the old ticket once it is paid', async () => {
  const ORDINARY_PRICE = 680
  const FRONT_ROW_PRICE = 1280
  const oldOrder = await placeOrder(SUMMIT, { ticketItemIds: OPTION_ID.ORDINARY })
  pay(oldOrder.orderId)
  const newOrder = await placeOrder(SUMMIT, {
    ticketItemIds: OPTION_ID.FRONT_ROW,
    upgradeFromOrderId: oldOrder.orderId,
  })
  expect(newOrder.totalPrice).toBe(FRONT_ROW_PRICE - ORDINARY_PRICE)
  expect(await getUserStatus(SUMMIT)).toMatchObject({ currentOrderId: oldOrder.orderId })

  pay(newOrder.orderId)
  expect(await getUserStatus(SUMMIT)).toMatchObject({
    currentOrderPrice: FRONT_ROW_PRICE,
    upgradeableItems: [{ id: OPTION_ID.VIP }],
  })
  const { trainingOrderInfoList } = await getPaidOrder(SUMMIT, oldOrder.orderId)
  expect(trainingOrderInfoList).toMatchObject([{ orderStatus: PERSON_STATUS.UPGRADED }])
})

describe('a refund', () => {
  const refundTickets = (...roles: string[]) => {
    const tickets = getUserTickets(db, getSeedUser(db, 'newcomer').userId, ON_SALE, 'valid')
    for (const ticket of tickets.filter(({ role }) => roles.includes(role))) refundTrainingTicket(db, ticket)
  }
  let ticketsLeft: number
  beforeEach(async () => {
    ticketsLeft = await countTicketsLeft(ON_SALE)
    const order = await placeOrder(ON_SALE, toCompanionFields(getIdentity('teamLeader')))
    pay(order.orderId)
  })

  test('of one ticket is part of the record of its holder', async () => {
    refundTickets('companion')
    const { orderStatus, trainingOrderInfoList } = await getPaidOrder(ON_SALE)
    expect(orderStatus).toBe(ORDER_STATUS.PARTLY_REFUNDED)
    const [buyer, companion] = trainingOrderInfoList!
    expect(buyer.refundPrice).toBeUndefined()
    expect(companion.refundPrice).toBe(ON_SALE_PRICE)
  })

  test("of the whole order is part of the buyer's record, as one amount", async () => {
    refundTickets('buyer', 'companion')
    const { orderStatus, trainingOrderInfoList } = await getPaidOrder(ON_SALE)
    expect(orderStatus).toBe(ORDER_STATUS.REFUNDED)
    expect(trainingOrderInfoList![0].refundPrice).toBe(2 * ON_SALE_PRICE)
  })

  test('makes the tickets available again', async () => {
    refundTickets('buyer', 'companion')
    expect(await countTicketsLeft(ON_SALE)).toBe(ticketsLeft)
  })
})
