import { beforeEach, describe, expect, test } from 'vitest'
import {
  BUY_MESSAGE,
  IDENTITY_ERROR,
  ORDER_STATUS,
  PARTICIPANTS,
  PERSON_STATUS,
  TRAINING_ERROR,
} from '@/apis/records/training'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { TIME_TO_PAY_MS } from '../../server/database/payment/timeToPay'
import { findIdentity, type Identity } from '../../server/database/training/identities'
import { getUserTickets, refundTrainingTicket } from '../../server/database/training/tickets'
import { getTraining } from '../../server/database/training/trainings'
import { EXAM_ID, OPTION_ID, TRAINING_ID } from '../../server/database/training/trainingSeeds'
import { createApiClient } from '../support/apiClient'
import { NEW_BUYER } from './newPeople'

const { ON_SALE, SUMMIT } = TRAINING_ID
const REQUESTED_STATUS = { UNPAID: 0, PAID: 1 }
/** The price of the ticket `ON_SALE` for one person, in yuan. */
const PRICE = 1980

let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  callApi = createApiClient('newcomer', db)
})

const placeOrder = (ticketId: number, fields = {}) =>
  callApi('trainingGenerateOrder', {
    ticketId,
    type: PARTICIPANTS.BUYER,
    ...NEW_BUYER,
    telephone: getSeedUser(db, 'newcomer').telephone,
    ...fields,
  })
const toCompanionFields = ({ name, idCard }: Identity) => ({
  type: PARTICIPANTS.BUYER_AND_COMPANION,
  colleaguesName: name,
  colleaguesIdCard: idCard,
  colleaguesTelephone: '13900000000',
})
const getIdentity = (user: SeedUserKey) => findIdentity(db, getSeedUser(db, user).userId)!
const getUserStatus = (trainingTicketId: number) => callApi('getTrainingTicketUserStatus', { trainingTicketId })
const countTicketsLeft = async (trainingTicketId: number) =>
  (await callApi('getTrainingTicketDetail', { trainingTicketId })).surplusCount!
const getOrder = (trainingTicketId: number, orderStatus: number, orderId?: number) =>
  callApi('getUnpaidOrder', { trainingTicketId, orderStatus, orderId })

function pay(orderId: number | undefined) {
  const order = getOrders(db).find(({ id }) => id === orderId)!
  payOrder(db, order)
}

describe('the seed data of the first user', () => {
  beforeEach(() => {
    callApi = createApiClient('main', db)
  })

  test.each([
    { ticketId: TRAINING_ID.ON_SALE, buyMessage: BUY_MESSAGE.BUY },
    { ticketId: TRAINING_ID.BOUGHT_ALONE, buyMessage: BUY_MESSAGE.ADD_COMPANION },
    { ticketId: TRAINING_ID.BOUGHT_WITH_COMPANION, buyMessage: BUY_MESSAGE.BOUGHT },
    { ticketId: TRAINING_ID.SOLD_OUT, buyMessage: BUY_MESSAGE.SOLD_OUT },
    { ticketId: TRAINING_ID.REFUNDED, buyMessage: BUY_MESSAGE.REFUNDED },
    { ticketId: TRAINING_ID.PAST, buyMessage: BUY_MESSAGE.CLOSED },
  ])('contains a ticket with the buy button "$buyMessage"', async ({ ticketId, buyMessage }) => {
    expect(await getUserStatus(ticketId)).toMatchObject({ buyMessage })
  })

  const { UNPAID, PAID } = REQUESTED_STATUS
  test.each([
    { state: 'unpaid', ticketId: TRAINING_ID.UNPAID, requested: UNPAID, orderStatus: ORDER_STATUS.UNPAID },
    {
      state: 'paid apart from the companion',
      ticketId: TRAINING_ID.COMPANION_UNPAID,
      requested: UNPAID,
      orderStatus: ORDER_STATUS.COMPANION_UNPAID,
    },
    { state: 'paid', ticketId: TRAINING_ID.BOUGHT_WITH_COMPANION, requested: PAID, orderStatus: ORDER_STATUS.PAID },
    { state: 'refunded', ticketId: TRAINING_ID.REFUNDED, requested: PAID, orderStatus: ORDER_STATUS.REFUNDED },
    {
      state: 'partly refunded',
      ticketId: TRAINING_ID.COMPANION_REFUNDED,
      requested: PAID,
      orderStatus: ORDER_STATUS.PARTLY_REFUNDED,
    },
  ])('contains an order that is $state', async ({ ticketId, requested, orderStatus }) => {
    expect(await getOrder(ticketId, requested)).toMatchObject({ orderStatus })
  })
})

