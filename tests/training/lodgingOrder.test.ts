/** What the page of an order for lodging and meals shows. */

import { describe, expect, test } from 'vitest'
import { LODGING_ORDER_STATUS } from '@/apis/records/lodging'
import { toLodgingOrderView } from '@/features/training/lodging/lodgingOrder'

/**
 * Has one item of each known type and full-length `mobile` and `idCard` values, so that the last
 * test can tell which parts an addition without them takes over.
 */
const PAID_ORDER = {
  orderCode: 'PAID',
  orderStatus: LODGING_ORDER_STATUS.PAID,
  totalPrice: 9,
  payTime: 5,
  mobile: '13800001000',
  idCard: '110101199003071234',
  orderItems: [{ itemType: 'hotel' }, { itemType: 'meal' }],
}

describe('the items', () => {
  test.each([
    { item: { itemType: ' Hotel' }, group: 'rooms', reason: 'its type, whatever the spaces and the capital letters' },
    { item: { name: '加房费' }, group: 'rooms', reason: 'its name' },
    { item: { itemName: '午餐' }, group: 'meals', reason: 'its name' },
  ] as const)('an item is among the $group because of $reason', ({ item, group }) => {
    expect(toLodgingOrderView({ orderItems: [item] })[group]).toHaveLength(1)
  })

  test('an item is among the others if its type is missing and its name says nothing', () => {
    expect(toLodgingOrderView({ orderItems: [{ name: '补录' }] }).others).toHaveLength(1)
  })

  // These items have neither a type nor a name, so they land in `others` under the default name
  // 费用项. The first row also sets `amount` to 3: a fallback that treats 0 as missing would give
  // 3.00 instead of 0.00.
  test.each([
    { item: { itemAmountSnapshot: 0, amount: 3 }, amount: '0.00', rule: 'its `itemAmountSnapshot`, even if that is 0' },
    { item: { itemAmount: 4.5 }, amount: '4.50', rule: 'its `itemAmount` if there is no snapshot, as in older orders' },
    { item: { amount: 'x' }, amount: '0.00', rule: '0 if the amount is not a number' },
  ])('the amount of an item is $rule', ({ item, amount }) => {
    expect(toLodgingOrderView({ orderItems: [item] }).others).toEqual([{ name: '费用项', amount, kind: 'other' }])
  })
})

test('a paid order has nothing to pay', () => {
  expect(toLodgingOrderView(PAID_ORDER).unpaid).toBeUndefined()
})

test('an unpaid addition replaces the paid order, but missing details and items come from the paid order', () => {
  const addition = { orderCode: 'UNPAID', totalPrice: 2 }
  const order = toLodgingOrderView({ ...PAID_ORDER, unpaidOrderInfo: addition })
  expect(order.unpaid).toEqual(addition)
  // The list must match completely, so the `payTime` of the paid order gets no row. The phone
  // number keeps its first 3 and last 4 digits, and the identity number its first 6 and last 4.
  expect(order.details).toEqual([
    { label: '手\u2002机\u2002号', value: '138****1000' }, // The spaces make the label as wide as the others.
    { label: '身份证号', value: '110101********1234' },
    { label: '订单编号', value: 'UNPAID' },
  ])
  // The total is that of the addition, 2, and not the 9 of the paid order.
  expect(order.total).toBe('2.00')
  expect(order.rooms).toHaveLength(1)
  expect(order.meals).toHaveLength(1)
})
