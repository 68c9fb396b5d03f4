/*
 * Buys things through the API and compares what the buyer, the promoter and the salesperson see
 * afterwards. The last tests compare figures that several endpoints report about the same user.
 * The clients of a test share one `db`, so a purchase by one user shows up in the lists of
 * another. Each entry of `PURCHASES` pairs a `buy` function with the expected records, and one
 * parametrized test runs them all in the same order: balances before, clock forward, link opened,
 * purchase, payment, comparison.
 */
import { beforeEach, expect, test } from 'vitest'
import { ENTRY_TYPE } from '../../src/apis/records/wallet'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { TIME_TO_PAY } from '../../server/membership/purchases.endpoints'
import { orders, payOrder } from '../../server/database/payment/orders'
import { addCheckCharacter } from '../../server/database/training/identities'
import { createApiClient } from '../support/apiClient'

/** Whatever is bought, and however it is paid, the buyer's and the promoter's ledgers tell the same story. */

let db: Database
// The new database also brings back the running clock, because `wait` replaces `now` on the old
// instance.
beforeEach(() => {
  db = new Database()
})
/**
 * Reads `db` when it is called, so clients have to be created inside a test, after `beforeEach`
 * has run.
 */
const as = (who: SeedUserKey, platform?: 'I') => createApiClient(who, db, platform)
type Ask = ReturnType<typeof as>

const BUYER = 2
/** She earns beans, which count at once. */
const PROMOTER = 7
/**
 * Has to be the `userId` of `PROMOTER`: links carry this id, while the balances are read with the
 * key above.
 */
const promoteId = 1008

/**
 * Pays the last order in the list that belongs to this user, who must have one. The filter keeps
 * somebody else's later order from being paid instead.
 */
function payLast(who: SeedUserKey = BUYER) {
  const own = orders(db).filter(({ userId }) => userId === getSeedUser(db, who).userId)
  payOrder(db, own.at(-1)!)
}
const beansOf = async (who: SeedUserKey) => Number((await as(who)('incomeDetails', { rewardType: 0 })).usefulReward)
const newestReward = async () => (await as(PROMOTER)('incomeDetails', { rewardType: 0 })).rewardList![0]
/**
 * Adds to the current time and stops the clock there. The sum is taken before `now` is replaced,
 * since the new function would otherwise call itself without end.
 */
const wait = (ms: number) => {
  const then = db.now() + ms
  db.now = () => then
}

interface Purchase {
  buy(callApi: Ask): Promise<unknown>
  ios?: true
  /** Its row in the purchase log. */
  logged?: object
  /** The beans that it takes. */
  beans: number
  /**
   * Expected both in the buyer's list of spent beans and in the promoter's newest reward.
   */
  type: number
  reward: string
}
/**
 * `fields` comes last, so a case can replace the 3 beans, as the course does with `integral: 1`.
 */
const content = (fields: object) => (callApi: Ask) => callApi('generateOrderNO', { integral: 3, ...fields })
const coins = (fields: object) => (callApi: Ask) => callApi('buyRightnow', { integral: 0, ...fields })

/**
 * The keys are the test titles. Except for goods and tips, the reward is 30% of the money or coins
 * paid, less a donation of 8 yuan: a column for 79 with 3 beans leaves 76, and 30% of 68 is 20.40.
 */
