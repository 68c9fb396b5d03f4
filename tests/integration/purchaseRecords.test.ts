/**
 * After every kind of purchase, the records of the buyer have to match those of the promoter. The promoter is the user
 * whose link the buyer has opened.
 */

import { beforeEach, expect, test } from 'vitest'
import { PURCHASE_TYPE, REWARD_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { MINUTE } from '../../server/core/time'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { TIME_TO_PAY_MS } from '../../server/membership/purchases.endpoints'
import { createApiClient } from '../support/apiClient'
import { buyColumnWithCoins, orderWithBeans, PURCHASES, type Purchase } from './purchaseCases'

const BUYER = 'customer'
const PROMOTER = 'teacher'

let db: Database
beforeEach(() => {
  db = new Database()
})

/** `platform` is "A" for Android and "I" for iOS. */
const createClient = (user: SeedUserKey, platform?: 'A' | 'I') => createApiClient(user, db, platform)
const getPromoterId = () => getSeedUser(db, PROMOTER).userId

/** Tells the server that the buyer has opened a link that the promoter has shared. */
const openPromoterLink = () => createClient(BUYER)('lockFans', { recommendId: getPromoterId() })

/** Confirms the payment of the buyer's latest order, as a payment service would do. */
function payLatestOrder() {
  const { userId } = getSeedUser(db, BUYER)
  const latestOrder = getOrders(db).findLast((order) => order.userId === userId)!
  payOrder(db, latestOrder)
}

/** Sets the server's clock forward, and stops it there. */
function freezeClockIn(ms: number) {
  const time = db.now() + ms
  db.now = () => time
}

const loadRewards = (user: SeedUserKey) => createClient(user)('incomeDetails', { rewardType: REWARD_TYPE.BEANS })

/** The server sends the balance together with the rewards, as `usefulReward`. */
const loadBeanBalance = async (user: SeedUserKey) => Number((await loadRewards(user)).usefulReward)

/** Loads the courses and columns that the buyer has bought. */
const loadPurchaseHistory = async () => (await createClient(BUYER)('courseBuyLog')).resultList!

async function expectBuyerRecords(purchase: Purchase, historyBefore: object[], balanceBefore: number) {
  const { beans, walletEntryType, expectedHistoryEntry } = purchase
  const newHistoryEntries = expectedHistoryEntry ? [expectedHistoryEntry] : []
  expect(await loadPurchaseHistory()).toMatchObject([...newHistoryEntries, ...historyBefore])

  expect(await loadBeanBalance(BUYER)).toBeCloseTo(balanceBefore - beans)
  const { integralList: spentBeans } = await createClient(BUYER)('getIntegralConsume')
  expect(spentBeans).toMatchObject(beans > 0 ? [{ type: walletEntryType, integral: beans.toFixed(2) }] : [])
}

async function expectPromoterRecords({ walletEntryType, expectedReward }: Purchase, balanceBefore: number) {
  const { rewardList } = await loadRewards(PROMOTER)
  const buyersName = getSeedUser(db, BUYER).nickName
  expect(rewardList![0]).toMatchObject({ nickname: buyersName, type: walletEntryType, price: expectedReward })

  const balance = await loadBeanBalance(PROMOTER)
  expect(balance).toBeCloseTo(balanceBefore + Number(expectedReward))
  const storedBalance = getSeedUser(db, PROMOTER).beans / 100
  expect(storedBalance, 'the promoter sees the balance that the server has stored').toBeCloseTo(balance)
}

test.each(PURCHASES)('the records of buyer and promoter match after the purchase of $product', async (purchase) => {
  const historyBefore = await loadPurchaseHistory()
  const buyersBalanceBefore = await loadBeanBalance(BUYER)
  const promotersBalanceBefore = await loadBeanBalance(PROMOTER)

  freezeClockIn(1000) // The new entries have to be later than all seed data.
  await openPromoterLink()
  const callApi = createClient(BUYER, purchase.platform)
  await purchase.buy({ callApi, promoteId: getPromoterId(), beans: purchase.beans })
  payLatestOrder() // Does nothing after a purchase with coins.

  await expectBuyerRecords(purchase, historyBefore, buyersBalanceBefore)
  await expectPromoterRecords(purchase, promotersBalanceBefore)
})

test('a promoter earns nothing if their link was opened more than ten minutes before the purchase', async () => {
  const balanceBefore = await loadBeanBalance(PROMOTER)
  await openPromoterLink()
  freezeClockIn(11 * MINUTE)
  await buyColumnWithCoins({ callApi: createClient(BUYER, 'I') })
  expect(await loadBeanBalance(PROMOTER)).toBe(balanceBefore)
})

test('a user gets the beans of an order back if they don’t pay in time', async () => {
  const callApi = createClient(BUYER)
  const balanceBefore = await loadBeanBalance(BUYER)
  await orderWithBeans({ callApi, beans: 3 }, { buyType: 'VIP' })
  expect(await loadBeanBalance(BUYER)).toBeCloseTo(balanceBefore - 3)
  freezeClockIn(TIME_TO_PAY_MS)
  expect(await loadBeanBalance(BUYER)).toBe(balanceBefore)
  expect((await callApi('getIntegralConsume')).integralList).toEqual([])
})

test('the list of purchases contains the membership once', async () => {
  await orderWithBeans({ callApi: createClient(BUYER), beans: 3 }, { buyType: 'VIP' })
  payLatestOrder()
  // The team leader has bought the membership in the seed data.
  for (const user of ['teamLeader', BUYER] as const) {
    const { resultList } = await createClient(user)('courseBuyLog')
    expect(resultList!.filter(({ type }) => type === PURCHASE_TYPE.VIP_COLUMN)).toHaveLength(1)
  }
})
