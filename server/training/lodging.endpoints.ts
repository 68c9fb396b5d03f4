/**
 * The endpoints for orders for lodging and meals during a training. The API calls them `accMeal`, for accommodation and
 * meals.
 */

import { LODGING_ORDER_STATUS, type LodgingItem, type LodgingOrder } from '../../src/apis/records/lodging'
import { maskIdCard } from '../../src/utils/identity'
import { maskAnyPhoneNumber } from '../../src/utils/phone'
import { defineEndpoints, throwRejection, type Call, type Complete } from '../core/endpoints'
import { parseIds, sumBy } from '../core/lists'
import { sendAsMilliseconds } from '../core/time'
import { closeOrder, getOwnOrder, placeOrder, toYuan } from '../database/payment/orders'
import { TIME_TO_PAY_MS } from '../database/payment/timeToPay'
import { findValidBuyerTicket } from '../database/training/tickets'
import { findTraining, getLodging, getTraining } from '../database/training/trainings'
import { findValidElectronicTicket } from './electronicTickets'
import {
  createLodgingItems,
  findBookings,
  getLodgingBookings,
  toNewLodgingOrder,
  type LodgingBooking,
} from './lodgingOrders'

/**
 * Fields that the real server sends with older orders. The mock server sends none of them, but `Complete` requires that
 * each is listed.
 */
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

export default defineEndpoints({
  /** The room and the meals that the user can order. */
  getTrainAccMealConfig: ({ db, fields }) => {
    const lodging = getLodging(findTraining(db, fields.ticketId))
    if (!lodging) return null
    return {
      ticketId: Number(fields.ticketId),
      accommodationInfo: lodging.roomName,
      accommodationAmount: toYuan(lodging.price),
      detailImageUrl: '/static/cover/hotel-3.png',
      mealConfigList: lodging.meals.map(({ id, name, price }) => ({ id, mealName: name, mealAmount: toYuan(price) })),
    }
  },

  /** Places an order. */
  createTrainAccMealOrder: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const training = getTraining(db, fields.ticketId)
    const lodging = getLodging(training) ?? throwRejection('住宿餐费暂未开放')
    if (!findTicketForLodging(call, training.id)) throwRejection('请先支付实训营门票')
    if (findBookings(db, userId, training.id, 'paid').length) throwRejection('住宿餐费已购买，请勿重复下单')
    for (const { order } of findBookings(db, userId, training.id, 'unpaid')) closeOrder(call, order)

    const items = createLodgingItems(lodging, parseIds(fields.mealIds))
    const order = placeOrder(call, { ...toNewLodgingOrder(training, items), expiresAt: db.now() + TIME_TO_PAY_MS })
    getLodgingBookings(db).push({ order, items })
    // The server may leave out the id. The app identifies the order by its code.
    return { orderId: undefined, orderCode: order.orderNo, price: toYuan(order.price) }
  },

  /** The user's paid or unpaid order. If there are both, the paid one contains the other as `unpaidOrderInfo`. */
  getTrainAccMealOrderDetail: (call) => {
    const { db, fields, requireUser } = call
    const { userId } = requireUser()
    const trainingId = Number(fields.ticketId)
    const paidOrder = combineBookings(call, findBookings(db, userId, trainingId, 'paid'))
    const unpaidOrder = combineBookings(call, findBookings(db, userId, trainingId, 'unpaid'))
    if (paidOrder) return { ...paidOrder, unpaidOrderInfo: unpaidOrder }
    return unpaidOrder ?? NO_ORDER
  },

  /** Cancels an unpaid order. */
  cancelTrainAccMealOrder: (call) => closeOrder(call, getOwnOrder(call, call.fields.orderCode)),
})

/**
 * Returns the ticket that allows the user to order lodging: for the training, or for the refresher course with the same
 * id.
 */
const findTicketForLodging = ({ db, requireUser }: Call, trainingId: number) =>
  findValidBuyerTicket(db, requireUser().userId, trainingId) ??
  findValidElectronicTicket(db, requireUser().userId, trainingId)

/**
 * Combines bookings into one order, as the app receives it. There can be several, because staff can add a booking to a
 * paid order. The number and the times are those of the first. Returns `undefined` if there are no bookings.
 */
function combineBookings(call: Call, bookings: LodgingBooking[]): Complete<LodgingOrder> | undefined {
  if (!bookings.length) return undefined
  const [{ order }] = bookings
  const ticket = findTicketForLodging(call, order.productId)
  const items = bookings.flatMap((booking) => booking.items)
  return {
    ...OLD_ORDER_FIELDS,
    orderCode: order.orderNo,
    orderId: undefined,
    orderStatus: order.state === 'paid' ? LODGING_ORDER_STATUS.PAID : LODGING_ORDER_STATUS.UNPAID,
    totalPrice: toYuan(sumBy(items, ({ price }) => price)),
    expireTime: sendAsMilliseconds(order.expiresAt ?? 0), // 0 if the order never expires.
    firstPayTime: sendAsMilliseconds(order.paidAt),
    payTime: sendAsMilliseconds(order.paidAt),
    name: ticket?.name,
    telephoneMasked: maskAnyPhoneNumber(ticket?.phone),
    idCardMasked: maskIdCard(ticket?.idCard),
    unpaidOrderInfo: undefined,
    orderItems: items.map(({ type, name, price }, index) => ({
      ...OLD_ITEM_FIELDS,
      id: index + 1,
      itemType: type,
      itemNameSnapshot: name,
      itemAmountSnapshot: toYuan(price),
    })),
  }
}
