/** How the mock server accepts and counts tips. */

import { expect, test } from 'vitest'
import { TIP_DIRECTION, TIP_RESOURCE } from '@/apis/records/tips'
import { getSeedUser } from '../../server/core/users'
import { deletePost, getPost } from '../../server/database/circle/posts'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { createApiClient } from '../support/apiClient'
import { SLEEP_POST_ID, WELCOME_POST_ID } from './seedPosts'
import { AUTHOR, createServerWithPost, expectRejection, FIRST_50_ROWS, READER } from './serverFixture'

/**
 * Tests tips through API clients, without a browser. On Android, a tip is an order that counts
 * only after `payOrder`, while on an iPhone the same endpoint takes the coins at once. Each test
 * creates its own server, so orders and balances don't carry over. The results are read from the
 * post's page and from the lists of given and received tips.
 */
const TIP_YUAN = 6.6
const NOT_ENOUGH_COINS_ERROR = 2

function createServer() {
  const server = createServerWithPost()
  const callOnAndroid = createApiClient(READER, server.db, 'A')
  const callOnIphone = createApiClient(READER, server.db, 'I')
  // The default tip goes to the new post. Overrides are spread after it, so `{ reward: 0.01 }`
  // changes the amount and keeps the post.
  const tip = { resourceType: TIP_RESOURCE.POST, resourceId: server.postId, reward: TIP_YUAN }
  return {
    ...server,
    /** Orders a tip on Android, where the user has to pay the order afterwards. */
    orderTip: () => callOnAndroid('createGratitudeOrder', tip),
    /** Tips on an iPhone, where the user pays with coins immediately. */
    tipWithCoins: (overrides: { resourceId?: number; reward?: number } = {}) =>
      callOnIphone('createGratitudeOrder', { ...tip, ...overrides }),
  }
}

test('a tip counts as soon as it is paid', async () => {
  const { db, postId, callAs, loadPostPage, orderTip } = createServer()
  await orderTip()
  // The order exists by now, but is unpaid, so the page shows no tip yet.
  expect(await loadPostPage()).toMatchObject({ alreadyGratitude: false, gratitudeVOList: [] })
  // The last order in the list is the one that `orderTip` has just created.
  payOrder(db, getOrders(db).at(-1)!)
  expect(await loadPostPage()).toMatchObject({ alreadyGratitude: true })
  const request = { gratitudeType: TIP_DIRECTION.RECEIVED, ...FIRST_50_ROWS }
  const receivedTips = await callAs(AUTHOR, 'getCountGratitude', request)
  expect(receivedTips).toMatchObject([{ postId, resourceType: TIP_RESOURCE.POST, gratitudeNum: 1 }])
})

test('a user who tips twice for a post is counted once, like everybody else who has tipped', async () => {
  const { callAs, loadPostPage, tipWithCoins } = createServer()
  await tipWithCoins()
  await tipWithCoins()
  expect((await loadPostPage()).gratitudeVOList).toHaveLength(1)
  // `gratitudeNum` counts people, not payments: two tips by the reader still give 1.
  const givenTips = await callAs(READER, 'getCountGratitude', { gratitudeType: TIP_DIRECTION.GIVEN, ...FIRST_50_ROWS })
  expect(givenTips).toMatchObject([{ gratitudeNum: 1 }])
})

test('a tip must have one of the offered amounts', async () => {
  const { tipWithCoins } = createServer()
  await expect(tipWithCoins({ reward: 0.01 })).rejects.toThrow('感恩金额有误')
})

test('a post that has reached the limit accepts no more tips', async () => {
  const { tipWithCoins } = createServer()
  await expect(tipWithCoins({ resourceId: WELCOME_POST_ID })).rejects.toThrow('已达感恩上限')
})

test('after a post with tips was deleted, other posts can still be opened', async () => {
  const { db, loadPostPage } = createServer()
  // Removes a post that has tips in the seed data. The page loaded next belongs to a different
  // post, which must still open and show no tips.
  deletePost(db, getPost(db, SLEEP_POST_ID))
  expect(await loadPostPage()).toMatchObject({ gratitudeVOList: [] })
})

test('a user can tip with the last coins, but not without coins', async () => {
  const { db, loadPostPage, tipWithCoins } = createServer()
  const reader = getSeedUser(db, READER)
  // 6.6 yuan become 660 hundredths, which is exactly one tip, so the balance ends at 0.
  reader.coins = TIP_YUAN * 100 // One coin is worth one yuan. Coins are stored in hundredths.
  await tipWithCoins()
  expect(reader.coins).toBe(0)
  // The code is passed because `expectRejection` would otherwise expect the general one.
  await expectRejection(tipWithCoins(), NOT_ENOUGH_COINS_ERROR)
  expect((await loadPostPage()).gratitudeVOList).toHaveLength(1)
})
