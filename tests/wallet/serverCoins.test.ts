/** The coins that users buy from Apple and spend in the app. Each user of the seed data has 200. */

import { beforeEach, expect, test } from 'vitest'
import { ALREADY_CREDITED_CODE, PURCHASE_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import type { SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

const CHEAP_PRODUCT = 'com.velmora.velmoraapp68' // 54.40 coins
const EXPENSIVE_PRODUCT = 'com.velmora.velmoraapp1998'

/** The mock server accepts receipts that consist of the ids of the transaction and of the product. */
const PAYMENT = { productId: CHEAP_PRODUCT, transactionId: 9, verifyUrlString: `receipt-9-${CHEAP_PRODUCT}` }

let db: Database
beforeEach(() => {
  db = new Database()
})
const callApiAs = (user: SeedUserKey) => createApiClient(user, db)

test('a payment is credited once, to the first user who sends it', async () => {
  const callAsCustomer = callApiAs('customer')
  const callAsLearner = callApiAs('learner')
  await callAsCustomer('finance', PAYMENT)
  await expect(callAsLearner('finance', PAYMENT)).rejects.toMatchObject({ code: ALREADY_CREDITED_CODE })
  expect(await callAsCustomer('myBalance')).toBe('254.40')
  expect(await callAsLearner('myBalance')).toBe('200.00')
})

test('a receipt for another product is rejected', async () => {
  const payment = { ...PAYMENT, productId: EXPENSIVE_PRODUCT }
  const callAsCustomer = callApiAs('customer')
  await expect(callAsCustomer('finance', payment)).rejects.toMatchObject({ msg: '支付凭证校验失败' })
})

test('the purchase list contains what was paid with coins, but no unpaid orders', async () => {
  const callApi = callApiAs('customer')
  const { resultList: earlierPurchases } = await callApi('courseBuyLog')
  // The column costs 88 yuan. The user pays 8 of them with beans, which the server calls "integral", and 80 with coins.
  const COLUMN_TYPE = 0
  await callApi('buyRightnow', { buyType: COLUMN_TYPE, teacId: 22, integral: 8 })
  await callApi('generateOrderNO', { buyType: 'COLUMN', columnId: 12 }) // Stays unpaid.

  const { resultList: purchases } = await callApi('courseBuyLog')
  expect(purchases).toHaveLength(earlierPurchases!.length + 1)
  expect(purchases![0]).toMatchObject({
    type: PURCHASE_TYPE.TEACHER_COLUMN,
    id: 22,
    writerId: 105,
    integral: '8',
    price: '80',
  })
})
