import {
  PERSON_ROLE,
  ORDER_STATUS,
  PERSON_STATUS,
  type TrainingOrder,
  type TrainingOrderPerson,
} from '@/apis/records/trainingOrders'
import type { CodeOf } from '@/utils/codes'
import { formatDateTime } from '@/utils/dates'
import { toList } from '@/utils/lists'
import type { Amount } from '@/utils/prices'

interface ShownOrder {
  orderNum?: string
  orderId?: number
  /** The number of seconds until the unpaid order expires. 0 if it is paid. */
  secondsLeft: number
  total?: Amount
  /** Whose ticket was ordered. */
  holderRole: CodeOf<typeof PERSON_ROLE>
  payTime?: TrainingOrder['payTime']
}

/**
 * Returns the order that the page shows, and that the user can pay or cancel. A companion who was added later has a
 * separate order. While it is unpaid, the page shows this order and not the user's.
 */
export function getShownOrder(order: TrainingOrder): ShownOrder {
  const unpaidCompanion = getUnpaidCompanion(order)
  if (unpaidCompanion) {
    const { orderNum, orderId, surplusTime = 0, price } = unpaidCompanion
    return { orderNum, orderId, secondsLeft: surplusTime, total: price, holderRole: PERSON_ROLE.COMPANION }
  }
  const { orderNum, orderId, surplusTime = 0, ticketTotalPrice, payTime } = order
  return {
    orderNum,
    orderId,
    secondsLeft: surplusTime,
    total: ticketTotalPrice,
    holderRole: PERSON_ROLE.BUYER,
    payTime,
  }
}

function getUnpaidCompanion(order: TrainingOrder): TrainingOrderPerson | undefined {
  if (order.orderStatus !== ORDER_STATUS.COMPANION_UNPAID) return undefined
  const unpaidPeople = toList(order.trainingOrderInfoList).filter(
    (person) => person.orderStatus === PERSON_STATUS.UNPAID,
  )
  return unpaidPeople.at(-1) // The person who was added last.
}

const STAMPS: Record<number, string | undefined> = {
  [PERSON_STATUS.REFUNDING]: '已退款',
  [PERSON_STATUS.REFUNDED]: '已退款',
  [PERSON_STATUS.UPGRADED]: '已升级',
}

/** Returns the text of the stamp on a person's data, if there is one. */
export function getStamp(order: TrainingOrder, person: TrainingOrderPerson): string | undefined {
  const isWholeOrderRefunded = order.orderStatus === ORDER_STATUS.REFUNDED
  const personStatus = isWholeOrderRefunded ? PERSON_STATUS.REFUNDED : person.orderStatus
  return personStatus === undefined ? undefined : STAMPS[personStatus]
}

/** Returns a group of rows for each refund. */
export function getRefunds(order: TrainingOrder) {
  const refunds = []
  for (const person of toList(order.trainingOrderInfoList)) {
    const scope = getRefundScope(order, person)
    if (scope) refunds.push(createRefundRows(person, scope))
  }
  return refunds
}

const createRefundRows = (person: TrainingOrderPerson, scope: string) => [
  { label: '退款时间', value: formatDateTime(person.refundTime) },
  { label: '退款类型', value: scope },
  { label: '退款金额', value: `￥${person.refundPrice ?? ''}` },
  { label: '退款理由', value: person.reason },
]

/**
 * Returns what was refunded: the companion's ticket, the buyer's ticket, or the whole order. In the last case, the
 * buyer's record contains the total amount, so the companion's record isn't shown as a separate refund.
 */
function getRefundScope(order: TrainingOrder, person: TrainingOrderPerson): string | undefined {
  const isCompanion = person.sourceValue === PERSON_ROLE.COMPANION
  if (order.orderStatus === ORDER_STATUS.REFUNDED) return isCompanion ? undefined : '全部'
  const isRefunded = order.orderStatus === ORDER_STATUS.PARTLY_REFUNDED && person.orderStatus === PERSON_STATUS.REFUNDED
  if (!isRefunded) return undefined
  return isCompanion ? '同行人' : '购票人'
}
