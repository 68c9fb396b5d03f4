/*
 * Runs the mock server's wallet through its API and checks that money, beans and coins add up.
 * Each test gets a new database, calls the API as one of the seed users, and triggers directly on
 * the database what no user does there: paying an order, settling a reward, reviewing a
 * withdrawal. Amounts are decimal strings in the API but whole hundredths in the database, so
 * 21.30 in a response corresponds to 2130.
 */
import { beforeEach, expect, test } from 'vitest'
import { circle } from '../../server/database/circle/posts'
import { getSeedUser, type SeedUserKey } from '../../server/core/users'
import { Database } from '../../server/core/database'
import { parseCents, orders, payOrder } from '../../server/database/payment/orders'
import { settleReward } from '../../server/database/wallet/rewards'
import { reviewWithdrawal } from '../../server/database/wallet/withdrawals'
import { createApiClient, loadAllRows } from '../support/apiClient'

let db: Database
beforeEach(() => {
  db = new Database()
})
/**
 * Reads `db` at the time of the call, and therefore uses the database of the current test.
 */
const as = (who: SeedUserKey, platform?: 'I') => createApiClient(who, db, platform)
/**
 * The large page size brings the whole list in one response. Without `type`, it contains rewards
 * in every state.
 */
const money = (type?: string) => as('main')('incomeDetails', { rewardType: 1, type, pageSize: 99 })

async function order(buyer: SeedUserKey, more: object = {}) {
  const { orderNo } = await as(buyer)('generateOrderNO', { buyType: 'COLUMN', columnId: 12, ...more })
  // Returns the stored order itself, still unpaid, because `payOrder` and `settleReward` need it.
  return orders(db).find(({ orderNo: no }) => no === orderNo)!
}

test('a sale earns money once it is paid, and can be withdrawn once it has settled', async () => {
  const before = await money()
  const sale = await order(2, { promoteId: 1001 })
  const pending = async () => (await money('3')).rewardList!.filter(({ orderNo }) => orderNo === sale.orderNo)
  expect(await pending()).toEqual([])
  payOrder(db, sale)
  // The price is 79 yuan, of which 8 are donated, and 30 percent of the remaining 71 are 21.30.
  expect(await pending()).toMatchObject([{ nickname: '暖暖', type: 0, price: '21.30', dealPrice: '79.00' }])
  expect((await money()).usefulReward).toBe(before.usefulReward)
  settleReward(db, sale)
  expect(parseCents(String((await money()).usefulReward))).toBe(parseCents(String(before.usefulReward)) + 2130)
})

test('beans in the ledger are the beans that orders draw on, whatever happens to them', async () => {
  const teacher = getSeedUser(db, 'teacher')
  const held = async () => {
    const { integralSum } = await as('teacher')('getIntegralInfo')
    // Compares the sum of the ledger with the stored balance at each step. Rounding removes the
    // floating-point error of the multiplication.
    expect(Math.round(Number(integralSum) * 100)).toBe(teacher.beans)
    return teacher.beans
  }
  const start = await held()
  payOrder(db, await order(2, { promoteId: teacher.userId }))
  expect(await held()).toBe(start + 2130)
  const comments = circle(db).posts.flatMap((post) => post.comments)
  const { commentId } = comments.find(({ userId }) => userId === teacher.userId)!
  // On this platform the tip is paid at once, so no `payOrder` follows. It adds 5 beans: 2130 +
  // 500 = 2630.
  await as('learner', 'I')('createGratitudeOrder', { resourceType: 2, resourceId: commentId, reward: 5 })
  expect(await held()).toBe(start + 2630)
  // Placing the order already takes the 10 beans, before any payment: 2630 - 1000 = 1630.
  await order(7, { integral: 10 })
  expect(await held()).toBe(start + 1630)
  // The next order closes that one; and nobody earns on their own link.
  payOrder(db, await order(7, { promoteId: teacher.userId }))
  // The 10 beans are back, and nothing was added for the own link, which would have made it 4760.
  expect(await held()).toBe(start + 2630)
  expect((await as('teacher')('getIntegralConsume')).integralList).toEqual([])
})

test('the first look at the ledger finds the shop’s seeded orders, and nobody carries a debt over', async () => {
  // This must be the first call on the new database. An earlier one could have created the orders
  // that the list has to find by itself.
  expect((await as('main')('getIntegralConsume')).integralList!.filter(({ type }) => type === 4)).toHaveLength(3)
  for (let place = 0; place < 16; place++) {
    const income = await loadAllRows(
      async (pageNumber, pageSize) =>
        (await as(place)('getIncomeIntegralList', { pageNumber, pageSize })).incomeIntegralList!,
    )
    expect(Number(income.find(({ type }) => type === 5)!.integral)).toBeGreaterThan(0)
  }
})

test('an application takes all and locks; a failed review gives it back, a good one counts as withdrawn', async () => {
  const before = await money()
  // This method needs an account. The refusal must not lock anything, or the next application
  // would fail.
  await expect(as('main')('applyWithdrawal', { rewardType: 0, name: '陆晓雯' })).rejects.toMatchObject({ code: 1 })
  await as('main')('applyWithdrawal', { rewardType: 2 })
  expect(await money()).toMatchObject({ locked: true, usefulReward: '0.00', unUsefulReward: before.unUsefulReward })
  await expect(as('main')('applyWithdrawal', { rewardType: 2 })).rejects.toMatchObject({
    msg: '您有一笔提现正在审核中',
  })
  // A reason makes the review fail. The money is then as before, including the lock.
  reviewWithdrawal(db, 1001, '账号有误')
  expect(await money()).toEqual(before)

  await as('main')('applyWithdrawal', { rewardType: 0, name: '陆晓雯', account: 'lu@example.com' })
  // Without a reason, the withdrawal succeeds.
  reviewWithdrawal(db, 1001)
  const { usedMoney, rewardHistory } = await as('main')('rewardHistory')
  expect(Number(usedMoney)).toBeCloseTo(Number(before.alreadyUseReward) + Number(before.usefulReward))
  // Two entries were there before. This test adds a failed one, 2, and a successful one, 1.
  expect(rewardHistory!.map(({ status }) => status)).toEqual([1, 2, 2, 1])
  await expect(as('salesperson')('applyWithdrawal', { rewardType: 2 })).rejects.toMatchObject({
    msg: '提现金额不能小于100元',
  })
})

test('coins are credited by the product, once, for a true receipt; what they buy stands in the log', async () => {
  const productId = 'com.velmora.velmoraapp68'
  const receipt = { productId, transactionId: 9, verifyUrlString: `receipt-9-${productId}` }
  // The receipt names the other product, so it is refused. This does not use up the transaction,
  // which is credited below.
  await expect(
    as('customer')('finance', { ...receipt, productId: 'com.velmora.velmoraapp1998' }),
  ).rejects.toMatchObject({
    code: 1,
  })
  await as('customer')('finance', receipt)
  await expect(as('learner')('finance', receipt)).rejects.toMatchObject({ code: 601 })
  expect([await as('customer')('myBalance'), await as('learner')('myBalance')]).toEqual(['254.40', '200.00'])

  await as('customer', 'I')('buyRightnow', { buyType: 0, teacId: 22, integral: 8 })
  // Stays unpaid, so the purchase above remains the first in the log.
  await order(2)
  expect((await as('customer')('courseBuyLog')).resultList![0]).toMatchObject({
    type: 6,
    id: 22,
    writerId: 105,
    integral: '8',
    price: '80',
  })
})
