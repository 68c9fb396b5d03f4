import {
  PERSON_ROLE,
  ORDER_STATUS,
  PERSON_STATUS,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '@/apis/records/trainingOrders'
import type { OrderedOption } from '@/features/training/orderedOptions'
import { getDate } from '@/utils/dates'

/**
 * Returns the order that the page shows, and that the user can pay or cancel. A companion who was added later has a
 * separate order. While it is unpaid, the page shows this order and not the user's.
 */
export function getShownOrder(order: TrainingOrder) {
  const unpaidCompanion = getUnpaidCompanion(order)
  if (unpaidCompanion) {
    const { orderNum, orderId, surplusTime = 0, price } = unpaidCompanion
    return { orderNum, orderId, surplusTime, total: price, source: PERSON_ROLE.COMPANION }
  }
  const { orderNum, orderId, surplusTime = 0, ticketTotalPrice, payTime } = order
  return { orderNum, orderId, surplusTime, total: ticketTotalPrice, source: PERSON_ROLE.BUYER, payTime }
}

function getUnpaidCompanion({ orderStatus, trainingOrderInfoList }: TrainingOrder): TrainingOrderPerson | undefined {
  if (orderStatus !== ORDER_STATUS.COMPANION_UNPAID) return undefined
  const unpaidPeople = trainingOrderInfoList?.filter((person) => person.orderStatus === PERSON_STATUS.UNPAID)
  return unpaidPeople?.at(-1) // The person who was added last.
}

const STAMPS: Record<number, string | undefined> = {
  [PERSON_STATUS.REFUNDING]: '已退款',
  [PERSON_STATUS.REFUNDED]: '已退款',
  [PERSON_STATUS.UPGRADED]: '已升级',
}

/** Returns the text of the stamp on a person's data, if there is one. */
export function getStamp(order: TrainingOrder, { orderStatus = 0 }: TrainingOrderPerson): string | undefined {
  const isWholeOrderRefunded = order.orderStatus === ORDER_STATUS.REFUNDED
  if (isWholeOrderRefunded) return STAMPS[PERSON_STATUS.REFUNDED]
  return STAMPS[orderStatus]
}

/** Returns a group of rows for each refund. */
export function getRefunds(order: TrainingOrder) {
  const people = order.trainingOrderInfoList ?? []
  return people.flatMap((person) => {
    const scope = getRefundScope(order, person)
    return scope ? [createRefundRows(person, scope)] : []
  })
}

const createRefundRows = (person: TrainingOrderPerson, scope: string) => [
  { label: '退款时间', value: getDate(person.refundTime) },
  { label: '退款类型', value: scope },
  { label: '退款金额', value: `￥${person.refundPrice ?? ''}` },
  { label: '退款理由', value: person.reason },
]

/**
 * Returns what was refunded: the companion's ticket, the buyer's ticket, or the whole order. In the last case, the
 * buyer's record contains the total amount, so the companion's record isn't shown as a separate refund.
 */
function getRefundScope({ orderStatus }: TrainingOrder, person: TrainingOrderPerson): string | undefined {
  const isCompanion = person.sourceValue === PERSON_ROLE.COMPANION
  if (orderStatus === ORDER_STATUS.REFUNDED) return isCompanion ? undefined : '全部'
  const isRefunded = orderStatus === ORDER_STATUS.PARTLY_REFUNDED && person.orderStatus === PERSON_STATUS.REFUNDED
  if (!isRefunded) return undefined
  return isCompanion ? '同行人' : '购票人'
}

/**
 * Users who want to buy a ticket, but have an unpaid order for it, are sent to the page of this order. If they have now
 * chosen another price option (`chosenOptionId`), the returned note tells them to cancel the order first.
 */
export function getOtherOptionNote(
  ordered: OrderedOption | undefined,
  chosenOptionId: string | undefined,
): string | undefined {
  if (!chosenOptionId || String(ordered?.id) === chosenOptionId) return undefined
  const orderedName = ordered ? `「${ordered.name}」` : ''
  return `您有一笔${orderedName}订单还没有支付，取消后才能改选其他门票`
}
