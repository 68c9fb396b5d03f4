/*
 * Calls the handlers that sell courses and columns as plain functions, then reads the outcome from
 * the user's balances and the list of orders. `shop` ties one user to one new database, so
 * consecutive `ask` calls build on each other: a later order or a purchase with coins closes the
 * unpaid order before it.
 */
import { expect, test, vi } from 'vitest'
import { users } from '../../server/core/users'
import { payOrder, orders } from '../../server/database/payment/orders'
import { buyStatus } from '../../server/database/membership/ownership'
import type { Call } from '../../server/core/endpoints'
import bank from '../../server/payment/bankCards.endpoints'
import purchases from '../../server/membership/purchases.endpoints'
import { Database } from '../../server/core/database'

const ORDER = 'generateOrderNO'
const COLUMN_INFO = 'getColumnPayInfo'
const COINS = 'buyRightnow'
/** The third member learns here already, and has column 13. */
function shop(place = 2) {
  const db = new Database()
  // This is the record inside `db`, not a copy. Tests set `me.coins` on it and read `me.beans`
  // from it after a call.
  const me = users(db).all[place]
  const all = { ...purchases, ...bank } as unknown as Record<string, (call: Call) => unknown>
  return {
    db,
    me,
    ask: (path: string, fields: Record<string, string>) =>
      all[path]({ db, fields, requireUser: () => me, log: vi.fn() } as unknown as Call),
  }
}
const single = { buyType: 'SINGLE', articleId: '2043', columnId: '21', integral: '0' }
const column = { buyType: 'COLUMN', columnId: '21', integral: '0', columnDiscountsPrice: '99' }

test.each([
  ['more beans than may be used', { ...single, integral: '9.96' }, '健康豆'],
  ['beans below zero', { ...single, integral: '-1' }, '健康豆'],
  ['a discount of its own making', { ...column, columnDiscountsPrice: '1' }, '优惠'],
  ['without the discount that was shown', { ...column, columnDiscountsPrice: '' }, '优惠'],
  ['a word that every object knows', { buyType: 'constructor' }, '暂不支持'],
  ['a free course', { ...single, articleId: '2041' }, '不单独出售'],
  ['a course off the shelf', { ...single, articleId: '2066' }, '下架'],
  ['a column that is there already', { buyType: 'COLUMN', columnId: '13' }, '已购买'],
])('no order for %s', (_, fields, words) => {
  const { ask, db } = shop()
  expect(() => ask(ORDER, fields)).toThrow(words)
  expect(orders(db)).toEqual([])
})

test('a new order takes the place and the beans of one that was never paid', () => {
  const { ask, db, me } = shop()
  // Beans are counted in hundredths. The first order takes 995 and the second 3260, but only 3260
  // may be missing at the end, so the first 995 must have come back.
  const beans = me.beans
  ask(ORDER, { ...single, integral: '9.95' })
  ask(ORDER, { ...column, integral: '32.60' })
  expect([me.beans, ask(COLUMN_INFO, column)]).toEqual([
    beans - 3260,
    expect.objectContaining({ price: '129.00', columnDiscountsPrice: '99.00', countIntegral: '32.60' }),
  ])
  const [before, now] = orders(db)
  payOrder(db, now)
  // Course 2043 belongs to column 21, so paying for the column makes the course count as bought,
  // and the single order below is refused.
  expect([before.state, buyStatus(db, me, { id: 2043, columnId: 21 })]).toEqual(['closed', 'COLUMN'])
  expect(() => ask(ORDER, single)).toThrow('已购买')
})

test('coins pay the same price; too few are refused with a code of their own', () => {
  const { ask, me, db } = shop()
  ask(ORDER, { ...single, promoteId: '1004' })
  expect(() => ask(COINS, { buyType: 'constructor' })).toThrow('暂不支持')
  me.coins = 9899
  expect(() => ask(COINS, { teacId: '21', buyType: '0' })).toThrow(expect.objectContaining({ code: 2 }))
  // The discounted price of 99.00 is 9900 in hundredths. With 9899 the purchase fails with code 2;
  // with 9900 it succeeds and leaves exactly 0.
  me.coins = 9900
  ask(COINS, { teacId: '21', buyType: '0' })
  expect(me.coins).toBe(0)
  expect(orders(db).slice(-2)).toMatchObject([
    { kind: 'course', state: 'closed', promoteId: 1004 },
    { kind: 'column', state: 'paid', coins: 9900 },
  ])
})
