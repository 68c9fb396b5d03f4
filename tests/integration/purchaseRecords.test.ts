/**
 * After every kind of purchase, the records of the buyer and of the promoter, whose link the buyer has opened, have to
 * match.
 */

import { beforeEach, expect, test } from 'vitest'
import { POSTER_TYPE } from '../../src/apis/records/posters'
import { PURCHASE_TYPE, REWARD_TYPE, WALLET_ENTRY_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { MINUTE } from '../../server/core/time'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { TIME_TO_PAY_MS } from '../../server/membership/purchases.endpoints'
import { LHASA, PLATE } from '../shop/seedData'
import { createApiClient } from '../support/apiClient'

let db: Database
beforeEach(() => {
  db = new Database()
})

const PROMOTER = 'teacher'
const PROMOTER_ID = 1008
const COLUMN_ID = 12
const COURSE_ID = 2012
const TEAM_COLUMN = { id: 32, price: 129, firstCourseId: 7201 }
const CHAT_LESSON_ID = 801

type CallApi = ReturnType<typeof createApiClient>
const createClient = (user: SeedUserKey, platform?: 'A' | 'I') => createApiClient(user, db, platform)

/** Tells the server that the user has opened a link that the promoter has shared. */
const openPromoterLink = (callApi: CallApi) => callApi('lockFans', { recommendId: PROMOTER_ID })

/** Confirms the payment of a user's latest order, as a payment service would do. */
function payLatestOrder(user: SeedUserKey) {
  const { userId } = getSeedUser(db, user)
  const latestOrder = getOrders(db).findLast((order) => order.userId === userId)!
  payOrder(db, latestOrder)
}

/** Sets the server's clock forward, and stops it there. */
function advanceClock(ms: number) {
  const time = db.now() + ms
  db.now = () => time
}

const loadRewards = (user: SeedUserKey) => createClient(user)('incomeDetails', { rewardType: REWARD_TYPE.BEANS })
const loadBeanBalance = async (user: SeedUserKey) => Number((await loadRewards(user)).usefulReward)

/** Orders a product for money, and pays a part of the price with beans, which the server calls "integral". */
const orderWithBeans = (callApi: CallApi, beans: number, fields: object) =>
  callApi('generateOrderNO', { integral: beans, ...fields })

/** On iOS, users pay with coins. The server creates an order that is paid at once. */
const buyWithCoins = (callApi: CallApi, fields: object) => callApi('buyRightnow', { integral: 0, ...fields })
/** The request for a column calls its id `teacId`. */
const buyColumnWithCoins = (callApi: CallApi) => buyWithCoins(callApi, { buyType: 0, teacId: COLUMN_ID })

async function orderPlate(callApi: CallApi) {
  const order = { type: 1, orderType: 1, ids: PLATE.skuId, goodsNum: 1, integral: 10, addressId: LHASA.addressId }
  const { deliveryCosts } = await callApi('confirmGoodsOrderAnywhere', order)
  expect(deliveryCosts).toBeGreaterThan(0)
  const { orderNO } = await callApi('generateGoodsOrder', { ...order, freight: deliveryCosts })
  await callApi('shopOrderPay', { orderNO, promoteId: PROMOTER_ID })
}

interface Purchase {
  product: string
  platform?: 'I'
  buy(callApi: CallApi): Promise<unknown>
  spentBeans: number
  entryType: (typeof WALLET_ENTRY_TYPE)[keyof typeof WALLET_ENTRY_TYPE]
  /** The new entry in the buyer's list of courses and columns. Other products have lists of their own. */
  expectedLogEntry?: object
  /**
   * What the promoter earns, in beans:
   * - for courses, columns and the membership: 30% of what was paid in money or coins, after a donation of 8 yuan
   * - for goods: 5% of what was paid in money, without the delivery
   * - for tips: the whole tip
   */
  expectedReward: string
}

const PURCHASES: Purchase[] = [
  {
    product: 'a column',
    buy: (callApi) => orderWithBeans(callApi, 3, { buyType: 'COLUMN', columnId: COLUMN_ID, promoteId: PROMOTER_ID }),
    spentBeans: 3,
    entryType: WALLET_ENTRY_TYPE.COLUMN,
    expectedLogEntry: { type: PURCHASE_TYPE.COLUMN, id: COLUMN_ID, integral: '3', price: '76' },
    expectedReward: '20.40',
  },
  {
    product: 'a course',
    buy: (callApi) => orderWithBeans(callApi, 1, { buyType: 'SINGLE', articleId: COURSE_ID, promoteId: PROMOTER_ID }),
    spentBeans: 1,
    entryType: WALLET_ENTRY_TYPE.COURSE,
    expectedLogEntry: { type: PURCHASE_TYPE.COURSE, id: COURSE_ID, integral: '1', price: '8.9' },
    expectedReward: '0.27',
  },
  {
    product: 'the membership',
    buy: (callApi) => orderWithBeans(callApi, 3, { buyType: 'VIP', promoteId: PROMOTER_ID }),
    spentBeans: 3,
    entryType: WALLET_ENTRY_TYPE.VIP,
    expectedLogEntry: { type: PURCHASE_TYPE.VIP_COLUMN, integral: '3', price: '362' },
    expectedReward: '106.20',
  },
  {
    product: 'a team column, without a promoter in the order',
    buy: (callApi) => orderWithBeans(callApi, 3, { buyType: 'TEAM', columnId: TEAM_COLUMN.id }),
    spentBeans: 3,
    entryType: WALLET_ENTRY_TYPE.TEAM,
    expectedLogEntry: { type: PURCHASE_TYPE.TEAM_COURSE, id: TEAM_COLUMN.firstCourseId, integral: '3', price: '126' },
    expectedReward: '35.40',
  },
  {
    product: 'a team column from a poster',
    buy: (callApi) =>
      callApi('generateOrderNO', {
        teamPosterType: POSTER_TYPE.TEAM_COLUMN,
        buyType: 'TEAM',
        columnId: TEAM_COLUMN.id,
        price: TEAM_COLUMN.price,
        promoteId: PROMOTER_ID,
      }),
    spentBeans: 0,
    entryType: WALLET_ENTRY_TYPE.TEAM,
    expectedLogEntry: { type: PURCHASE_TYPE.TEAM_COURSE, id: TEAM_COLUMN.firstCourseId, integral: '0', price: '129' },
    expectedReward: '36.30',
  },
  {
    product: 'a column for coins, without a promoter in the request',
    platform: 'I',
    buy: buyColumnWithCoins,
    spentBeans: 0,
    entryType: WALLET_ENTRY_TYPE.COLUMN,
    expectedLogEntry: { type: PURCHASE_TYPE.COLUMN, id: COLUMN_ID, integral: '0', price: '79' },
    expectedReward: '21.30',
  },
  {
    product: 'a plate from the shop',
    buy: orderPlate,
    spentBeans: 10,
    entryType: WALLET_ENTRY_TYPE.GOODS,
    expectedReward: '2.00',
  },
  {
    product: 'a tip for a shared chat lesson',
    buy: (callApi) => callApi('createGratitudeOrder', { learnId: CHAT_LESSON_ID, reward: 5, byUserId: PROMOTER_ID }),
    spentBeans: 0,
    entryType: WALLET_ENTRY_TYPE.LESSON_TIP,
    expectedReward: '5.00',
  },
]

test.each(PURCHASES)('the records of buyer and promoter match after the purchase of $product', async (purchase) => {
  const { platform, buy, spentBeans, entryType, expectedLogEntry, expectedReward } = purchase
  const callApi = createClient('customer', platform)
  const loadLog = async () => (await callApi('courseBuyLog')).resultList!
  const buyersBeansBefore = await loadBeanBalance('customer')
  const promotersBeansBefore = await loadBeanBalance(PROMOTER)
  const logBefore = await loadLog()

  advanceClock(1000) // The new entries have to be later than all seed data.
  await openPromoterLink(callApi)
  await buy(callApi)
  payLatestOrder('customer') // Does nothing after a purchase with coins.

  expect(await loadLog()).toMatchObject(expectedLogEntry ? [expectedLogEntry, ...logBefore] : logBefore)
  expect(await loadBeanBalance('customer')).toBeCloseTo(buyersBeansBefore - spentBeans)
  const { integralList } = await callApi('getIntegralConsume')
  const expectedEntries = spentBeans > 0 ? [{ type: entryType, integral: spentBeans.toFixed(2) }] : []
  expect(integralList).toMatchObject(expectedEntries)

  const { rewardList } = await loadRewards(PROMOTER)
  const buyersName = getSeedUser(db, 'customer').nickName
  expect(rewardList![0]).toMatchObject({ nickname: buyersName, type: entryType, price: expectedReward })
  expect(await loadBeanBalance(PROMOTER)).toBeCloseTo(promotersBeansBefore + Number(expectedReward))
  const storedBalance = getSeedUser(db, PROMOTER).beans / 100
  expect(storedBalance, 'the balance fits the list of rewards').toBeCloseTo(await loadBeanBalance(PROMOTER))
})

test('a promoter earns nothing if their link was opened more than ten minutes before the purchase', async () => {
  const beansBefore = await loadBeanBalance(PROMOTER)
  await openPromoterLink(createClient('customer'))
  advanceClock(11 * MINUTE)
  await buyColumnWithCoins(createClient('customer', 'I'))
  expect(await loadBeanBalance(PROMOTER)).toBe(beansBefore)
})

test('a user gets the beans of an order back if they don’t pay in time', async () => {
  const callApi = createClient('customer')
  const beansBefore = await loadBeanBalance('customer')
  await orderWithBeans(callApi, 3, { buyType: 'VIP' })
  advanceClock(TIME_TO_PAY_MS)
  expect(await loadBeanBalance('customer')).toBe(beansBefore)
  expect((await callApi('getIntegralConsume')).integralList).toEqual([])
})

test('the list of purchases contains the membership once', async () => {
  await orderWithBeans(createClient('customer'), 3, { buyType: 'VIP' })
  payLatestOrder('customer')
  // The team leader has bought the membership in the seed data.
  for (const user of ['teamLeader', 'customer'] as const) {
    const { resultList } = await createClient(user)('courseBuyLog')
    expect(resultList!.filter(({ type }) => type === PURCHASE_TYPE.VIP_COLUMN)).toHaveLength(1)
  }
})