const PURCHASES: Record<string, Purchase> = {
  'a column': {
    buy: content({ buyType: 'COLUMN', columnId: 12, promoteId }),
    logged: { type: 0, id: 12, integral: '3', price: '76' },
    beans: 3,
    type: ENTRY_TYPE.COLUMN,
    reward: '20.40',
  },
  'a course': {
    buy: content({ buyType: 'SINGLE', articleId: 2012, integral: 1, promoteId }),
    logged: { type: 1, id: 2012, integral: '1', price: '8.9' },
    beans: 1,
    type: ENTRY_TYPE.COURSE,
    reward: '0.27',
  },
  'the membership': {
    buy: content({ buyType: 'VIP', promoteId }),
    logged: { type: 2, integral: '3', price: '362' },
    beans: 3,
    type: ENTRY_TYPE.VIP,
    reward: '106.20',
  },
  'a team column, whose order names nobody': {
    buy: content({ buyType: 'TEAM', columnId: 32 }),
    logged: { type: 5, id: 7201, integral: '3', price: '126' },
    beans: 3,
    type: ENTRY_TYPE.TEAM,
    reward: '35.40',
  },
  'a team column from a poster': {
    // Doesn't use `content`, which would send 3 beans. Here the full 129 is paid in money, so the
    // reward is 30% of 121.
    buy: (callApi) =>
      callApi('generateOrderNO', { teamPosterType: 4, buyType: 'TEAM', columnId: 32, price: 129, promoteId }),
    logged: { type: 5, id: 7201, integral: '0', price: '129' },
    beans: 0,
    type: ENTRY_TYPE.TEAM,
    reward: '36.30',
  },
  'a column for coins, whose call names nobody': {
    buy: coins({ buyType: 0, teacId: 12 }),
    ios: true,
    logged: { type: 0, id: 12, integral: '0', price: '79' },
    beans: 0,
    type: ENTRY_TYPE.COLUMN,
    reward: '21.30',
  },
  goods: {
    async buy(callApi) {
      const plate = { type: 1, orderType: 1, ids: 1031, goodsNum: 1, integral: 10, addressId: 4 }
      const { deliveryCosts: freight } = await callApi('confirmGoodsOrderAnywhere', plate)
      // With free delivery, the case couldn't show that the reward leaves delivery out: 5% of (50
      // - 10) is 2.00.
      expect(freight).toBeGreaterThan(0)
      const { orderNO } = await callApi('generateGoodsOrder', { ...plate, freight })
      await callApi('shopOrderPay', { orderNO, promoteId })
    },
    beans: 10,
    type: ENTRY_TYPE.GOODS,
    reward: '2.00',
  },
  'a tip on a shared chat lesson': {
    buy: (callApi) => callApi('createGratitudeOrder', { learnId: 801, reward: 5, byUserId: promoteId }),
    beans: 0,
    type: ENTRY_TYPE.LESSON_TIP,
    reward: '5.00',
  },
}

test.each(Object.entries(PURCHASES))('%s', async (_, { buy, ios, logged, beans, type, reward }) => {
  const callApi = as(BUYER, ios && 'I')
  const log = async () => (await callApi('courseBuyLog')).resultList!
  const before = { buyer: await beansOf(BUYER), promoter: await beansOf(PROMOTER), log: await log() }
  // Makes the new entries later than the seed data, so that they come first in the lists checked
  // below.
  wait(1000)
  // Cases whose order names nobody earn the promoter a reward only through this call.
  await callApi('lockFans', { recommendId: promoteId })
  await buy(callApi)
  payLast()

  // `toMatchObject` also compares the length of arrays, so an extra or a misplaced row fails.
  // Without `logged`, the log must be unchanged.
  expect(await log()).toMatchObject(logged ? [logged, ...before.log] : before.log)
  expect(await beansOf(BUYER)).toBeCloseTo(before.buyer - beans)
  const { integralList } = await callApi('getIntegralConsume')
  expect(integralList).toMatchObject(beans ? [{ type, integral: beans.toFixed(2) }] : [])
  expect(await newestReward()).toMatchObject({ nickname: '暖暖', type, price: reward })
  expect(await beansOf(PROMOTER)).toBeCloseTo(before.promoter + Number(reward))
  // The stored balance is in hundredths of a bean.
  expect(getSeedUser(db, PROMOTER).beans / 100).toBeCloseTo(await beansOf(PROMOTER))
})

test('a link that was opened long ago earns nothing', async () => {
  const before = await beansOf(PROMOTER)
  await as(BUYER)('lockFans', { recommendId: promoteId })
  wait(11 * 60_000)
  // This call names no promoter, so a reward could only come from the link, which is past its ten
  // minutes.
  await coins({ buyType: 0, teacId: 12 })(as(BUYER, 'I'))
  expect(await beansOf(PROMOTER)).toBe(before)
})