test('a user who has bought an exam can buy another one until that is sold out', async () => {
  const training = getTraining(db, TRAINING_ID.EXAM)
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
  test('is replaced by the next order, and reserves its tickets until it expires', async () => {
    const now = Date.now()
    db.now = () => now
    const countBefore = await countTicketsLeft(ON_SALE)
    await placeOrder(ON_SALE)
    const order = await placeOrder(ON_SALE, toCompanionFields(getIdentity('teamLeader')))
    expect(order.totalPrice).toBe(2 * PRICE)
    expect(await countTicketsLeft(ON_SALE)).toBe(countBefore - 2)
    expect(await getUserStatus(ON_SALE)).toMatchObject({ surplusTime: TIME_TO_PAY_MS / 1000 })

    db.now = () => now + TIME_TO_PAY_MS
    expect(await countTicketsLeft(ON_SALE)).toBe(countBefore)
    expect(await getOrder(ON_SALE, REQUESTED_STATUS.UNPAID)).toMatchObject({
      orderNum: order.orderCode,
      surplusTime: 0,
    })
    await expect(callApi('callWeixin', { orderCode: order.orderCode })).rejects.toMatchObject({
      msg: '订单已关闭，请重新下单',
    })
  })
})

describe('an order is rejected, and nothing is stored,', () => {
  /** Somebody who has a ticket for the training already. */
  const getParticipant = () => getIdentity('certifiedExaminee')

  test.each([
    {
      reason: 'if the training is sold out',
      code: TRAINING_ERROR.SOLD_OUT,
      place: () => placeOrder(TRAINING_ID.SOLD_OUT),
    },
    {
      reason: 'if the identity number belongs to another name',
      type: IDENTITY_ERROR.BUYER_MISMATCH,
      place: () => placeOrder(ON_SALE, { idCard: getParticipant().idCard }),
    },
    {
      reason: 'if the buyer takes part already',
      type: IDENTITY_ERROR.BUYER_USED,
      place: () => placeOrder(ON_SALE, getParticipant()),
    },
    {
      reason: "if the companion's identity number belongs to another name",
      type: IDENTITY_ERROR.COMPANION_MISMATCH,
      place: () => placeOrder(ON_SALE, toCompanionFields({ ...getParticipant(), name: '别人' })),
    },
    {
      reason: 'if the companion takes part already',
      type: IDENTITY_ERROR.COMPANION_USED,
      place: () => placeOrder(ON_SALE, toCompanionFields(getParticipant())),
    },
  ])('$reason', async ({ code, type, place }) => {
    expect(await place()).toEqual({ code, type })
    await expectNothingStored()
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
  ])('$reason', async ({ msg, place }) => {
    await expect(place()).rejects.toMatchObject({ msg })
    await expectNothingStored()
  })

  async function expectNothingStored() {
    const { userId } = getSeedUser(db, 'newcomer')
    expect(getOrders(db).filter((order) => order.userId === userId)).toEqual([])
    expect(await getUserStatus(ON_SALE)).toMatchObject({ hasPaidTicket: false })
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
  const { trainingOrderInfoList } = await getOrder(SUMMIT, REQUESTED_STATUS.PAID, oldOrder.orderId)
  expect(trainingOrderInfoList).toMatchObject([{ orderStatus: PERSON_STATUS.UPGRADED }])
})

test('a refunded ticket is for sale again, and a refund of the whole order shows the total amount', async () => {
  const countBefore = await countTicketsLeft(ON_SALE)
  const order = await placeOrder(ON_SALE, toCompanionFields(getIdentity('teamLeader')))
  pay(order.orderId)
  const [buyerTicket, companionTicket] = getUserTickets(db, getSeedUser(db, 'newcomer').userId, ON_SALE, 'valid')

  refundTrainingTicket(db, companionTicket)
  expect(await getOrder(ON_SALE, REQUESTED_STATUS.PAID)).toMatchObject({
    orderStatus: ORDER_STATUS.PARTLY_REFUNDED,
    trainingOrderInfoList: [{}, { refundPrice: PRICE }],
  })

  refundTrainingTicket(db, buyerTicket)
  expect(await getOrder(ON_SALE, REQUESTED_STATUS.PAID)).toMatchObject({
    orderStatus: ORDER_STATUS.REFUNDED,
    trainingOrderInfoList: [{ refundPrice: 2 * PRICE }, {}],
  })
  expect(await countTicketsLeft(ON_SALE)).toBe(countBefore)
})
