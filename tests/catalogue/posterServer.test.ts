import { expect, test } from 'vitest'
import { POSTER_ERROR, POSTER_TYPE } from '@/apis/records/posters'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'

/** How the mock server sells the membership and columns with posters. */

const BUYER = 'salesperson'
const COLUMN_ID = 12
/** The price of this column changes after a user has seen it. */
const COLUMN_WITH_CHANGING_PRICE_ID = 23
const TEAM_COLUMN_ID = 32
const WITHDRAWN_TEAM_COLUMN_ID = 33
const UNKNOWN_USER_ID = 999

/** Opens a poster and tries to buy what it sells. */
async function buyWithPoster(db: Database, teamPosterType: number, columnId: number, teamRecommendId?: number) {
  const callApi = createApiClient(BUYER, db)
  const loadPoster = () => callApi('columnProfile', { teacType: teamPosterType, teacId: columnId })
  const { columnPrice: price } = await loadPoster()
  const { type, orderNo } = await callApi('generateOrderNO', { teamPosterType, columnId, price, teamRecommendId })
  const order = getOrders(db).find((candidate) => candidate.orderNo === orderNo)
  if (order) payOrder(db, order)
  return { errorType: type, isOwned: (await loadPoster()).buyState }
}

test.each([
  { name: 'the membership', type: POSTER_TYPE.MEMBERSHIP, columnId: 0 },
  { name: 'a column', type: POSTER_TYPE.PLATFORM_COLUMN, columnId: COLUMN_ID },
  { name: 'a team column', type: POSTER_TYPE.TEAM_COLUMN, columnId: TEAM_COLUMN_ID },
])('a poster sells $name', async ({ type, columnId }) => {
  const result = await buyWithPoster(new Database(), type, columnId)
  expect(result).toEqual({ errorType: 0, isOwned: true })
})

test('a poster can name the user who recommends the product', async () => {
  const db = new Database()
  const recommenderId = getSeedUser(db, 'main').userId
  const result = await buyWithPoster(db, POSTER_TYPE.TEAM_COLUMN, TEAM_COLUMN_ID, recommenderId)
  expect(result).toEqual({ errorType: 0, isOwned: true })
})

test.each([
  {
    reason: 'the price has changed',
    type: POSTER_TYPE.TEACHER_COLUMN,
    columnId: COLUMN_WITH_CHANGING_PRICE_ID,
    errorType: POSTER_ERROR.CHANGED,
  },
  {
    reason: 'the column was withdrawn',
    type: POSTER_TYPE.TEAM_COLUMN,
    columnId: WITHDRAWN_TEAM_COLUMN_ID,
    errorType: POSTER_ERROR.NOT_ON_SALE,
  },
  {
    reason: 'the recommender does not exist',
    type: POSTER_TYPE.TEAM_COLUMN,
    columnId: TEAM_COLUMN_ID,
    recommenderId: UNKNOWN_USER_ID,
    errorType: POSTER_ERROR.BAD_RECOMMENDER,
  },
])('a poster sells nothing if $reason', async ({ type, columnId, recommenderId, errorType }) => {
  const result = await buyWithPoster(new Database(), type, columnId, recommenderId)
  expect(result).toEqual({ errorType, isOwned: false })
})
