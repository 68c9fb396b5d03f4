import type { LodgingItem, LodgingOrder } from '../../src/apis/records/lodging'
import { identityCardDesensitization } from '../../src/utils/identity'
import { smartMaskPhone } from '../../src/utils/phone'
import { defineEndpoints, rejectRequest, type Call, type Complete } from '../core/endpoints'
import { sumBy } from '../core/lists'
import { inMilliseconds } from '../core/time'
import { closeOrder, getOwnOrder, placeOrder } from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { findOwnTicket } from '../database/training/tickets'
import { findTraining, getLodging, getTraining } from '../database/training/trainings'
import { findValidTicket } from './electronicTickets'
import { createItems, findBookings, getLodgingBookings, toNewOrder, type LodgingBooking } from './lodgingOrders'

/** Orders for lodging and meals at a training, which is an event of several days. */

/** Fields that only older orders have. */
const OLD_ORDER_FIELDS = {
  userName: undefined,
  studentName: undefined,
  telephone: undefined,
  mobile: undefined,
  idCard: undefined,
} satisfies Partial<LodgingOrder>
const OLD_ITEM_FIELDS = {
  orderItemId: undefined,
  itemName: undefined,
  name: undefined,
  configName: undefined,
  mealName: undefined,
  itemAmount: undefined,
  amount: undefined,
} satisfies Partial<LodgingItem>

/** The response if the user has no order: a record without any fields. */
const NO_ORDER = {} as Complete<LodgingOrder>
/** `orderStatus`. */
const STATUS = { UNPAID: 0, PAID: 1 }

export default defineEndpoints({
  getTrainAccMealConfig: ({ db, fields }) => {
    const lodging = getLodging(findTraining(db, fields.ticketId))
    if (!lodging) return null
    return {
      ticketId: Number(fields.ticketId),
      accommodationInfo: lodging.roomName,
      accommodationAmount: lodging.price / 100,
      detailImageUrl: '/static/cover/hotel-3.png',
      mealConfigList: lodging.meals.map(({ id, name, price }) => ({ id, mealName: name, mealAmount: price / 100 })),
    }
  },

  createTrainAccMealOrder: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const training = getTraining(db, fields.ticketId)
    const lodging = getLodging(training) ?? rejectRequest('住宿餐费暂未开放')
    if (!findTicket(call, training.id)) rejectRequest('请先支付实训营门票')
    if (findBookings(db, userId, training.id, 'paid').length) rejectRequest('住宿餐费已购买，请勿重复下单')
    for (const { order } of findBookings(db, userId, training.id, 'unpaid')) closeOrder(call, order)

    const mealIds = (fields.mealIds ?? '').split(',').map(Number)
    const items = createItems(lodging, mealIds)
    const order = placeOrder(call, { ...toNewOrder(training, items), expiresAt: db.now() + TIME_TO_PAY_MS })
    getLodgingBookings(db).push({ order, items })
    return { orderId: undefined, orderCode: order.orderNo, price: order.price / 100 }
  },

  getTrainAccMealOrderDetail: (call) => {
    const { db, fields, requireUser } = call
    const toRecordInState = (state: 'paid' | 'unpaid') =>
      toOrderRecord(call, findBookings(db, requireUser().userId, Number(fields.ticketId), state))
    const paidOrder = toRecordInState('paid')
    const unpaidOrder = toRecordInState('unpaid')
    if (paidOrder) return { ...paidOrder, unpaidOrderInfo: unpaidOrder }
    return unpaidOrder ?? NO_ORDER
  },

  cancelTrainAccMealOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.orderCode)),
})

/** To order lodging, the user needs a ticket for the camp, or the electronic ticket with the same id. */
const findTicket = ({ db, requireUser }: Call, trainingId: number) =>
  findOwnTicket(db, requireUser().userId, trainingId) ?? findValidTicket(db, requireUser().userId, trainingId)

/** Combines the bookings into one order, as the app receives it. Returns nothing if there are none. */
function toOrderRecord(call: Call, bookings: LodgingBooking[]): Complete<LodgingOrder> | undefined {
  if (!bookings.length) return undefined
  const [{ order }] = bookings
  const ticket = findTicket(call, order.productId)
  const items = bookings.flatMap((booking) => booking.items)
  return {
    ...OLD_ORDER_FIELDS,
    orderCode: order.orderNo,
    orderId: undefined,
    orderStatus: order.state === 'paid' ? STATUS.PAID : STATUS.UNPAID,
    totalPrice: sumBy(items, ({ price }) => price) / 100,
    expireTime: inMilliseconds(order.expiresAt ?? 0),
    firstPayTime: inMilliseconds(order.paidAt),
    payTime: inMilliseconds(order.paidAt),
    name: ticket?.name,
    telephoneMasked: smartMaskPhone(ticket?.phone),
    idCardMasked: identityCardDesensitization(ticket?.idCard),
    unpaidOrderInfo: undefined,
    orderItems: items.map(({ type, name, price }, index) => ({
      ...OLD_ITEM_FIELDS,
      id: index + 1,
      itemType: type,
      itemNameSnapshot: name,
      itemAmountSnapshot: price / 100,
    })),
  }
}
