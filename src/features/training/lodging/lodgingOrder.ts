/** Converts an order for lodging and meals, as the server sends it, to what the page of the order shows. */

import { LODGING_ORDER_STATUS, type LodgingItem, type LodgingOrder } from '@/apis/records/lodging'
import { formatDateTime } from '@/utils/dates'
import { toList } from '@/utils/lists'
import { formatCents, toCentsOrZero, type Amount } from '@/utils/prices'

/** Formats an amount with two decimals. A missing amount becomes `0.00`. */
export const formatAmount = (amount: Amount) => formatCents(toCentsOrZero(amount))

/**
 * Returns what the page of an order shows. Staff can add items to a paid order. Until the user has paid for the
 * addition, the page shows the addition instead of the order, and takes missing details, such as the user's name, from
 * the order.
 */
export function toLodgingOrderView(order: LodgingOrder) {
  const unpaid = findUnpaidOrder(order)
  const shownOrder = { ...order, ...unpaid }
  const orderItems = unpaid?.orderItems?.length ? unpaid.orderItems : order.orderItems
  const items = toList(orderItems).map(toShownItem)
  return {
    /** The order that the user can pay for: this order, or the addition to it. */
    unpaid,
    details: getDetails(shownOrder, { isPaid: !unpaid }),
    total: formatAmount(shownOrder.totalPrice),
    hasItems: items.length > 0,
    rooms: items.filter(({ kind }) => kind === 'room'),
    meals: items.filter(({ kind }) => kind === 'meal'),
    others: items.filter(({ kind }) => kind === 'other'),
  }
}

export function findUnpaidOrder(order: LodgingOrder): LodgingOrder | undefined {
  if (order.unpaidOrderInfo?.orderCode) return order.unpaidOrderInfo
  return order.orderStatus === LODGING_ORDER_STATUS.UNPAID ? order : undefined
}

/** The rows with the user's personal details and those of the order. Rows without a value are left out. */
function getDetails(order: LodgingOrder, { isPaid }: { isPaid: boolean }) {
  return [
    // The wide spaces make all labels as wide as four characters.
    { label: '姓\u3000\u3000名', value: order.name || order.userName || order.studentName },
    { label: '手\u2002机\u2002号', value: order.telephoneMasked || maskPhone(order.telephone || order.mobile) },
    { label: '身份证号', value: order.idCardMasked || maskIdentity(order.idCard) },
    { label: '订单编号', value: order.orderCode },
    { label: '支付时间', value: isPaid ? formatPaymentTime(order) : '' },
  ].filter(({ value }) => value)
}

function formatPaymentTime({ firstPayTime, payTime }: LodgingOrder): string {
  const paidAt = firstPayTime || payTime
  if (!paidAt) return ''
  return formatDateTime(paidAt) || '--' // `formatDateTime` returns an empty string if the time is invalid.
}

/**
 * `13800001000` becomes `138****1000`. Unlike `maskAnyPhoneNumber`, this always hides four digits, and a number with
 * seven digits or fewer stays the same.
 */
const maskPhone = (phone = '') => phone.replace(/^(\d{3})\d{4}(?=\d)/, '$1****')

/**
 * `110101199003071234` becomes `110101********1234`. Unlike `maskIdCard`, this always hides eight
 * characters, and a shorter number stays the same.
 */
const maskIdentity = (id = '') => (id.length < 14 ? id : `${id.slice(0, 6)}********${id.slice(14)}`)

/**
 * Returns what the page shows of an item. Older orders have the name and the amount in other fields than newer ones.
 */
function toShownItem(item: LodgingItem) {
  const name = item.itemNameSnapshot || item.itemName || item.name || item.configName || item.mealName || '费用项'
  const amount = item.itemAmountSnapshot ?? item.itemAmount ?? item.amount
  return { name, amount: formatAmount(amount), kind: getItemKind(item, name) }
}

const ROOM_TYPES = ['1', 'accommodation', 'accommodation_fee', 'hotel', 'stay', 'room']
const MEAL_TYPES = ['2', 'meal', 'food', 'dining', 'board']

/**
 * Returns the kind of an item. The server has several codes for the same kind, and leaves some out, so the name counts
 * as well.
 */
function getItemKind({ itemType }: LodgingItem, name: string): 'room' | 'meal' | 'other' {
  const type = String(itemType ?? '')
    .trim()
    .toLowerCase()
  if (ROOM_TYPES.includes(type) || /住宿|房费/.test(name)) return 'room'
  if (MEAL_TYPES.includes(type) || name.includes('餐')) return 'meal'
  return 'other'
}
