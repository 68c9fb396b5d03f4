/*
 * Checks the rules that decide whether a buyer is reminded to order lodging and whether lodging is
 * sold in the shop, and then how a raw lodging order is turned into what the page shows. The
 * functions get plain objects, so no test needs a server or a page. The cases vary a shared base
 * object by copying it, which keeps them independent of each other.
 */
import { describe, expect, test } from 'vitest'
import { BUY_MESSAGE, TRAIN_TYPE, type TrainingTicketUserStatus } from '@/apis/records/training'
import { toLodgingOrderView } from '@/features/training/lodging/lodgingOrder'
import { isLodgingSoldInShop, needsLodgingReminder } from '@/features/training/lodging/lodgingSale'

describe('the reminder to order lodging', () => {
  const CAMP = { trainType: TRAIN_TYPE.CAMP, supportAccMeal: 1 }
  const BOUGHT: TrainingTicketUserStatus = { buyMessage: BUY_MESSAGE.BOUGHT, hasAccMealConfig: true }

  test('is shown to buyers who have not ordered any', () => {
    expect(needsLodgingReminder(CAMP, BOUGHT)).toBe(true)
  })

  test('is shown while a part of the lodging is unpaid', () => {
    const status = { ...BOUGHT, hasAccMealOrder: true, hasPendingAccMealOrder: true }
    expect(needsLodgingReminder(CAMP, status)).toBe(true)
  })

  // Each row changes one field of the combination for which the first test expects the reminder,
  // so that field alone must hide it.
  test.each([
    { reason: 'the lodging is paid', ticket: CAMP, status: { ...BOUGHT, hasAccMealOrder: true } },
    { reason: 'the user has no ticket', ticket: CAMP, status: { ...BOUGHT, buyMessage: BUY_MESSAGE.BUY } },
    { reason: 'lodging can not be ordered yet', ticket: CAMP, status: { ...BOUGHT, hasAccMealConfig: false } },
    { reason: 'there is no lodging', ticket: { ...CAMP, supportAccMeal: 0 }, status: BOUGHT },
  ])('is hidden if $reason', ({ ticket, status }) => {
    expect(needsLodgingReminder(ticket, status)).toBe(false)
  })
})

// Both values count: ticket 73 is sold in the shop as one type but not as the other, and ticket 74
// of the first type isn't either.
test.each([
  { trainType: TRAIN_TYPE.OTHER_CAMP, ticketId: 73, isInShop: true },
  { trainType: TRAIN_TYPE.OTHER_CAMP, ticketId: 74, isInShop: false },
  { trainType: TRAIN_TYPE.AI, ticketId: 73, isInShop: false },
])('lodging for ticket $ticketId of type $trainType is sold in the shop: $isInShop', (row) => {
  expect(isLodgingSoldInShop({ trainType: row.trainType }, row.ticketId)).toBe(row.isInShop)
})

describe('a lodging order', () => {
  const PAID_ORDER = {
    orderCode: 'PAID',
    orderStatus: 1,
    totalPrice: 9,
    payTime: 5,
    mobile: '13800001000',
    idCard: '110101199003071234',
    orderItems: [
      { itemType: ' Hotel' },
      { name: '加房费', amount: 'x' },
      { itemName: '午餐', itemAmount: 4.5 },
      { name: '补录', itemAmountSnapshot: 0, amount: 3 },
    ],
  }

  test('groups its items by their type or name, and reads the amounts from old and new fields', () => {
    const { rooms, meals, others } = toLodgingOrderView(PAID_ORDER)
    // The type counts as a room despite its leading space and capital letter, and an item without
    // a name gets a general one. An amount that isn't a number becomes 0.00.
    expect(rooms).toMatchObject([{ name: '费用项' }, { name: '加房费', amount: '0.00' }])
    expect(meals).toMatchObject([{ name: '午餐', amount: '4.50' }])
    // The snapshot of 0 wins over the amount of 3, so a fallback has to test for a missing value,
    // not for a falsy one.
    expect(others).toMatchObject([{ name: '补录', amount: '0.00' }])
  })

  test('has nothing to pay once it is paid', () => {
    expect(toLodgingOrderView(PAID_ORDER).unpaid).toBeUndefined()
  })

  test('shows an unpaid addition in place of the paid order, with masked personal details', () => {
    // The addition has no items or personal details of its own, so those shown come from the paid
    // order around it.
    const order = toLodgingOrderView({ ...PAID_ORDER, unpaidOrderInfo: { orderCode: 'UNPAID', totalPrice: 2 } })
    expect(order.details).toEqual([
      { label: '手\u2002机\u2002号', value: '138****1000' },
      { label: '身份证号', value: '110101********1234' },
      { label: '订单编号', value: 'UNPAID' },
    ])
    // The total is that of the addition alone, neither the 9 already paid nor the sum of 11.
    expect(order.total).toBe('2.00')
    expect(order.rooms).toHaveLength(2)
  })
})
