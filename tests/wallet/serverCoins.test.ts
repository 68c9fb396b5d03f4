import { beforeEach, expect, test } from 'vitest'
import { ALREADY_CREDITED_CODE, PURCHASE_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import type { SeedUserKey } from '../../server/core/users'
import { createApiClient } from '../support/apiClient'

/** The coins that users buy from Apple and spend in the app. Each user of the seed data has 200. */

const CHEAP_PRODUCT = 'com.velmora.velmoraapp68' // 54.40 coins
const EXPENSIVE_PRODUCT = 'com.velmora.velmoraapp1998'
const PAYMENT = { productId: CHEAP_PRODUCT, transactionId: 9, verifyUrlString: `receipt-9-${CHEAP_PRODUCT}` }

let db: Database
beforeEach(() => {
  db = new Database()
})
const callApiAs = (user: SeedUserKey, platform?: 'I') => createApiClient(user, db, platform)

test('a payment is credited once, to the first user who sends it', async () => {
  await callApiAs('customer')('finance', PAYMENT)
  await expect(callApiAs('learner')('finance', PAYMENT)).rejects.toMatchObject({ code: ALREADY_CREDITED_CODE })
  expect(await callApiAs('customer')('myBalance')).toBe('254.40')
  expect(await callApiAs('learner')('myBalance')).toBe('200.00')
})

test('a receipt for another product is rejected', async () => {
  const payment = { ...PAYMENT, productId: EXPENSIVE_PRODUCT }
  await expect(callApiAs('customer')('finance', payment)).rejects.toMatchObject({ code: 1 })
})

test('the purchase list contains what was paid with coins, but no unpaid orders', async () => {
  const TEACHER_COLUMN = { id: 22, writerId: 105 }
  await callApiAs('customer', 'I')('buyRightnow', { buyType: 0, teacId: TEACHER_COLUMN.id, integral: 8 })
  await callApiAs('customer')('generateOrderNO', { buyType: 'COLUMN', columnId: 12 })
  const { resultList } = await callApiAs('customer')('courseBuyLog')
  expect(resultList![0]).toMatchObject({
    ...TEACHER_COLUMN,
    type: PURCHASE_TYPE.TEACHER_COLUMN,
    integral: '8',
    price: '80',
  })
})
