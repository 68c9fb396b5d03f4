import type { LodgingItem, LodgingOrder } from '@/apis/records/lodging'
import { getDate } from '@/utils/dates'
import { formatCents, toCentsOrZero, type Amount } from '@/utils/prices'

/** Turns an order for lodging and meals, as the server sends it, into what the page of the order shows. */

/** The `orderStatus` of an unpaid order. */
const UNPAID = 0

/** Always with two decimals. A missing amount becomes `0.00`. */
export const formatAmount = (amount: Amount) => formatCents(toCentsOrZero(amount))

/**
 * If the user has added something to a paid order and hasn't paid for the addition yet, the page shows only the addition.
 * `unpaid` is the order that the user can pay for, if there is one.
 */
export function readLodgingOrder(order: LodgingOrder) {
  const unpaid = findUnpaidOrder(order)
  const shownOrder = { ...order, ...unpaid }
  const items = unpaid?.orderItems?.length ? unpaid.orderItems : order.orderItems
  const lines = (items ?? []).map(toLine)
  return {
    unpaid,
    details: getDetails(shownOrder, !unpaid),
    total: formatAmount(shownOrder.totalPrice),
    hasLines: lines.length > 0,
    rooms: lines.filter(({ kind }) => kind === 'room'),
    meals: lines.filter(({ kind }) => kind === 'meal'),
    others: lines.filter(({ kind }) => kind === 'other'),
  }
}

function findUnpaidOrder(order: LodgingOrder): LodgingOrder | undefined {
  if (order.unpaidOrderInfo?.orderCode) return order.unpaidOrderInfo
  return order.orderStatus === UNPAID ? order : undefined
}

/** The rows with the user's personal details and those of the order. Rows without a value are left out. */
function getDetails(order: LodgingOrder, isPaid: boolean) {
  const paidAt = isPaid ? order.firstPayTime || order.payTime : undefined
  return [
    { label: '姓\u3000\u3000名', value: order.name || order.userName || order.studentName },
    { label: '手\u2002机\u2002号', value: order.telephoneMasked || maskPhone(order.telephone || order.mobile) },
    { label: '身份证号', value: order.idCardMasked || maskIdentity(order.idCard) },
    { label: '订单编号', value: order.orderCode },
    { label: '支付时间', value: paidAt ? getDate(paidAt) || '--' : '' },
  ].filter(({ value }) => value)
}

/** `13800001000` becomes `138****1000`. */
const maskPhone = (phone = '') => phone.replace(/^(\d{3})\d{4}(?=\d)/, '$1****')
/** `110101199003071234` becomes `110101********1234`. */
const maskIdentity = (id = '') => (id.length < 14 ? id : `${id.slice(0, 6)}********${id.slice(14)}`)

/** One item of the order. Older orders have the name and the amount in other fields than newer ones. */
function toLine(item: LodgingItem) {
  const name = item.itemNameSnapshot || item.itemName || item.name || item.configName || item.mealName || '费用项'
  const amount = item.itemAmountSnapshot ?? item.itemAmount ?? item.amount
  return { name, amount: formatAmount(amount), kind: getItemKind(item, name) }
}

const ROOM_TYPES = ['1', 'accommodation', 'accommodation_fee', 'hotel', 'stay', 'room']
const MEAL_TYPES = ['2', 'meal', 'food', 'dining', 'board']

/** The server has several codes for the same type of item. If the code is missing or unknown, the item's name shows its kind. */
function getItemKind({ itemType }: LodgingItem, name: string): 'room' | 'meal' | 'other' {
  const type = String(itemType ?? '')
    .trim()
    .toLowerCase()
  if (ROOM_TYPES.includes(type) || /住宿|房费/.test(name)) return 'room'
  if (MEAL_TYPES.includes(type) || name.includes('餐')) return 'meal'
  return 'other'
}
