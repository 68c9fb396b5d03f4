import type { LodgingItem, LodgingOrder } from '@/apis/records/training'
import { getDate } from '@/utils/dates'
import { centsOf, fromCents, type Amount } from '@/utils/prices'

export const money = (amount: Amount) => fromCents(centsOf(amount))

const ROOM_TYPES = ['1', 'accommodation', 'accommodation_fee', 'hotel', 'stay', 'room']
const MEAL_TYPES = ['2', 'meal', 'food', 'dining', 'board']

function lineOf(item: LodgingItem) {
  const name = item.itemNameSnapshot || item.itemName || item.name || item.configName || item.mealName || '费用项'
  const type = String(item.itemType ?? '')
    .trim()
    .toLowerCase()
  const isRoom = ROOM_TYPES.includes(type) || /住宿|房费/.test(name)
  const isMeal = MEAL_TYPES.includes(type) || name.includes('餐')
  return {
    name,
    amount: money(item.itemAmountSnapshot ?? item.itemAmount ?? item.amount),
    kind: isRoom ? 'room' : isMeal ? 'meal' : 'custom',
  }
}

const maskPhone = (phone = '') => phone.replace(/^(\d{3})\d{4}(?=\d)/, '$1****')
const maskIdentity = (id = '') => (id.length < 14 ? id : `${id.slice(0, 6)}********${id.slice(14)}`)

function factsOf(order: LodgingOrder, isPaid: boolean) {
  const paid = isPaid && (order.firstPayTime || order.payTime)
  return [
    { label: '姓\u3000\u3000名', value: order.name || order.userName || order.studentName },
    { label: '手\u2002机\u2002号', value: order.telephoneMasked || maskPhone(order.telephone || order.mobile) },
    { label: '身份证号', value: order.idCardMasked || maskIdentity(order.idCard) },
    { label: '订单编号', value: order.orderCode },
    { label: '支付时间', value: paid ? getDate(paid) || '--' : '' },
  ].filter(({ value }) => value)
}

/** What the page shows of a lodging order. An unpaid one that stands beside a paid one is laid over it. */
export function readLodgingOrder(found: LodgingOrder) {
  const addOn = found.unpaidOrderInfo?.orderCode ? found.unpaidOrderInfo : undefined
  const unpaid = addOn ?? (found.orderStatus === 0 ? found : undefined)
  const shown = { ...found, ...unpaid }
  const lines = ((unpaid?.orderItems?.length ? unpaid.orderItems : found.orderItems) ?? []).map(lineOf)
  return {
    unpaid,
    facts: factsOf(shown, !unpaid),
    total: money(shown.totalPrice),
    hasLines: lines.length > 0,
    rooms: lines.filter(({ kind }) => kind === 'room'),
    meals: lines.filter(({ kind }) => kind === 'meal'),
    others: lines.filter(({ kind }) => kind === 'custom'),
  }
}
