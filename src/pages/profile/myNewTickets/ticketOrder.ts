import {
  ORDER_STATUS,
  PERSON_STATUS,
  SOURCE,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '@/apis/records/training'
import type { Seat } from '@/features/training/seats'
import { getDate } from '@/utils/dates'

/** What is shown as the order, and paid or closed: a companion who was added and isn't paid for takes its place. */
export function partOf(order: TrainingOrder) {
  const companion =
    order.orderStatus === ORDER_STATUS.COMPANION_UNPAID &&
    order.trainingOrderInfoList?.filter(({ orderStatus }) => orderStatus === PERSON_STATUS.UNPAID).pop()
  const { orderNum, orderId, surplusTime = 0 } = companion || order
  return companion
    ? { orderNum, orderId, surplusTime, total: companion.price, source: SOURCE.COMPANION }
    : { orderNum, orderId, surplusTime, total: order.ticketTotalPrice, source: SOURCE.BUYER, payTime: order.payTime }
}

const STAMPS: Record<number, string | undefined> = {
  [PERSON_STATUS.REFUNDING]: '已退款',
  [PERSON_STATUS.REFUNDED]: '已退款',
  [PERSON_STATUS.UPGRADED]: '已升级',
}
export const stampOf = (order: TrainingOrder, { orderStatus = 0 }: TrainingOrderPerson) =>
  STAMPS[order.orderStatus === ORDER_STATUS.REFUNDED ? PERSON_STATUS.REFUNDED : orderStatus]

function refundKind({ orderStatus }: TrainingOrder, person: TrainingOrderPerson): string | undefined {
  const isCompanion = person.sourceValue === SOURCE.COMPANION
  if (orderStatus === ORDER_STATUS.REFUNDED) return isCompanion ? undefined : '全部'
  if (orderStatus !== ORDER_STATUS.PARTLY_REFUNDED || person.orderStatus !== PERSON_STATUS.REFUNDED) return undefined
  return isCompanion ? '同行人' : '购票人'
}

/** Whoever would rather have another price option meets the order that is still open, and hears why. */
export function openOrderNote(seat: Seat | undefined, wantedId: string | undefined): string | undefined {
  if (!wantedId || String(seat?.id) === wantedId) return undefined
  return `您有一笔${seat ? `「${seat.name}」` : ''}订单还没有支付，取消后才能改选其他门票`
}

/** The rows of each refund. */
export const refundsOf = (order: TrainingOrder) =>
  (order.trainingOrderInfoList ?? [])
    .filter((person) => refundKind(order, person))
    .map((person) => [
      { label: '退款时间', value: getDate(person.refundTime) },
      { label: '退款类型', value: refundKind(order, person) },
      { label: '退款金额', value: `￥${person.refundPrice ?? ''}` },
      { label: '退款理由', value: person.reason },
    ])
