/** What the page of an order for a training shows. */

import { describe, expect, test } from 'vitest'
import { PERSON_ROLE, ORDER_STATUS, PERSON_STATUS, type TrainingOrder } from '@/apis/records/trainingOrders'
import { getRefunds, getShownOrder, getStamp } from '@/pages/profile/myNewTickets/ticketOrder'
import type { CodeOf } from '@/utils/codes'

interface Statuses {
  /** The status of the whole order. */
  orderStatus: CodeOf<typeof ORDER_STATUS>
  companionStatus: CodeOf<typeof PERSON_STATUS>
}

/**
 * An order to which the buyer has added a companion later. The companion is in the same list as the buyer, but has an
 * order of their own, with its own number, price and deadline.
 */
const createOrder = ({ orderStatus, companionStatus }: Statuses): TrainingOrder => ({
  orderStatus,
  orderNum: 'buyer-order',
  payTime: 5,
  trainingOrderInfoList: [
    { sourceValue: PERSON_ROLE.BUYER, orderStatus: PERSON_STATUS.PAID },
    {
      sourceValue: PERSON_ROLE.COMPANION,
      orderStatus: companionStatus,
      orderNum: 'companion-order',
      orderId: 2,
      price: 9,
      surplusTime: 60,
      createTime: 7, // Must not be shown as the time of payment.
    },
  ],
})

describe('the order that the page shows', () => {
  test("the page shows the companion's order while only that is unpaid", () => {
    const order = createOrder({
      orderStatus: ORDER_STATUS.COMPANION_UNPAID,
      companionStatus: PERSON_STATUS.UNPAID,
    })
    expect(getShownOrder(order)).toEqual({
      orderNum: 'companion-order',
      orderId: 2,
      total: 9,
      secondsLeft: 60,
      holderRole: PERSON_ROLE.COMPANION,
      payTime: undefined,
    })
  })

  test("the page shows the buyer's order while nothing is paid", () => {
    const order = createOrder({ orderStatus: ORDER_STATUS.UNPAID, companionStatus: PERSON_STATUS.UNPAID })
    expect(getShownOrder(order)).toMatchObject({ orderNum: 'buyer-order', holderRole: PERSON_ROLE.BUYER })
  })
})

describe('refunds and upgrades', () => {
  const getRefundType = (rows: ReturnType<typeof getRefunds>[number]) =>
    rows.find(({ label }) => label === '退款类型')?.value

  // If the whole order was refunded, the status of each person doesn't matter.
  const ALL_REFUNDED = createOrder({ orderStatus: ORDER_STATUS.REFUNDED, companionStatus: PERSON_STATUS.PAID })
  const COMPANION_REFUNDED = createOrder({
    orderStatus: ORDER_STATUS.PARTLY_REFUNDED,
    companionStatus: PERSON_STATUS.REFUNDED,
  })
  const COMPANION_UPGRADED = createOrder({
    orderStatus: ORDER_STATUS.PAID,
    companionStatus: PERSON_STATUS.UPGRADED,
  })

  test.each([
    { situation: 'the whole order was refunded', order: ALL_REFUNDED, stamps: ['已退款', '已退款'] },
    { situation: 'the companion was refunded', order: COMPANION_REFUNDED, stamps: [undefined, '已退款'] },
    { situation: 'the ticket of the companion was upgraded', order: COMPANION_UPGRADED, stamps: [undefined, '已升级'] },
  ])('the buyer and the companion are stamped with $stamps if $situation', ({ order, stamps }) => {
    expect(order.trainingOrderInfoList!.map((person) => getStamp(order, person))).toEqual(stamps)
  })

  test.each([
    { situation: 'the whole order was refunded', order: ALL_REFUNDED, refundTypes: ['全部'] },
    { situation: 'the companion was refunded', order: COMPANION_REFUNDED, refundTypes: ['同行人'] },
    { situation: 'nothing was refunded', order: COMPANION_UPGRADED, refundTypes: [] },
  ])('the types of refund are $refundTypes if $situation', ({ order, refundTypes }) => {
    expect(getRefunds(order).map(getRefundType)).toEqual(refundTypes)
  })
})
