import type { LodgingItem, LodgingOrder } from '../../src/apis/records/training'
import { identityCardDesensitization } from '../../src/utils/identity'
import { smartMaskPhone } from '../../src/utils/phone'
import { family, refuse, type Call, type Said } from '../core/family'
import { sumOf } from '../core/rows'
import { inMs } from '../core/time'
import { closeOrder, myOrder, placeOrder } from '../world/payment/orders'
import { heldPass } from './electronic'
import { linesFor, stays, staysOf, wareOf, type Stay } from './lodging'
import { PAY_WINDOW, ownTicket } from '../world/training/tickets'
import { findTraining, lodgingOf, trainingOf } from '../world/training/trainings'

/** Lodging goes with a ticket of the camp, or with the electronic ticket of the same id. */
const guestOf = ({ world, me }: Call, id: number) =>
  ownTicket(world, me().userId, id) ?? heldPass(world, me().userId, id)

/** The keys by which older orders name the same things. */
const OLDER_ORDER = {
  userName: undefined,
  studentName: undefined,
  telephone: undefined,
  mobile: undefined,
  idCard: undefined,
} satisfies Partial<LodgingOrder>
const OLDER_ITEM = {
  orderItemId: undefined,
  itemName: undefined,
  name: undefined,
  configName: undefined,
  mealName: undefined,
  itemAmount: undefined,
  amount: undefined,
} satisfies Partial<LodgingItem>

function recordOf(call: Call, booked: Stay[]): Said<LodgingOrder> | undefined {
  if (!booked.length) return undefined
  const [{ order }] = booked
  const guest = guestOf(call, order.subject)
  const lines = booked.flatMap((stay) => stay.lines)
  return {
    ...OLDER_ORDER,
    orderCode: order.no,
    orderId: undefined,
    orderStatus: order.state === 'paid' ? 1 : 0,
    totalPrice: sumOf(lines, ({ price }) => price) / 100,
    expireTime: inMs(order.closes ?? 0),
    firstPayTime: inMs(order.paid),
    payTime: inMs(order.paid),
    name: guest?.name,
    telephoneMasked: smartMaskPhone(guest?.phone),
    idCardMasked: identityCardDesensitization(guest?.idCard),
    unpaidOrderInfo: undefined,
    orderItems: lines.map(({ type, name, price }, place) => ({
      ...OLDER_ITEM,
      id: place + 1,
      itemType: type,
      itemNameSnapshot: name,
      itemAmountSnapshot: price / 100,
    })),
  }
}

const NO_ORDER = {} as Said<LodgingOrder>

export default family({
  getTrainAccMealConfig: ({ world, fields }) => {
    const lodging = lodgingOf(findTraining(world, fields.ticketId))
    if (!lodging) return null
    return {
      ticketId: Number(fields.ticketId),
      accommodationInfo: lodging.room,
      accommodationAmount: lodging.price / 100,
      detailImageUrl: '/static/cover/hotel-3.png',
      mealConfigList: lodging.meals.map(({ id, name, price }) => ({ id, mealName: name, mealAmount: price / 100 })),
    }
  },

  createTrainAccMealOrder: (call) => {
    const { world, fields, me } = call
    const training = trainingOf(world, fields.ticketId)
    const lodging = lodgingOf(training) ?? refuse(1, '住宿餐费暂未开放')
    if (!guestOf(call, training.id)) refuse(1, '请先支付实训营门票')
    if (staysOf(world, me().userId, training.id, 'paid').length) refuse(1, '住宿餐费已购买，请勿重复下单')
    for (const { order } of staysOf(world, me().userId, training.id, 'unpaid')) closeOrder(call, order)

    const lines = linesFor(lodging, (fields.mealIds ?? '').split(',').map(Number))
    const order = placeOrder(call, { ...wareOf(training, lines), closes: world.now() + PAY_WINDOW })
    stays(world).push({ order, lines })
    return { orderId: undefined, orderCode: order.no, price: order.price / 100 }
  },

  getTrainAccMealOrderDetail: (call) => {
    const { world, fields, me } = call
    const [paid, unpaid] = (['paid', 'unpaid'] as const).map((state) =>
      recordOf(call, staysOf(world, me().userId, Number(fields.ticketId), state)),
    )
    return paid ? { ...paid, unpaidOrderInfo: unpaid } : (unpaid ?? NO_ORDER)
  },

  cancelTrainAccMealOrder: (call) => closeOrder(call, myOrder(call, call.fields.orderCode)),
})
