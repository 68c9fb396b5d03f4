/** How users withdraw money on the mock server. */

import { beforeEach, expect, test } from 'vitest'
import { REWARD_TYPE, WITHDRAWAL_METHOD, WITHDRAWAL_STATUS } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { approveWithdrawal, rejectWithdrawal } from '../../server/database/wallet/withdrawals'
import { createApiClient } from '../support/apiClient'

/**
 * The fields of a request for a withdrawal. Its `rewardType` says where the money goes. In all other requests,
 * `rewardType` is a `REWARD_TYPE`.
 */
const TO_WECHAT = { rewardType: WITHDRAWAL_METHOD.WECHAT }
const TO_ALIPAY = { rewardType: WITHDRAWAL_METHOD.ALIPAY, name: '陆晓雯', account: 'lu@example.com' }

/**
 * Replaced before every test, so a withdrawal from one test can't block or empty the account in
 * the next.
 */
let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  // The client works on the same database as the tests, so what `rejectWithdrawal` changes there
  // directly shows in the next response.
  callApi = createApiClient('main', db)
})
/**
 * A function, because `db` doesn't exist yet when the file loads, and changes with each test.
 */
const getUserId = () => getSeedUser(db, 'main').userId

/**
 * The user's money: `usefulReward` can be withdrawn, `unUsefulReward` can't, because the buyers aren't customers in
 * WeCom, and `alreadyUseReward` was withdrawn before.
 */
const loadIncome = () => callApi('incomeDetails', { rewardType: REWARD_TYPE.MONEY, pageSize: 99 })

test('a withdrawal to Alipay needs an account', async () => {
  const request = callApi('applyWithdrawal', { ...TO_ALIPAY, account: undefined })
  await expect(request).rejects.toMatchObject({ msg: '请填写支付宝姓名和账号' })
})

test('a withdrawal takes the whole balance, and no other one is possible during its review', async () => {
  const { unUsefulReward: withheldMoney } = await loadIncome()
  await callApi('applyWithdrawal', TO_WECHAT)
  expect(await loadIncome()).toMatchObject({ locked: true, usefulReward: '0.00', unUsefulReward: withheldMoney })
  // The balance is 0.00 by now, which is also below the minimum of 100 yuan. The message shows
  // that the server checks for a review first.
  await expect(callApi('applyWithdrawal', TO_WECHAT)).rejects.toMatchObject({ msg: '您有一笔提现正在审核中' })
})

test('a failed withdrawal returns the money', async () => {
  const incomeBefore = await loadIncome()
  await callApi('applyWithdrawal', TO_WECHAT)
  rejectWithdrawal(db, getUserId(), '账号有误')
  // `toEqual` compares all fields, so the lock has to be gone too, not only the money back.
  expect(await loadIncome()).toEqual(incomeBefore)
})

test('the history lists the latest withdrawal first, and its sum contains only the successful ones', async () => {
  const { rewardHistory: earlierWithdrawals } = await callApi('rewardHistory')
  // Read before both withdrawals. The rejected one returns the balance, so the second one can take
  // the same money again.
  const { alreadyUseReward: withdrawnBefore, usefulReward: balance } = await loadIncome()
  await callApi('applyWithdrawal', TO_WECHAT)
  rejectWithdrawal(db, getUserId(), '账号有误')
  await callApi('applyWithdrawal', TO_ALIPAY)
  approveWithdrawal(db, getUserId())

  const { usedMoney, rewardHistory } = await callApi('rewardHistory')
  // With 50 yuan withdrawn before and a balance of 120, the sum is 170. It would be 290 if the
  // failed withdrawal counted too.
  expect(Number(usedMoney)).toBeCloseTo(Number(withdrawnBefore) + Number(balance))
  // The lengths of the arrays must match as well: with two earlier withdrawals, the history has
  // exactly four entries.
  expect(rewardHistory).toMatchObject([
    { status: WITHDRAWAL_STATUS.PAID },
    { status: WITHDRAWAL_STATUS.FAILED, remark: '账号有误' },
    ...earlierWithdrawals!,
  ])
})

test('less than 100 yuan cannot be withdrawn', async () => {
  const callApiAsSalesperson = createApiClient('salesperson', db) // Has earned less than that.
  await expect(callApiAsSalesperson('applyWithdrawal', TO_WECHAT)).rejects.toMatchObject({
    msg: '提现金额不能小于100元',
  })
})
