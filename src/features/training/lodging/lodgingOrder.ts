/** Converts an order for lodging and meals, as the server sends it, to what the page of the order shows. */

import type { LodgingItem, LodgingOrder } from '@/apis/records/lodging'
import { getDate } from '@/utils/dates'
import { formatCents, toCentsOrZero, type Amount } from '@/utils/prices'

/** The `orderStatus` of an unpaid order. */
const UNPAID = 0

/** Always with two decimals. A missing amount becomes `0.00`. */
export const formatAmount = (amount: Amount) => formatCents(toCentsOrZero(amount))

/**
 * If something was added to a paid order and the addition isn't paid yet, the page shows the addition. What that lacks,
 * such as the user's name or the items, is taken from the paid order. `unpaid` is the order that the user can pay for.
 */
export function toLodgingOrderView(order: LodgingOrder) {
  const unpaid = findUnpaidOrder(order)
  const shownOrder = { ...order, ...unpaid }
  const orderItems = unpaid?.orderItems?.length ? unpaid.orderItems : order.orderItems
  const items = (orderItems ?? []).map(toShownItem)
  return {
    unpaid,
    details: getDetails(shownOrder, !unpaid),
    total: formatAmount(shownOrder.totalPrice),
    hasItems: items.length > 0,
    rooms: items.filter(({ kind }) => kind === 'room'),
    meals: items.filter(({ kind }) => kind === 'meal'),
    others: items.filter(({ kind }) => kind === 'other'),
  }
}

export function findUnpaidOrder(order: LodgingOrder): LodgingOrder | undefined {
  if (order.unpaidOrderInfo?.orderCode) return order.unpaidOrderInfo
  return order.orderStatus === UNPAID ? order : undefined
}

/** The rows with the user's personal details and those of the order. Rows without a value are left out. */
function getDetails(order: LodgingOrder, isPaid: boolean) {
  const paidAt = isPaid ? order.firstPayTime || order.payTime : undefined
  const paymentTime = paidAt ? getDate(paidAt) || '--' : ''
  return [
    // The wide spaces make all labels as wide as four characters.
    { label: '姓\u3000\u3000名', value: order.name || order.userName || order.studentName },
    { label: '手\u2002机\u2002号', value: order.telephoneMasked || maskPhone(order.telephone || order.mobile) },
    { label: '身份证号', value: order.idCardMasked || maskIdentity(order.idCard) },
    { label: '订单编号', value: order.orderCode },
    { label: '支付时间', value: paymentTime },
  ].filter(({ value }) => value)
}

/** `13800001000` becomes `138****1000`. A number with seven digits or fewer stays the same. */
const maskPhone = (phone = '') => phone.replace(/^(\d{3})\d{4}(?=\d)/, '$1****')
/** `110101199003071234` becomes `110101********1234`. */
const maskIdentity = (id = '') => (id.length < 14 ? id : `${id.slice(0, 6)}********${id.slice(14)}`)

/** Older orders have the name and the amount in other fields than newer ones. */
function toShownItem(item: LodgingItem) {
  const name = item.itemNameSnapshot || item.itemName || item.name || item.configName || item.mealName || '费用项'
  const amount = item.itemAmountSnapshot ?? item.itemAmount ?? item.amount
  return { name, amount: formatAmount(amount), kind: getItemKind(item, name) }
}

const ROOM_TYPES = ['1', 'accommodation', 'accommodation_fee', 'hotel', 'stay', 'room']
const MEAL_TYPES = ['2', 'meal', 'food', 'dining', 'board']

/** The server has several codes for the same type of item, and leaves some out. The item's name counts as well. */
function getItemKind({ itemType }: LodgingItem, name: string): 'room' | 'meal' | 'other' {
  const type = String(itemType ?? '')
    .trim()
    .toLowerCase()
  if (ROOM_TYPES.includes(type) || /住宿|房费/.test(name)) return 'room'
  if (MEAL_TYPES.includes(type) || name.includes('餐')) return 'meal'
  return 'other'
}
