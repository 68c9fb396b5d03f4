/*
 * Calls the functions behind the ticket, sign-up, order and lodging pages directly, with small
 * hand-written records, and compares their results with exact texts and numbers. No page is opened
 * and no server is asked. The tests share only a few constant statuses, which they spread into new
 * objects, so they can run in any order. Where a result depends on the current time, the time is
 * passed in as an argument.
 */
import { expect, test } from 'vitest'
import type { TrainingOrder, TrainingTicketDetail, TrainingTicketUserStatus } from '@/apis/records/training'
import { formatTimeToPay } from '@/components/pay/timeToPay'
import { formatEventTime } from '@/features/training/detail/eventTime'
import {
  getBuyButton,
  sellsLodgingInShop,
  countTicketsLeft,
  formatTicketPrice,
  needsLodgingReminder,
  getSaleStart,
  getPageTitle,
} from '@/features/training/detail/sale'
import { readLodgingOrder } from '@/features/training/lodging/lodgingOrder'
import { getAmountToPay, getOriginalPrices, withOption } from '@/features/training/prices'
import { parseRecommendId } from '@/features/training/signUp/useSignUp'
import { getShownOrder, getRefunds, getStamp } from '@/pages/profile/myNewTickets/ticketOrder'

/**
 * Spread over a status to make an upgrade possible. The cases below show that this needs a
 * non-empty `upgradeableItems` and the message of a bought ticket: a sold-out ticket stays sold
 * out.
 */
const upgrade = { canUpgrade: true, upgradeableItems: [{ id: 1 }], ticketNo: 'A1' }
const BUY = { buyMessage: '立即购买' }
const BOUGHT = { buyMessage: '已购买' }

// A countdown names only its largest unit that isn't zero, rounded down: 86,399 s are 23 h 59 min
// 59 s and give 23时. While it runs, it replaces the buy button, and the expected object has no
// `action`.
test.each<[TrainingTicketUserStatus, number, object]>([
  [BUY, 0, { text: '立即购买', action: 'buy' }],
  [{ buyMessage: '添加同行人' }, 0, { text: '添加同行人', action: 'addCompanion' }],
  [{ ...BOUGHT, ...upgrade }, 0, { text: '升级更高门票', note: '（当前票号：A1）', action: 'upgrade' }],
  [{ ...BOUGHT, ...upgrade, upgradeableItems: [] }, 0, { text: '已购买 (A1)', isDisabled: true }],
  [BOUGHT, 0, { text: '已购买', isDisabled: true }],
  [{ buyMessage: '已售罄', ...upgrade }, 0, { text: '已售罄', isDisabled: true }],
  [{ buyMessage: '审核中' }, 0, { text: '审核中' }],
  [BUY, 2 * 86_400 + 3 * 3600, { text: '购买倒计时：2天' }],
  [BUY, 86_399, { text: '购买倒计时：23时' }],
  [BUY, 3599, { text: '购买倒计时：59分' }],
  [BUY, 1, { text: '购买倒计时：1秒' }],
])('the button for %j, %i s before the sale', (status, seconds, button) => {
  expect(getBuyButton(status, seconds)).toEqual(button)
})

test('a summit shows the range and the sum of its options; other kinds have their titles', () => {
  // Each option has two tickets, so three options make the 6 expected below. The `price` of 1
  // shows up only when there are no options.
  const summit = (...prices: number[]) => ({
    trainType: 5,
    price: 1,
    priceItem: prices.map((price, id) => ({ id, price, ticketCount: 2 })),
  })
  // `map` also passes the index and the array, so a second parameter of `formatTicketPrice` would
  // receive the index here.
  expect([summit(100, 80, 80), summit(80, 80), summit(), { price: 0 }, {}].map(formatTicketPrice)).toEqual([
    '80-100',
    '80',
    '1',
    '0',
    '',
  ])
  expect(countTicketsLeft(summit(1, 2, 3))).toBe(6)
  const ticketList = [{ id: 1 }]
  // Type 3 gets the title of a summit through its list, whereas type 6, here sent as a string, has
  // its own title despite the list.
  const tickets = [{ trainType: 3, ticketList }, { trainType: '6', ticketList }, { trainType: 4 }, { trainType: 1 }]
  expect(tickets.map(getPageTitle)).toEqual(['健康产业峰会', '康养旅居', '线下实训营', undefined])
})

