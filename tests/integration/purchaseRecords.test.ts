import { beforeEach, expect, test } from 'vitest'
import { PURCHASE_TYPE, WALLET_ENTRY_TYPE, REWARD_TYPE } from '../../src/apis/records/wallet'
import { MINUTE } from '../../server/core/time'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { TIME_TO_PAY_MS } from '../../server/membership/purchases.endpoints'
import { getOrders, payOrder } from '../../server/database/payment/orders'
import { addCheckCharacter } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'

/** After every kind of purchase, the records of the buyer and of the user who has recommended the product have to match. */

let db: Database
beforeEach(() => {
  db = new Database()
})

const PROMOTER = 'teacher'
const PROMOTER_ID = 1008
const COLUMN_ID = 12
const COURSE_ID = 2012
const TEAM_COLUMN = { id: 32, firstCourseId: 7201 }
const CHAT_LESSON_ID = 801

type CallApi = ReturnType<typeof createApiClient>
const createClient = (user: SeedUserKey, platform?: 'A' | 'I') => createApiClient(user, db, platform)

/** Confirms the payment of a user's latest order, as a payment service would do. */
function payLatestOrder(user: SeedUserKey) {
  const { userId } = getSeedUser(db, user)
  payOrder(
    db,
    getOrders(db).findLast((order) => order.userId === userId)!,
  )
}

function advanceClock(ms: number) {
  const time = db.now() + ms
  db.now = () => time
}

const loadRewards = (user: SeedUserKey) => createClient(user)('incomeDetails', { rewardType: REWARD_TYPE.BEANS })
const loadBeans = async (user: SeedUserKey) => Number((await loadRewards(user)).usefulReward)

/** Orders something for money, and pays a part with three beans. */
const orderContent = (callApi: CallApi, fields: object) => callApi('generateOrderNO', { integral: 3, ...fields })
/** On iOS, users pay with coins, without an order. */
const buyWithCoins = (callApi: CallApi, fields: object) => callApi('buyRightnow', { integral: 0, ...fields })

async function orderPlate(callApi: CallApi) {
  const order = { type: 1, orderType: 1, ids: 1031, goodsNum: 1, integral: 10, addressId: 4 }
  const { deliveryCosts } = await callApi('confirmGoodsOrderAnywhere', order)
  expect(deliveryCosts).toBeGreaterThan(0)
  const { orderNO } = await callApi('generateGoodsOrder', { ...order, freight: deliveryCosts })
  await callApi('shopOrderPay', { orderNO, promoteId: PROMOTER_ID })
}

interface Purchase {
  product: string
  platform?: 'I'
  buy(callApi: CallApi): Promise<unknown>
  /** The new entry in the buyer's list of courses and columns. Other products have lists of their own. */
  logEntry?: object
  spentBeans: number
  /** One of `WALLET_ENTRY_TYPE`. */
  type: number
  /**
   * What the promoter earns, in beans. For courses, columns and the membership, this is 30 percent of the paid price after a donation
   * of 8 yuan. For goods, it is 5 percent of the paid price without the freight, and a tip goes to the promoter as a whole.
   */
  reward: string
}

const PURCHASES: Purchase[] = [
  {
    product: 'a column',
    buy: (callApi) => orderContent(callApi, { buyType: 'COLUMN', columnId: COLUMN_ID, promoteId: PROMOTER_ID }),
    logEntry: { type: PURCHASE_TYPE.COLUMN, id: COLUMN_ID, integral: '3', price: '76' },
    spentBeans: 3,
    type: WALLET_ENTRY_TYPE.COLUMN,
    reward: '20.40',
  },
  {
    product: 'a course',
    buy: (callApi) =>
      orderContent(callApi, { buyType: 'SINGLE', articleId: COURSE_ID, integral: 1, promoteId: PROMOTER_ID }),
    logEntry: { type: PURCHASE_TYPE.COURSE, id: COURSE_ID, integral: '1', price: '8.9' },
    spentBeans: 1,
    type: WALLET_ENTRY_TYPE.COURSE,
    reward: '0.27',
  },
  {
    product: 'the membership',
    buy: (callApi) => orderContent(callApi, { buyType: 'VIP', promoteId: PROMOTER_ID }),
    logEntry: { type: PURCHASE_TYPE.VIP_COLUMN, integral: '3', price: '362' },
    spentBeans: 3,
    type: WALLET_ENTRY_TYPE.VIP,
    reward: '106.20',
  },
  {
    product: 'a team column, without a promoter in the order',
    buy: (callApi) => orderContent(callApi, { buyType: 'TEAM', columnId: TEAM_COLUMN.id }),
    logEntry: { type: PURCHASE_TYPE.TEAM_COURSE, id: TEAM_COLUMN.firstCourseId, integral: '3', price: '126' },
    spentBeans: 3,
    type: WALLET_ENTRY_TYPE.TEAM,
    reward: '35.40',
  },
  {
    product: 'a team column from a poster',
    buy: (callApi) =>
      callApi('generateOrderNO', {
        teamPosterType: 4,
        buyType: 'TEAM',
        columnId: TEAM_COLUMN.id,
        price: 129,
        promoteId: PROMOTER_ID,
      }),
    logEntry: { type: PURCHASE_TYPE.TEAM_COURSE, id: TEAM_COLUMN.firstCourseId, integral: '0', price: '129' },
    spentBeans: 0,
    type: WALLET_ENTRY_TYPE.TEAM,
    reward: '36.30',
  },
  {
    product: 'a column for coins, without a promoter in the request',
    platform: 'I',
    buy: (callApi) => buyWithCoins(callApi, { buyType: 0, teacId: COLUMN_ID }),
    logEntry: { type: PURCHASE_TYPE.COLUMN, id: COLUMN_ID, integral: '0', price: '79' },
    spentBeans: 0,
    type: WALLET_ENTRY_TYPE.COLUMN,
    reward: '21.30',
  },
  { product: 'a plate from the shop', buy: orderPlate, spentBeans: 10, type: WALLET_ENTRY_TYPE.GOODS, reward: '2.00' },
  {
    product: 'a tip for a shared chat lesson',
    buy: (callApi) => callApi('createGratitudeOrder', { learnId: CHAT_LESSON_ID, reward: 5, byUserId: PROMOTER_ID }),
    spentBeans: 0,
    type: WALLET_ENTRY_TYPE.LESSON_TIP,
    reward: '5.00',
  },
]