test('beans of an order that is never paid come back', async () => {
  const before = await beansOf(BUYER)
  await content({ buyType: 'VIP' })(as(BUYER))
  // The clock stops exactly at the limit, which already counts as too late.
  wait(TIME_TO_PAY)
  expect([await beansOf(BUYER), (await as(BUYER)('getIntegralConsume')).integralList]).toEqual([before, []])
})

test('a member finds the membership in the log once, whenever it was bought', async () => {
  await content({ buyType: 'VIP' })(as(BUYER))
  payLast()
  // User 1 buys nothing in this test, so that membership comes from the seed data.
  for (const who of [1, BUYER])
    expect((await as(who)('courseBuyLog')).resultList!.filter(({ type }) => type === 2)).toHaveLength(1)
})

test('a ticket and a place in a class stand on the sheets of the assistant who invited to them', async () => {
  const [callApi, assistant] = [as('newcomer'), as('salesperson')]
  const her = { name: '苏小满', telephone: '13800001015' }
  const idCard = addCheckCharacter('11010119900307102')
  const run = { strategyId: 5, activityId: 501, activiteId: 501, activiteType: 1 }
  // Returns the ticket sales first, then the class sales.
  const sold = async () => [
    await assistant('trainingRenderSalesPageView', { ticketId: 81, searchField: her.name }),
    await assistant('renderSalesPageView', { ...run, searchField: her.name }),
  ]

  await callApi('trainingGenerateOrder', { ...her, idCard, ticketId: 81, type: 1, recommendId: 1006 })
  expect(await sold()).toEqual([[], []])
  // Has to come before the class is ordered, because `payLast` pays just the latest order. 15 must
  // be the same user as `newcomer`.
  payLast(15)
  const place = { ...her, ...run, idNumber: idCard, professorId: 1006, payType: 1014, price: 2980 }
  await callApi('actualCombatClassCreateOrder', place)
  payLast(15)
  expect(await sold()).toMatchObject([[{ buyerName: her.name }], [{ payAmount: 2980 }]])
  const { profitPojoList } = await assistant('practiceProfitList', { searchKey: her.telephone })
  expect(profitPojoList).toMatchObject([{ money: '596.00', activityId: 501 }])
  // Tickets have their own lists.
  expect((await callApi('courseBuyLog')).resultList).toEqual([])
})

test('the mine tab, the personal page, the credits and the fans list agree, before and after a day of study', async () => {
  const callApi = as('main')
  async function figures() {
    const { totalIntegral: credit, lessCount, contuinDays } = (await callApi('memberIndex')).userinfo!
    const { fanscount } = await callApi('getFansList')
    const shown = { credit, lessCount, contuinDays, numberOfHelpers: fanscount }
    expect(await callApi('learningCircleUserInfo', { searchUserId: 1001 })).toMatchObject(shown)
    const { totalIntegral, integralList } = await callApi('getIntegralSumGroupBySource')
    // Entries with a `type` of 0 are subtracted and the others added, so the list has to add up to
    // the total that the other endpoints show.
    const added = integralList!.reduce((sum, { type, integral }) => sum + (type ? 1 : -1) * Number(integral), 0)
    expect([totalIntegral, added]).toEqual([credit, credit])
    return Object.values(shown).map(Number)
  }

  const before = await figures()
  await callApi('completeLesson', { pkId: 3001, type: 'audio' })
  // The same lesson is completed twice but counts once: with the audio lesson, `lessCount` grows
  // by 2, not 3.
  for (const learnId of [801, 801]) await callApi('addCompleteInteractLearning', { learnId })
  await as('newUser')('lockFans', { recommendId: 1001 })
  expect((await figures()).map((now, i) => now - before[i])).toEqual([2, 2, 1, 1])
})

test.each([0, 1, 2, 5, 7])(
  'member %i is offered the money page on the dashboard only if they earn money',
  async (who) => {
    const { isIntegral } = await as(who)('growUpIndex')
    const { ifMarket, isTeamRecommend } = (await as(who)('memberIndex')).userinfo!
    // `isIntegral` works in reverse: it must be falsy for members who have one of the two earning
    // flags.
    expect(!isIntegral).toBe(Boolean(ifMarket || isTeamRecommend))
  },
)
