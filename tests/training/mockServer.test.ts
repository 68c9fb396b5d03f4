import { expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { orders, payOrder } from '../../server/database/payment/orders'
import { findIdentity, addCheckCharacter } from '../../server/database/training/identities'
import { refundTrainingTicket, TIME_TO_PAY_MS, getUserTickets } from '../../server/database/training/tickets'
import { createApiClient } from '../support/apiClient'

const NEWCOMER = { name: '苏小满', idCard: addCheckCharacter('11010119900307102'), telephone: '13800001015' }

function member(place = 15) {
  const db = new Database()
  const callApi = createApiClient(place, db)
  return {
    db,
    callApi,
    order: (ticketId: number, more = {}) =>
      callApi('trainingGenerateOrder', { ticketId, type: 1, ...NEWCOMER, ...more }),
    status: (trainingTicketId: number) => callApi('getTrainingTicketUserStatus', { trainingTicketId }),
    left: async (trainingTicketId: number) =>
      (await callApi('getTrainingTicketDetail', { trainingTicketId })).surplusCount!,
    pay: (id?: number) =>
      payOrder(
        db,
        orders(db).find((one) => one.id === id)!,
      ),
  }
}
const companion = ({ name, idCard }: { name: string; idCard: string }) => ({
  type: 2,
  colleaguesName: name,
  colleaguesIdCard: idCard,
  colleaguesTelephone: '13900000000',
})

test('the first member meets every buy status and order state', async () => {
  const { callApi, status } = member(0)
  const messages = await Promise.all([81, 82, 83, 85, 88, 90].map(async (id) => (await status(id)).buyMessage))
  expect(messages).toEqual(['立即购买', '添加同行人', '已购买', '已售罄', '已退款', '活动已关闭'])
  const state = async (trainingTicketId: number, orderStatus: number) =>
    (await callApi('getUnpaidOrder', { trainingTicketId, orderStatus })).orderStatus
  expect(await Promise.all([state(86, 0), state(87, 0), state(83, 1), state(88, 1), state(89, 1)])).toEqual([
    0, 1, 2, 3, 4,
  ])
})

test('an order holds its places until it runs out', async () => {
  const { db, order, left, status, callApi } = member()
  const now = Date.now()
  db.now = () => now
  const before = await left(81)
  await order(81)
  const placed = await order(81, companion(findIdentity(db, 1002)!))
  expect([placed.totalPrice, await left(81), (await status(81)).surplusTime]).toEqual([3960, before - 2, 1800])
  db.now = () => now + TIME_TO_PAY_MS
  expect(await left(81)).toBe(before)
  expect(await callApi('getUnpaidOrder', { trainingTicketId: 81, orderStatus: 0 })).toMatchObject({
    orderNum: placed.orderCode,
    surplusTime: 0,
  })
  await expect(callApi('callWeixin', { orderCode: placed.orderCode })).rejects.toMatchObject({
    msg: '订单已关闭，请重新下单',
  })
})

test('what may not be ordered is refused, and leaves no order', async () => {
  const { db, order, callApi, status } = member()
  const signedUp = findIdentity(db, 1012)!
  expect(await order(85)).toEqual({ code: 350068 })
  expect(await order(81, { idCard: signedUp.idCard })).toEqual({ type: 1 })
  expect(await order(81, signedUp)).toEqual({ type: 2 })
  expect(await order(81, companion({ ...signedUp, name: '别人' }))).toEqual({ type: 3 })
  expect(await order(81, companion(signedUp))).toEqual({ type: 4 })
  await expect(order(84)).rejects.toMatchObject({ msg: '活动尚未开始报名' })
  await expect(order(95, { expectedTotalPrice: 2580 })).rejects.toMatchObject({ msg: '价格已变化，请重新确认' })
  await expect(callApi('createTrainAccMealOrder', { ticketId: 81 })).rejects.toMatchObject({
    msg: '请先支付实训营门票',
  })
  expect(orders(db).filter(({ userId }) => userId === 1016)).toEqual([])
  expect(await status(81)).toMatchObject({ hasPaidTicket: false })
})

test('an upgrade costs the difference, and replaces the ticket once it is paid', async () => {
  const { order, pay, status, callApi } = member()
  const first = await order(75, { ticketItemIds: 11 })
  pay(first.orderId)
  const second = await order(75, { ticketItemIds: 12, upgradeFromOrderId: first.orderId })
  expect([second.totalPrice, (await status(75)).currentOrderId]).toEqual([600, first.orderId])
  pay(second.orderId)
  expect(await status(75)).toMatchObject({ currentOrderPrice: 1280, upgradeableItems: [{ id: 13 }] })
  const old = await callApi('getUnpaidOrder', { trainingTicketId: 75, orderStatus: 1, orderId: first.orderId })
  expect(old.trainingOrderInfoList).toMatchObject([{ orderStatus: 5 }])
})

test('a refund gives the place back, and that of a whole order names all its money', async () => {
  const { db, order, pay, left, callApi } = member()
  const before = await left(81)
  pay((await order(81, companion(findIdentity(db, 1002)!))).orderId)
  const [buyer, other] = getUserTickets(db, 1016, 81, 'valid')
  const shown = () => callApi('getUnpaidOrder', { trainingTicketId: 81, orderStatus: 1 })
  refundTrainingTicket(db, other)
  expect(await shown()).toMatchObject({ orderStatus: 4, trainingOrderInfoList: [{}, { refundPrice: 1980 }] })
  refundTrainingTicket(db, buyer)
  expect(await shown()).toMatchObject({ orderStatus: 3, trainingOrderInfoList: [{ refundPrice: 3960 }, {}] })
  expect(await left(81)).toBe(before)
})