test.each(PURCHASES)('the records of buyer and promoter match after the purchase of $product', async (purchase) => {
  const { platform, buy, logEntry, spentBeans, type, reward } = purchase
  const callApi = createClient('customer', platform)
  const loadLog = async () => (await callApi('courseBuyLog')).resultList!
  const before = { buyer: await loadBeans('customer'), promoter: await loadBeans(PROMOTER), log: await loadLog() }

  advanceClock(1000) // The new entries have to be later than all seed data.
  await callApi('lockFans', { recommendId: PROMOTER_ID })
  await buy(callApi)
  payLatestOrder('customer')

  expect(await loadLog()).toMatchObject(logEntry ? [logEntry, ...before.log] : before.log)
  expect(await loadBeans('customer')).toBeCloseTo(before.buyer - spentBeans)
  const { integralList } = await callApi('getIntegralConsume')
  expect(integralList).toMatchObject(spentBeans > 0 ? [{ type, integral: spentBeans.toFixed(2) }] : [])

  const { rewardList } = await loadRewards(PROMOTER)
  expect(rewardList![0]).toMatchObject({ nickname: '暖暖', type, price: reward })
  expect(await loadBeans(PROMOTER)).toBeCloseTo(before.promoter + Number(reward))
  const storedBalance = getSeedUser(db, PROMOTER).beans / 100
  expect(storedBalance, 'the balance fits the list of rewards').toBeCloseTo(await loadBeans(PROMOTER))
})

test('a promoter earns nothing if their link was opened more than ten minutes before the purchase', async () => {
  const beansBefore = await loadBeans(PROMOTER)
  await createClient('customer')('lockFans', { recommendId: PROMOTER_ID })
  advanceClock(11 * MINUTE)
  await buyWithCoins(createClient('customer', 'I'), { buyType: 0, teacId: COLUMN_ID })
  expect(await loadBeans(PROMOTER)).toBe(beansBefore)
})

test('a user gets the beans of an order back if they don’t pay in time', async () => {
  const callApi = createClient('customer')
  const beansBefore = await loadBeans('customer')
  await orderContent(callApi, { buyType: 'VIP' })
  advanceClock(TIME_TO_PAY_MS)
  expect(await loadBeans('customer')).toBe(beansBefore)
  expect((await callApi('getIntegralConsume')).integralList).toEqual([])
})

test('the list of purchases contains the membership once', async () => {
  await orderContent(createClient('customer'), { buyType: 'VIP' })
  payLatestOrder('customer')
  // The team leader has bought the membership in the seed data.
  for (const user of ['teamLeader', 'customer'] as const) {
    const { resultList } = await createClient(user)('courseBuyLog')
    expect(resultList!.filter(({ type }) => type === PURCHASE_TYPE.VIP_COLUMN)).toHaveLength(1)
  }
})

test('the sales reports of an assistant contain paid tickets for trainings and classes', async () => {
  const TRAINING_ID = 81
  const SALESPERSON_ID = 1006
  const FULL_PRICE = 1014
  const activity = { strategyId: 5, activityId: 501, activiteId: 501, activiteType: 1 }
  const person = { name: '苏小满', telephone: '13800001015' }
  const idCard = addCheckCharacter('11010119900307102')
  const [buyer, assistant] = [createClient('newcomer'), createClient('salesperson')]
  const loadTrainingSales = () =>
    assistant('trainingRenderSalesPageView', { ticketId: TRAINING_ID, searchField: person.name })
  const loadClassSales = () => assistant('renderSalesPageView', { ...activity, searchField: person.name })

  const trainingOrder = { ...person, idCard, ticketId: TRAINING_ID, type: 1, recommendId: SALESPERSON_ID }
  await buyer('trainingGenerateOrder', trainingOrder)
  expect(await loadTrainingSales()).toEqual([])
  expect(await loadClassSales()).toEqual([])
  payLatestOrder('newcomer')
  expect(await loadTrainingSales()).toMatchObject([{ buyerName: person.name }])

  const classOrder = { idNumber: idCard, professorId: SALESPERSON_ID, payType: FULL_PRICE, price: 2980 }
  await buyer('actualCombatClassCreateOrder', { ...person, ...activity, ...classOrder })
  payLatestOrder('newcomer')
  expect(await loadClassSales()).toMatchObject([{ payAmount: 2980 }])
  const { profitPojoList } = await assistant('practiceProfitList', { searchKey: person.telephone })
  expect(profitPojoList).toMatchObject([{ money: '596.00', activityId: activity.activityId }])
  expect((await buyer('courseBuyLog')).resultList, 'courses and columns').toEqual([])
})
