import {
  PERSON_ROLE,
  ORDER_STATUS,
  PERSON_STATUS,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '@/apis/records/training'
import type { OrderedOption } from '@/features/training/orderedOptions'
import { getDate } from '@/utils/dates'

/**
 * Returns the order that the page shows, and that the user can pay or cancel. A companion who was added later has an order of
 * their own. While that order is unpaid, the page shows it in place of the user's.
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
  return trainingOrderInfoList?.filter((person) => person.orderStatus === PERSON_STATUS.UNPAID).at(-1)
}

const STAMPS: Record<number, string | undefined> = {
  [PERSON_STATUS.REFUNDING]: '已退款',
  [PERSON_STATUS.REFUNDED]: '已退款',
  [PERSON_STATUS.UPGRADED]: '已升级',
}

export function getStamp(order: TrainingOrder, { orderStatus = 0 }: TrainingOrderPerson): string | undefined {
  const isAllRefunded = order.orderStatus === ORDER_STATUS.REFUNDED
  return STAMPS[isAllRefunded ? PERSON_STATUS.REFUNDED : orderStatus]
}

/** Returns the rows with the details of each refund. */
export const getRefunds = (order: TrainingOrder) =>
  (order.trainingOrderInfoList ?? [])
    .map((person) => ({ person, scope: getRefundScope(order, person) }))
    .filter(({ scope }) => scope)
    .map(({ person, scope }) => [
      { label: '退款时间', value: getDate(person.refundTime) },
      { label: '退款类型', value: scope },
      { label: '退款金额', value: `￥${person.refundPrice ?? ''}` },
      { label: '退款理由', value: person.reason },
    ])

/**
 * Returns what was refunded: the companion's ticket, the buyer's ticket, or the whole order. In the last case the server
 * puts the total amount into the buyer's record, so the companion's record isn't shown as a refund of its own.
 */
function getRefundScope({ orderStatus }: TrainingOrder, person: TrainingOrderPerson): string | undefined {
  const isCompanion = person.sourceValue === PERSON_ROLE.COMPANION
  if (orderStatus === ORDER_STATUS.REFUNDED) return isCompanion ? undefined : '全部'
  const isRefunded = orderStatus === ORDER_STATUS.PARTLY_REFUNDED && person.orderStatus === PERSON_STATUS.REFUNDED
  if (!isRefunded) return undefined
  return isCompanion ? '同行人' : '购票人'
}

/**
 * A user who wants to buy a ticket is led here if they have an unpaid order for it. If that order is for another price option
 * than the one that they have chosen now (`chosenOptionId`), the returned note tells them to cancel the order first.
 */
export function getOtherOptionNote(
  ordered: OrderedOption | undefined,
  chosenOptionId: string | undefined,
): string | undefined {
  if (!chosenOptionId || String(ordered?.id) === chosenOptionId) return undefined
  const orderedName = ordered ? `「${ordered.name}」` : ''
  return `您有一笔${orderedName}订单还没有支付，取消后才能改选其他门票`
}
