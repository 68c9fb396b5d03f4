/** How the mock server accepts and counts tips. */

import { expect, test } from 'vitest'
import { TIP_DIRECTION, TIP_RESOURCE } from '@/apis/records/tips'
import { getSeedUser } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { WELCOME_POST_ID } from './seedPosts'
import { ALL_ROWS, AUTHOR, createServerWithPost, expectRejection, READER, REJECTED } from './serverFixture'

const TIP_YUAN = 6.6

function createServer() {
  const server = createServerWithPost()
  const tip = { resourceType: TIP_RESOURCE.POST, resourceId: server.postId, reward: TIP_YUAN }
  return {
    ...server,
    /** On Android, the user has to pay the order afterwards. */
    orderTip: () => server.callAs(READER, 'A')('createGratitudeOrder', tip),
    /** On iPhones, the user pays with coins at once. */
    tipWithCoins: (fields: { resourceId?: number; reward?: number } = {}) =>
      server.callAs(READER, 'I')('createGratitudeOrder', { ...tip, ...fields }),
  }
}

test('a tip counts as soon as it is paid', async () => {
  const { db, postId, callAs, loadPostPage, orderTip } = createServer()
  await orderTip()
  expect(await loadPostPage()).toMatchObject({ alreadyGratitude: false, gratitudeVOList: [] })
  payOrder(db, getOrders(db).at(-1)!)
  expect(await loadPostPage()).toMatchObject({ alreadyGratitude: true })
  const request = { gratitudeType: TIP_DIRECTION.RECEIVED, ...ALL_ROWS }
  const receivedTips = await callAs(AUTHOR)('getCountGratitude', request)
  expect(receivedTips).toMatchObject([{ postId, resourceType: TIP_RESOURCE.POST, gratitudeNum: 1 }])
})

test('a tip must have one of the offered amounts, and a post accepts a limited number of tips', async () => {
  const { tipWithCoins } = createServer()
  await expectRejection(tipWithCoins({ reward: 0.01 }), REJECTED)
  // This post has already reached the limit.
  await expectRejection(tipWithCoins({ resourceId: WELCOME_POST_ID }), REJECTED)
})

test('a user can tip with the last coins, but not without coins', async () => {
  const NOT_ENOUGH_COINS_ERROR = 2
  const { db, loadPostPage, tipWithCoins } = createServer()
  const reader = getSeedUser(db, READER)
  reader.coins = TIP_YUAN * 100 // Stored in hundredths, so this is enough for one tip.
  await tipWithCoins()
  expect(reader.coins).toBe(0)
  await expectRejection(tipWithCoins(), NOT_ENOUGH_COINS_ERROR)
  expect((await loadPostPage()).gratitudeVOList).toHaveLength(1)
})
