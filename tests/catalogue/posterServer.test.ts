/**
 * Posters advertise the membership or a column, with a QR code for buying it. This tests how the mock server sells
 * them.
 */

import { expect, test } from 'vitest'
import { POSTER_ERROR, POSTER_TYPE } from '@/apis/records/posters'
import type { CodeOf } from '@/utils/codes'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

/** Owns none of the products below. */
const BUYER = 'salesperson'

/** For the membership, the server ignores the column. */
const NO_COLUMN = 0
const COLUMN_ID = 12

/** The mock server raises the price of this column as soon as a user has seen it. */
const COLUMN_WITH_CHANGING_PRICE_ID = 23
const TEAM_COLUMN_ID = 32
const WITHDRAWN_TEAM_COLUMN_ID = 33
const UNKNOWN_USER_ID = 999

/** The `type` in the response to a successful order. */
const NO_ERROR = 0

interface Purchase {
  posterType: CodeOf<typeof POSTER_TYPE>
  columnId: number
  recommenderId?: number
}

/** Opens a poster, and tries to buy what it sells. */
async function tryToBuyWithPoster(db: Database, { posterType, columnId, recommenderId }: Purchase) {
  const callApi = createApiClient(BUYER, db)
  const loadPoster = () => callApi('columnProfile', { teacType: posterType, teacId: columnId })
  const { columnPrice: price } = await loadPoster()
  const { type: errorType, orderNo } = await callApi('generateOrderNO', {
    teamPosterType: posterType,
    columnId,
    price,
    teamRecommendId: recommenderId,
  })
  // There is no order if the server has refused the sale.
  const order = getOrders(db).find((candidate) => candidate.orderNo === orderNo)
  if (order) payOrder(db, order)
  const { buyState: isOwned } = await loadPoster() // Now the poster says whether the user owns the product.
  return { errorType, isOwned, order }
}

test.each([
  { name: 'the membership', posterType: POSTER_TYPE.MEMBERSHIP, columnId: NO_COLUMN },
  { name: 'a column', posterType: POSTER_TYPE.PLATFORM_COLUMN, columnId: COLUMN_ID },
  { name: 'a team column', posterType: POSTER_TYPE.TEAM_COLUMN, columnId: TEAM_COLUMN_ID },
])('a poster sells $name', async ({ posterType, columnId }) => {
  const result = await tryToBuyWithPoster(new Database(), { posterType, columnId })
  expect(result).toMatchObject({ errorType: NO_ERROR, isOwned: true })
})

test('the order contains the user who has recommended the product', async () => {
  const db = new Database()
  const recommenderId = getSeedUser(db, 'main').userId
  const purchase = { posterType: POSTER_TYPE.TEAM_COLUMN, columnId: TEAM_COLUMN_ID, recommenderId }
  expect(await tryToBuyWithPoster(db, purchase)).toMatchObject({
    errorType: NO_ERROR,
    isOwned: true,
    order: { details: { recommenderId } },
  })
})

test.each([
  {
    reason: 'the price has changed',
    posterType: POSTER_TYPE.TEACHER_COLUMN,
    columnId: COLUMN_WITH_CHANGING_PRICE_ID,
    errorType: POSTER_ERROR.CHANGED,
  },
  {
    reason: 'the column was withdrawn',
    posterType: POSTER_TYPE.TEAM_COLUMN,
    columnId: WITHDRAWN_TEAM_COLUMN_ID,
    errorType: POSTER_ERROR.NOT_ON_SALE,
  },
  {
    reason: 'the recommender does not exist',
    posterType: POSTER_TYPE.TEAM_COLUMN,
    columnId: TEAM_COLUMN_ID,
    recommenderId: UNKNOWN_USER_ID,
    errorType: POSTER_ERROR.BAD_RECOMMENDER,
  },
])('a poster sells nothing if $reason', async ({ errorType, ...purchase }) => {
  const result = await tryToBuyWithPoster(new Database(), purchase)
  expect(result).toMatchObject({ errorType, isOwned: false })
})