test('only a sale to come that the member can still join counts down', () => {
  const now = Date.UTC(2026, 0)
  const later = now + 1000
  const start = (ticket: TrainingTicketDetail, status = BUY) => getSaleStart({ trainType: 3, ...ticket }, status, now)
  // The start may come in milliseconds, in seconds or as a string of seconds, and the result is in
  // milliseconds each time. `later` is a whole number of seconds, so dividing by 1000 loses
  // nothing.
  expect([later, later / 1000, `${later / 1000}`].map((applyTime) => start({ applyTime }))).toEqual([
    later,
    later,
    later,
  ])
  // No countdown for a sale that starts exactly now, a missing start, a ticket already bought, or
  // a type 3 training with price options.
  const none = [
    start({ applyTime: now }),
    start({}),
    start({ applyTime: later }, BOUGHT),
    start({ applyTime: later, ticketList: [{ id: 1 }] }),
  ]
  expect(none).toEqual([undefined, undefined, undefined, undefined])
})

test('a buyer is reminded of lodging until it is paid; the early camps sell it in the shop', () => {
  // `flags` comes last, so `reminds(BUY)` replaces the message of `BOUGHT` and stands for a user
  // without a ticket.
  const reminds = (flags: TrainingTicketUserStatus, supportAccMeal = 1) =>
    needsLodgingReminder({ trainType: 3, supportAccMeal }, { ...BOUGHT, hasAccMealConfig: true, ...flags })
  expect([reminds({}), reminds({ hasAccMealOrder: true, hasPendingAccMealOrder: true })]).toEqual([true, true])
  expect([
    reminds({ hasAccMealOrder: true }),
    reminds(BUY),
    reminds({ hasAccMealConfig: false }),
    reminds({}, 0),
  ]).not.toContain(true)
  // Both conditions are needed: id 73 is the last that counts, and only together with type 4.
  expect([
    sellsLodgingInShop({ trainType: 4 }, 73),
    sellsLodgingInShop({ trainType: 4 }, 74),
    sellsLodgingInShop({ trainType: 7 }, 73),
  ]).toEqual([true, false, false])
})

// An end on the same day adds just its time, and one on another day its full date. Without an end,
// or with one before the start, the weekday of the start is shown instead.
test.each([
  ['2026-03-01 17:30:00', '2026.03.01 09:00 — 17:30'],
  ['2026-03-03T12:00', '2026.03.01 09:00 — 2026.03.03 12:00'],
  [undefined, '2026.03.01 09:00 周日'],
  ['2026-02-01 09:00', '2026.03.01 09:00 周日'],
])('an event that ends at %s', (end, text) => {
  expect(formatEventTime('2026-03-01 09:00:00', end)).toBe(text)
  expect(formatEventTime('soon', end)).toBe('')
})

test('the form prices alumni, two people, an option and an upgrade', () => {
  const form = { price: 19.9, combatPrice: 10.1 }
  const alumnus = { ...form, isCombatStudent: true }
  const option = withOption(alumnus, { id: 2, price: 50, scribingPrice: 80 })
  // Amounts are in hundredths, and the third argument is subtracted: 50 becomes 5000, less 1010 is
  // 3990. A larger deduction stops at 0. The price 19.9 also checks rounding, as 19.9 * 100 falls
  // just short of 1990 in floating point.
  expect([
    getAmountToPay(form, 2),
    getAmountToPay(alumnus, 1),
    getAmountToPay(option, 1, 1010),
    getAmountToPay(option, 1, 9000),
  ]).toEqual([3980, 1010, 3990, 0])
  expect([getOriginalPrices(form, []), getOriginalPrices(alumnus, []), getOriginalPrices(option, [], 1010)]).toEqual([
    [],
    [1990],
    [6990],
  ])
  // The second amount is the sum for both items: 5 + 7 = 12, so 1200. The `scribingPrice` counts
  // only for the item without a `price`.
  expect(
    getOriginalPrices(alumnus, [
      { id: 1, price: 5, combatPrice: 4, scribingPrice: 9 },
      { id: 2, scribingPrice: 7 },
    ]),
  ).toEqual([1990, 1200])
})

