import type { LodgingItem, LodgingOrder } from '@/apis/records/training'
import { getDate } from '@/utils/dates'
import { formatCents, toCentsOrZero, type Amount } from '@/utils/prices'

/** An `orderStatus`. */
const UNPAID = 0

/** Two decimals, and `0.00` if there is no amount. */
export const formatAmount = (amount: Amount) => formatCents(toCentsOrZero(amount))

/**
 * Prepares an order for its page. If the user has added something to a paid order and hasn't paid for that yet, the page
 * shows the unpaid part.
 */
export function readLodgingOrder(order: LodgingOrder) {
  const unpaidAddition = order.unpaidOrderInfo?.orderCode ? order.unpaidOrderInfo : undefined
  const unpaid = unpaidAddition ?? (order.orderStatus === UNPAID ? order : undefined)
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

/** The rows with the user's personal details and those of the order. Rows without a value are left out. */
function getDetails(order: LodgingOrder, isPaid: boolean) {
  const paidAt = isPaid && (order.firstPayTime || order.payTime)
  return [
    { label: '姓\u3000\u3000名', value: order.name || order.userName || order.studentName },
    { label: '手\u2002机\u2002号', value: order.telephoneMasked || maskPhone(order.telephone || order.mobile) },
    { label: '身份证号', value: order.idCardMasked || maskIdentity(order.idCard) },
    { label: '订单编号', value: order.orderCode },
    { label: '支付时间', value: paidAt ? getDate(paidAt) || '--' : '' },
  ].filter(({ value }) => value)
}

const maskPhone = (phone = '') => phone.replace(/^(\d{3})\d{4}(?=\d)/, '$1****')
const maskIdentity = (id = '') => (id.length < 14 ? id : `${id.slice(0, 6)}********${id.slice(14)}`)

/** One item of the order. Older orders have the name and the amount in other fields. */
function toLine(item: LodgingItem) {
  const name = item.itemNameSnapshot || item.itemName || item.name || item.configName || item.mealName || '费用项'
  const amount = item.itemAmountSnapshot ?? item.itemAmount ?? item.amount
  return { name, amount: formatAmount(amount), kind: getItemKind(item, name) }
}

const ROOM_TYPES = ['1', 'accommodation', 'accommodation_fee', 'hotel', 'stay', 'room']
const MEAL_TYPES = ['2', 'meal', 'food', 'dining', 'board']

/** The server has used various names for the same type, and some items only tell by their own name. */
function getItemKind({ itemType }: LodgingItem, name: string): 'room' | 'meal' | 'other' {
  const type = String(itemType ?? '')
    .trim()
    .toLowerCase()
  if (ROOM_TYPES.includes(type) || /住宿|房费/.test(name)) return 'room'
  if (MEAL_TYPES.includes(type) || name.includes('餐')) return 'meal'
  return 'other'
}
