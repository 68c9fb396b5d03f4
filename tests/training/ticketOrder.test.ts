import { describe, expect, test } from 'vitest'
import { PERSON_ROLE, ORDER_STATUS, PERSON_STATUS, type TrainingOrder } from '@/apis/records/training'
import { getRefunds, getShownOrder, getStamp } from '@/pages/profile/myNewTickets/ticketOrder'

/** The buyer has added a companion after the order. So there is a separate order for the companion. */
const createOrder = (orderStatus: number, companionStatus: number): TrainingOrder => ({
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
      createTime: 7,
    },
  ],
})

describe('the order that the page shows', () => {
  test("is the companion's order while the companion is unpaid, and has no time of payment", () => {
    const order = createOrder(ORDER_STATUS.COMPANION_UNPAID, PERSON_STATUS.UNPAID)
    expect(getShownOrder(order)).toEqual({
      orderNum: 'companion-order',
      orderId: 2,
      total: 9,
      surplusTime: 60,
      source: PERSON_ROLE.COMPANION,
    })
  })

  test("is the buyer's order while nothing is paid", () => {
    const order = createOrder(ORDER_STATUS.UNPAID, PERSON_STATUS.UNPAID)
    expect(getShownOrder(order)).toMatchObject({ orderNum: 'buyer-order', source: PERSON_ROLE.BUYER })
  })
})

describe('refunds and upgrades', () => {
  test.each([
    {
      situation: 'the whole order was refunded',
      order: createOrder(ORDER_STATUS.REFUNDED, PERSON_STATUS.PAID),
      stamps: { buyer: '已退款', companion: '已退款' },
      refunds: ['全部'],
    },
    {
      situation: 'the companion was refunded',
      order: createOrder(ORDER_STATUS.PARTLY_REFUNDED, PERSON_STATUS.REFUNDED),
      stamps: { buyer: undefined, companion: '已退款' },
      refunds: ['同行人'],
    },
    {
      situation: 'the ticket of the companion was upgraded',
      order: createOrder(ORDER_STATUS.PAID, PERSON_STATUS.UPGRADED),
      stamps: { buyer: undefined, companion: '已升级' },
      refunds: [],
    },
  ])('are shown if $situation', ({ order, stamps, refunds }) => {
    const [buyer, companion] = order.trainingOrderInfoList!
    expect({ buyer: getStamp(order, buyer), companion: getStamp(order, companion) }).toEqual(stamps)
    const refundTypes = getRefunds(order).map((rows) => rows.find(({ label }) => label === '退款类型')?.value)
    expect(refundTypes).toEqual(refunds)
  })
})