test('a referrer that the server could not take counts as none', () => {
  // 2147483647 is the largest signed 32-bit integer; one more already counts as no referrer.
  expect(['2147483647', '2147483648', '-1', '12.5', '', '007', undefined].map(parseRecommendId)).toEqual([
    2147483647, 0, 0, 0, 0, 7, 0,
  ])
})

test('an unpaid companion is the part to pay, and has no pay time; refunds show by who got them', () => {
  const order = (orderStatus: number, companion: number): TrainingOrder => ({
    orderStatus,
    orderNum: 'main',
    payTime: 5,
    trainingOrderInfoList: [
      { sourceValue: 1, orderStatus: 1 },
      {
        sourceValue: 3,
        orderStatus: companion,
        orderNum: 'added',
        orderId: 2,
        price: 9,
        surplusTime: 60,
        createTime: 7,
      },
    ],
  })
  expect(getShownOrder(order(1, 0))).toEqual({ orderNum: 'added', orderId: 2, total: 9, surplusTime: 60, source: 3 })
  expect(getShownOrder(order(0, 0))).toMatchObject({ orderNum: 'main', source: 1 })
  // Takes the second row of each refund, so the order of the rows matters here.
  const seen = (one: TrainingOrder) => [
    one.trainingOrderInfoList!.map((person) => getStamp(one, person)),
    getRefunds(one).map((rows) => rows[1].value),
  ]
  expect(seen(order(3, 1))).toEqual([['已退款', '已退款'], ['全部']])
  expect(seen(order(4, 3))).toEqual([[undefined, '已退款'], ['同行人']])
  expect(seen(order(2, 5))).toEqual([[undefined, '已升级'], []])
})

test('an unpaid lodging order lies over the paid one, and items are sorted by type or name', () => {
  // The first two items are rooms, one by its type despite the space and capital, the other by its
  // name. An amount that isn't a number becomes 0.00, and a snapshot of 0 wins over the `amount`
  // of 3.
  const orderItems = [
    { itemType: ' Hotel' },
    { name: '加房费', amount: 'x' },
    { itemName: '午餐', itemAmount: 4.5 },
    { name: '补录', itemAmountSnapshot: 0, amount: 3 },
  ]
  const paid = {
    orderCode: 'P',
    orderStatus: 1,
    totalPrice: 9,
    payTime: 5,
    mobile: '13800001000',
    idCard: '110101199003071234',
    orderItems,
  }
  expect(readLodgingOrder(paid)).toMatchObject({
    unpaid: undefined,
    rooms: [{ name: '费用项' }, { amount: '0.00' }],
    meals: [{ amount: '4.50' }],
    others: [{ amount: '0.00' }],
  })
  // The unpaid order replaces the code and the total but has no items, so the two rooms of the
  // paid order remain. No time of payment appears among the details.
  const both = readLodgingOrder({ ...paid, unpaidOrderInfo: { orderCode: 'U', totalPrice: 2 } })
  expect(both.details.map(({ value }) => value)).toEqual(['138****1000', '110101********1234', 'U'])
  expect([both.total, both.rooms.length]).toEqual(['2.00', 2])
})

test('the time left to pay', () => {
  // Hours are split off only if the second argument is true: 3725 s are 1 h, 2 min and 5 s.
  // Otherwise the minutes run past 59.
  expect([
    formatTimeToPay(125),
    formatTimeToPay(3600),
    formatTimeToPay(3725, true),
    formatTimeToPay(65, true),
    formatTimeToPay(0),
  ]).toEqual(['2分5秒', '60分0秒', '1时2分5秒', '1分5秒', '订单已关闭'])
})
