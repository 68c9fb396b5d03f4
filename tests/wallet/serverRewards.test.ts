/**
 * The mock server rewards users for the orders of others and for tips. The user `main` earns money, and `teacher` earns
 * beans. A bean is worth one yuan. All amounts in this file are in hundredths, of a yuan or of a bean.
 */

import { beforeEach, describe, expect, test } from 'vitest'
import { TIP_RESOURCE } from '../../src/apis/records/tips'
import { WALLET_ENTRY_TYPE, REWARD_STATE, REWARD_TYPE } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { getAllPosts } from '../../server/database/circle/posts'
import { getOrders, parseCents, payOrder } from '../../server/database/payment/orders'
import { settleReward } from '../../server/database/wallet/orderRewards'
import { createApiClient, loadAllRows } from '../support/apiClient'

const COLUMN_ID = 12
const TEAM_COLUMN_ID = 32

/** Of the column's price of 79 yuan, 8 are donated. The reward is 30 percent of the rest. */
const REWARD = 2130
const TIP = 500

/** The part of an order that is paid with beans. */
const SPENT_BEANS = 1000

/** The platform in a request. On iOS, tips are paid with coins immediately, and need no separate payment. */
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

function loadIncome(state?: string) {
  const callAsMain = callApiAs('main')
  return callAsMain('incomeDetails', { rewardType: REWARD_TYPE.MONEY, type: state, pageSize: 99 })
}
async function loadWithdrawableCents() {
  const { usefulReward } = await loadIncome()
  return parseCents(String(usefulReward))
}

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

describe("a teacher's balance of beans", () => {
  /** The mock server stores the balance of the user, and calculates that of the ledger. They must always be equal. */
  async function expectBalanceChange(change: number, action: () => Promise<unknown>) {
    const teacher = getSeedUser(db, 'teacher')
    const callAsTeacher = callApiAs('teacher')
    async function loadLedgerBalance() {
      const { integralSum } = await callAsTeacher('getIntegralInfo')
      return parseCents(String(integralSum))
    }
    const balanceBefore = await loadLedgerBalance()
    expect(teacher.beans).toBe(balanceBefore)
    await action()
    expect(teacher.beans).toBe(balanceBefore + change)
    expect(await loadLedgerBalance()).toBe(teacher.beans)
  }

  /** Orders the column through the teacher's link, and pays. */
  async function buyThroughTeachersLink(buyer: SeedUserKey) {
    const order = await orderColumn(buyer, { promoteId: getUserId('teacher') })
    payOrder(db, order)
  }

  test('the balance grows when somebody else orders through the link, and pays', () =>
    expectBalanceChange(REWARD, () => buyThroughTeachersLink('customer')))

  test('the balance does not grow when the teacher orders through their own link', () =>
    expectBalanceChange(0, () => buyThroughTeachersLink('teacher')))

  test('the balance grows with a tip for a comment', () => {
    const comments = getAllPosts(db).flatMap((post) => post.comments)
    const { commentId } = comments.find(({ userId }) => userId === getUserId('teacher'))!
    const tip = { resourceType: TIP_RESOURCE.COMMENT, resourceId: commentId, reward: TIP / 100 }
    const callAsLearner = callApiAs('learner', IOS)
    return expectBalanceChange(TIP, () => callAsLearner('createGratitudeOrder', tip))
  })

  test('the balance shrinks when an order is placed with beans, and grows again when a new order replaces it', async () => {
    await expectBalanceChange(-SPENT_BEANS, () => orderColumn('teacher', { integral: SPENT_BEANS / 100 }))
    await expectBalanceChange(SPENT_BEANS, () => orderColumn('teacher', {}))
    const callAsTeacher = callApiAs('teacher')
    expect(await callAsTeacher('getIntegralConsume')).toMatchObject({ integralList: [] })
  })
})

test('a link that the buyer opens between the order and the payment does not change the promoter', async () => {
  const teacher = getSeedUser(db, 'teacher')
  const beansBefore = teacher.beans
  const callAsCustomer = callApiAs('customer')
  const openLinkOf = (promoter: SeedUserKey) => callAsCustomer('lockFans', { recommendId: getUserId(promoter) })
  // The test moves the time forward itself. Without this, it could open both links in the same millisecond.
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

// The mock server only creates the shop's seed orders when something reads the orders. The list has to do that.
test('the list of spent beans contains the orders of the shop in the seed data', async () => {
  const callAsMain = callApiAs('main')
  const { integralList } = await callAsMain('getIntegralConsume')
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
