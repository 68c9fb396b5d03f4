/** What the page of an order for lodging and meals shows. */

import { describe, expect, test } from 'vitest'
import { toLodgingOrderView } from '@/features/training/lodging/lodgingOrder'

const PAID_ORDER = {
  orderCode: 'PAID',
  orderStatus: 1, // Paid.
  totalPrice: 9,
  payTime: 5,
  mobile: '13800001000',
  idCard: '110101199003071234',
  orderItems: [{ itemType: 'hotel' }, { itemType: 'meal' }],
}

describe('an item', () => {
  test.each([
    { item: { itemType: ' Hotel' }, group: 'rooms', reason: 'its type, in any case and with spaces' },
    { item: { name: '加房费' }, group: 'rooms', reason: 'its name' },
    { item: { itemName: '午餐' }, group: 'meals', reason: 'its name' },
    { item: { name: '补录' }, group: 'others', reason: 'neither its type nor its name' },
  ] as const)('is among the $group because of $reason', ({ item, group }) => {
    expect(toLodgingOrderView({ orderItems: [item] })[group]).toHaveLength(1)
  })

  test.each([
    {
      item: { itemAmountSnapshot: 0, amount: 3 },
      amount: '0.00',
      source: 'at the time of the order, even if that is 0',
    },
    { item: { itemAmount: 4.5 }, amount: '4.50', source: 'of an older order' },
    { item: { amount: 'x' }, amount: '0.00', source: '0 if it is invalid' },
  ])('shows the amount $source', ({ item, amount }) => {
    expect(toLodgingOrderView({ orderItems: [item] }).others).toEqual([{ name: '费用项', amount, kind: 'other' }])
  })
})

test('a paid order has nothing to pay', () => {
  expect(toLodgingOrderView(PAID_ORDER).unpaid).toBeUndefined()
})

test('an unpaid addition is shown in place of the paid order, with what it lacks from that order', () => {
  const order = toLodgingOrderView({ ...PAID_ORDER, unpaidOrderInfo: { orderCode: 'UNPAID', totalPrice: 2 } })
  expect(order.details).toEqual([
    { label: '手\u2002机\u2002号', value: '138****1000' }, // The spaces make the label as wide as the others.
    { label: '身份证号', value: '110101********1234' },
    { label: '订单编号', value: 'UNPAID' },
  ])
  expect(order.total).toBe('2.00')
  expect(order.rooms).toHaveLength(1)
  expect(order.meals).toHaveLength(1)
})
