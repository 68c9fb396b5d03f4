/** How the mock server sells courses and columns. The buyer owns a column, and therefore gets others at a discount. */

import { beforeEach, expect, test } from 'vitest'
import { Database } from '../../server/core/database'
import { getSeedUser, type User } from '../../server/core/users'
import { getBuyStatus } from '../../server/database/membership/ownership'
import { payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'
import { trackNewOrders } from './serverState'

const BUYER = 'customer'
const OWNED_COLUMN_ID = 13
const COURSE = { id: 2043, columnId: 21 }
const FREE_COURSE_ID = 2041
const WITHDRAWN_COURSE_ID = 2066

/** The price of the column for this buyer, in yuan. */
const DISCOUNTED_PRICE = 99

const courseOrder = { buyType: 'SINGLE', articleId: COURSE.id, columnId: COURSE.columnId, integral: '0' }
const columnOrder = {
  buyType: 'COLUMN',
  columnId: COURSE.columnId,
  integral: '0',
  columnDiscountsPrice: String(DISCOUNTED_PRICE),
}

/** The most that beans can pay for the course, in yuan: half of its price. */
const MAX_BEANS = '9.95'

/** The request to buy the column with coins, which cost one yuan each. The `buyType` 0 stands for columns. */
const coinPurchase = { teacId: COURSE.columnId, buyType: 0 }

let db: Database
let user: User
let callApi: ReturnType<typeof createApiClient>
let getNewOrders: ReturnType<typeof trackNewOrders>
beforeEach(() => {
  db = new Database()
  getNewOrders = trackNewOrders(db)
  user = getSeedUser(db, BUYER)
  callApi = createApiClient(BUYER, db)
})

test.each([
  {
    reason: 'it pays more than half of the price with beans',
    fields: { ...courseOrder, integral: '9.96' },
    message: '健康豆',
  },
  { reason: 'its beans are negative', fields: { ...courseOrder, integral: '-1' }, message: '健康豆' },
  {
    reason: 'its discount differs from that on the server',
    fields: { ...columnOrder, columnDiscountsPrice: '1' },
    message: '优惠',
  },
  {
    reason: 'it lacks the discount that the user has seen',
    fields: { ...columnOrder, columnDiscountsPrice: '' },
    message: '优惠',
  },
  {
    reason: 'its type is "constructor", which exists on every JavaScript object',
    fields: { buyType: 'constructor' },
    message: '暂不支持',
  },
  { reason: 'the course is free', fields: { ...courseOrder, articleId: FREE_COURSE_ID }, message: '不单独出售' },
  { reason: 'the course is withdrawn', fields: { ...courseOrder, articleId: WITHDRAWN_COURSE_ID }, message: '下架' },
  {
    reason: 'the user has the column',
    fields: { buyType: 'COLUMN', columnId: OWNED_COLUMN_ID },
    message: '已购买',
  },
])('the server rejects an order if $reason', async ({ fields, message }) => {
  await expect(callApi('generateOrderNO', fields)).rejects.toThrow(message)
  expect(getNewOrders()).toEqual([])
})

test('a new order closes the unpaid one, and can use its beans', async () => {
  user.beans = 3260 // In hundredths of a bean. A bean replaces one yuan.
  await callApi('generateOrderNO', { ...courseOrder, integral: MAX_BEANS })
  // This takes all beans, so it is only possible if the first order has returned its beans.
  await callApi('generateOrderNO', { ...columnOrder, integral: '32.60' })
  expect(user.beans).toBe(0)
  expect(getNewOrders().map(({ state }) => state)).toEqual(['closed', 'unpaid'])
})

test('the beans of an unpaid order are offered for the next order, which would close it', async () => {
  user.beans = 3260
  await callApi('generateOrderNO', { ...columnOrder, integral: '32.60' })
  expect(await callApi('getColumnPayInfo', columnOrder)).toMatchObject({
    price: '129.00',
    columnDiscountsPrice: '99.00',
    countIntegral: '32.60',
  })
})

test('a column includes its courses', async () => {
  await callApi('generateOrderNO', columnOrder)
  payOrder(db, getNewOrders()[0])
  expect(getBuyStatus(db, user, COURSE)).toBe('COLUMN')
  await expect(callApi('generateOrderNO', courseOrder)).rejects.toThrow('已购买')
})

test('a purchase with coins costs as many coins as yuan, and closes the unpaid order', async () => {
  const PROMOTER_ID = 1004
  await callApi('generateOrderNO', { ...courseOrder, promoteId: PROMOTER_ID })
  user.coins = DISCOUNTED_PRICE * 100
  await callApi('buyRightnow', coinPurchase)
  expect(user.coins).toBe(0)
  expect(getNewOrders()).toMatchObject([
    { kind: 'course', state: 'closed', promoteId: PROMOTER_ID },
    { kind: 'column', state: 'paid', coins: DISCOUNTED_PRICE * 100 },
  ])
})

test('the server rejects a purchase with too few coins with a code of its own', async () => {
  const INSUFFICIENT_COINS_CODE = 2
  user.coins = DISCOUNTED_PRICE * 100 - 1
  await expect(callApi('buyRightnow', coinPurchase)).rejects.toMatchObject({ code: INSUFFICIENT_COINS_CODE })
})

test('coins cannot buy the type "constructor", which exists on every JavaScript object', async () => {
  await expect(callApi('buyRightnow', { buyType: 'constructor' })).rejects.toThrow('暂不支持')
})
