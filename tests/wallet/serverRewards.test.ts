import { beforeEach, expect, test } from 'vitest'
import { WALLET_ENTRY_TYPE, REWARD_STATE, REWARD_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { getSeedUser, getUsers, type SeedUserKey } from '../../server/core/users'
import { getCircle } from '../../server/database/circle/posts'
import { getOrders, parseCents, payOrder } from '../../server/database/payment/orders'
import { settleReward } from '../../server/database/wallet/rewards'
import { createApiClient, loadAllRows } from '../support/apiClient'

/**
 * The mock server rewards users for the orders of others and for tips. The user `main` earns money, and `teacher` earns
 * beans.
 */

const COLUMN_ID = 12
/** Of the column's price of 79 yuan, 8 are donated. The reward is 30 percent of the rest. */
const REWARD_CENTS = 2130
/** A tip of 5 beans, and an order that is paid with 10 beans, in hundredths of a bean. */
const TIP = 500
const SPENT_BEANS = 1000

let db: Database
beforeEach(() => {
  db = new Database()
})
const callApiAs = (user: SeedUserKey, platform?: 'I') => createApiClient(user, db, platform)

async function orderColumn(buyer: SeedUserKey, fields: { promoteId?: number; integral?: number } = {}) {
  const { orderNo } = await callApiAs(buyer)('generateOrderNO', { buyType: 'COLUMN', columnId: COLUMN_ID, ...fields })
  return getOrders(db).find((order) => order.orderNo === orderNo)!
}

test('a reward in money is pending when the order is paid, and can be withdrawn later', async () => {
  const getIncome = (state?: string) =>
    callApiAs('main')('incomeDetails', { rewardType: REWARD_TYPE.MONEY, type: state, pageSize: 99 })
  const getWithdrawableCents = async () => parseCents(String((await getIncome()).usefulReward))
  const centsBefore = await getWithdrawableCents()
  const order = await orderColumn('customer', { promoteId: getSeedUser(db, 'main').userId })
  const findPendingReward = async () => {
    const { rewardList } = await getIncome(REWARD_STATE.PENDING)
    return rewardList!.find(({ orderNo }) => orderNo === order.orderNo)
  }
  expect(await findPendingReward()).toBeUndefined()

  payOrder(db, order)
  expect(await findPendingReward()).toMatchObject({
    nickname: '暖暖',
    type: WALLET_ENTRY_TYPE.COLUMN,
    price: '21.30',
    dealPrice: '79.00',
  })
  expect(await getWithdrawableCents()).toBe(centsBefore)

  settleReward(db, order)
  expect(await getWithdrawableCents()).toBe(centsBefore + REWARD_CENTS)
})

test('the ledger of beans always has the same balance as the user', async () => {
  const teacher = getSeedUser(db, 'teacher')
  const getBalance = async () => {
    const { integralSum } = await callApiAs('teacher')('getIntegralInfo')
    expect(Math.round(Number(integralSum) * 100)).toBe(teacher.beans)
    return teacher.beans
  }
  const initialBeans = await getBalance()
  payOrder(db, await orderColumn('customer', { promoteId: teacher.userId }))
  expect(await getBalance(), 'after an order through the link').toBe(initialBeans + REWARD_CENTS)

  const comments = getCircle(db).posts.flatMap((post) => post.comments)
  const { commentId } = comments.find(({ userId }) => userId === teacher.userId)!
  const tip = { resourceType: 2, resourceId: commentId, reward: TIP / 100 }
  await callApiAs('learner', 'I')('createGratitudeOrder', tip)
  expect(await getBalance(), 'after a tip').toBe(initialBeans + REWARD_CENTS + TIP)

  await orderColumn('teacher', { integral: SPENT_BEANS / 100 })
  expect(await getBalance(), 'after an order with beans').toBe(initialBeans + REWARD_CENTS + TIP - SPENT_BEANS)

  // This order closes the previous one, which returns the beans. The teacher earns nothing on their own order.
  payOrder(db, await orderColumn('teacher', { promoteId: teacher.userId }))
  expect(await getBalance(), 'after an order through their own link').toBe(initialBeans + REWARD_CENTS + TIP)
  expect((await callApiAs('teacher')('getIntegralConsume')).integralList).toEqual([])
})

test('the list of spent beans contains the orders in the seed data, even if it is opened first', async () => {
  const { integralList } = await callApiAs('main')('getIntegralConsume')
  const goodsEntries = integralList!.filter(({ type }) => type === WALLET_ENTRY_TYPE.GOODS)
  expect(goodsEntries, 'one for each order of goods with beans').toHaveLength(3)
})

test('no user in the seed data starts with fewer than 0 beans', async () => {
  const ORDINARY_USER_COUNT = 16 // The other users of the seed data are for special cases.
  for (const userIndex of getUsers(db).all.slice(0, ORDINARY_USER_COUNT).keys()) {
    const callApi = callApiAs(userIndex)
    const entries = await loadAllRows(
      async (pageNumber, pageSize) =>
        (await callApi('getIncomeIntegralList', { pageNumber, pageSize })).incomeIntegralList!,
    )
    const openingBalance = entries.find(({ type }) => type === WALLET_ENTRY_TYPE.CARRIED_OVER)!
    expect(Number(openingBalance.integral)).toBeGreaterThan(0)
  }
})
