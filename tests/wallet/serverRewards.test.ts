/**
 * The mock server rewards users for the orders of others and for tips. The user `main` earns money, and `teacher` earns
 * beans. A bean is worth one yuan. All amounts in this file are in hundredths, of a yuan or of a bean.
 */

import { beforeEach, expect, test } from 'vitest'
import { TIP_RESOURCE } from '../../src/apis/records/tips'
import { WALLET_ENTRY_TYPE, REWARD_STATE, REWARD_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getAllPosts } from '../../server/database/circle/posts'
import { getOrders, parseCents, payOrder } from '../../server/database/payment/orders'
import { settleReward } from '../../server/database/wallet/rewards'
import { createApiClient, loadAllRows } from '../support/apiClient'

const COLUMN_ID = 12
const TEAM_COLUMN_ID = 32
/** Of the column's price of 79 yuan, 8 are donated. The reward is 30 percent of the rest. */
const REWARD = 2130
const TIP = 500
/** The part of an order that is paid with beans. */
const SPENT_BEANS = 1000

const IOS = 'I'

let db: Database
beforeEach(() => {
  db = new Database()
})
const callApiAs = (user: SeedUserKey, platform?: typeof IOS) => createApiClient(user, db, platform)
const getUserId = (user: SeedUserKey) => getSeedUser(db, user).userId

/** Places an order without paying it. The server calls beans "integral". */
async function placeOrder(buyer: SeedUserKey, fields: Record<string, unknown>) {
  const { orderNo } = await callApiAs(buyer)('generateOrderNO', fields)
  return getOrders(db).find((order) => order.orderNo === orderNo)!
}
const orderColumn = (buyer: SeedUserKey, fields: { promoteId?: number; integral?: number }) =>
  placeOrder(buyer, { buyType: 'COLUMN', columnId: COLUMN_ID, ...fields })

const loadIncome = (state?: string) =>
  callApiAs('main')('incomeDetails', { rewardType: REWARD_TYPE.MONEY, type: state, pageSize: 99 })
const loadWithdrawableCents = async () => parseCents(String((await loadIncome()).usefulReward))

test('a reward in money is pending when the order is paid, and can be withdrawn later', async () => {
  const centsBefore = await loadWithdrawableCents()
  const order = await orderColumn('customer', { promoteId: getUserId('main') })
  const findPendingReward = async () => {
    const { rewardList } = await loadIncome(REWARD_STATE.PENDING)
    return rewardList!.find(({ orderNo }) => orderNo === order.orderNo)
  }
  expect(await findPendingReward()).toBeUndefined()

  payOrder(db, order)
  expect(await findPendingReward()).toMatchObject({
    nickname: getSeedUser(db, 'customer').nickName,
    type: WALLET_ENTRY_TYPE.COLUMN,
    price: '21.30',
    dealPrice: '79.00',
  })
  expect(await loadWithdrawableCents()).toBe(centsBefore)

  settleReward(db, order)
  expect(await loadWithdrawableCents()).toBe(centsBefore + REWARD)
})

test('the ledger of beans always has the same balance as the user', async () => {
  const teacher = getSeedUser(db, 'teacher')
  /** Returns the user's beans, after checking that the ledger has the same balance. */
  const getCheckedBalance = async () => {
    const { integralSum } = await callApiAs('teacher')('getIntegralInfo')
    expect(Math.round(Number(integralSum) * 100)).toBe(teacher.beans)
    return teacher.beans
  }
  const initialBalance = await getCheckedBalance()
  payOrder(db, await orderColumn('customer', { promoteId: teacher.userId }))
  expect(await getCheckedBalance(), 'after an order through the link').toBe(initialBalance + REWARD)

  const comments = getAllPosts(db).flatMap((post) => post.comments)
  const { commentId } = comments.find(({ userId }) => userId === teacher.userId)!
  const tip = { resourceType: TIP_RESOURCE.COMMENT, resourceId: commentId, reward: TIP / 100 }
  await callApiAs('learner', IOS)('createGratitudeOrder', tip) // On iOS, tips are paid with coins at once.
  expect(await getCheckedBalance(), 'after a tip').toBe(initialBalance + REWARD + TIP)

  await orderColumn('teacher', { integral: SPENT_BEANS / 100 })
  expect(await getCheckedBalance(), 'after an order with beans').toBe(initialBalance + REWARD + TIP - SPENT_BEANS)

  // This order closes the previous one, which returns the beans. The teacher earns nothing on their own order.
  payOrder(db, await orderColumn('teacher', { promoteId: teacher.userId }))
  expect(await getCheckedBalance(), 'after an order through their own link').toBe(initialBalance + REWARD + TIP)
  expect((await callApiAs('teacher')('getIntegralConsume')).integralList).toEqual([])
})

test('a link that the buyer opens between the order and the payment does not change the promoter', async () => {
  const teacher = getSeedUser(db, 'teacher')
  const beansBefore = teacher.beans
  const openLinkOf = (promoter: SeedUserKey) => callApiAs('customer')('lockFans', { recommendId: getUserId(promoter) })
  let time = db.now()
  db.now = () => time

  await openLinkOf('teacher')
  const order = await placeOrder('customer', { buyType: 'TEAM', columnId: TEAM_COLUMN_ID })
  time += 1000
  await openLinkOf('main')
  payOrder(db, order)
  expect(order.promoteId).toBe(teacher.userId)
  expect(teacher.beans).toBeGreaterThan(beansBefore)
})

test('the list of spent beans contains the orders in the seed data, even if nothing has loaded them yet', async () => {
  const { integralList } = await callApiAs('main')('getIntegralConsume')
  const goodsEntries = integralList!.filter(({ type }) => type === WALLET_ENTRY_TYPE.GOODS)
  expect(goodsEntries, 'one for each order of goods with beans').toHaveLength(3)
})

test('every ordinary user in the seed data starts with some beans', async () => {
  const ORDINARY_USER_COUNT = 16 // The other users of the seed data are for special cases.
  for (let userIndex = 0; userIndex < ORDINARY_USER_COUNT; userIndex++) {
    const callApi = callApiAs(userIndex)
    const entries = await loadAllRows(async (pageNumber, pageSize) => {
      const { incomeIntegralList } = await callApi('getIncomeIntegralList', { pageNumber, pageSize })
      return incomeIntegralList!
    })
    const openingBalance = entries.find(({ type }) => type === WALLET_ENTRY_TYPE.CARRIED_OVER)!
    expect(Number(openingBalance.integral)).toBeGreaterThan(0)
  }
})
