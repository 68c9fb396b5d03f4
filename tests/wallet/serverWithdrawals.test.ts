import { beforeEach, expect, test } from 'vitest'
import { REWARD_TYPE, WITHDRAWAL_METHOD, WITHDRAWAL_STATUS } from '../../src/apis/records/wallet'
import { Database } from '../../server/core/database'
import { getSeedUser } from '../../server/core/users'
import { reviewWithdrawal } from '../../server/database/wallet/withdrawals'
import { createApiClient } from '../support/apiClient'

/** How users withdraw money on the mock server. */

const TO_WECHAT = { rewardType: WITHDRAWAL_METHOD.WECHAT }
const TO_ALIPAY = { rewardType: WITHDRAWAL_METHOD.ALIPAY, name: '陆晓雯', account: 'lu@example.com' }

let db: Database
let callApi: ReturnType<typeof createApiClient>
beforeEach(() => {
  db = new Database()
  callApi = createApiClient('main', db)
})
const getIncome = () => callApi('incomeDetails', { rewardType: REWARD_TYPE.MONEY, pageSize: 99 })
const review = (failureReason?: string) => reviewWithdrawal(db, getSeedUser(db, 'main').userId, failureReason)

test('a withdrawal to Alipay needs an account', async () => {
  await expect(callApi('applyWithdrawal', { ...TO_ALIPAY, account: undefined })).rejects.toMatchObject({ code: 1 })
})

test('a withdrawal takes the whole balance, and no other one is possible during its review', async () => {
  const { unUsefulReward: withheldMoney } = await getIncome()
  await callApi('applyWithdrawal', TO_WECHAT)
  expect(await getIncome()).toMatchObject({ locked: true, usefulReward: '0.00', unUsefulReward: withheldMoney })
  await expect(callApi('applyWithdrawal', TO_WECHAT)).rejects.toMatchObject({ msg: '您有一笔提现正在审核中' })
})

test('a failed withdrawal returns the money', async () => {
  const incomeBefore = await getIncome()
  await callApi('applyWithdrawal', TO_WECHAT)
  review('账号有误')
  expect(await getIncome()).toEqual(incomeBefore)
})

test('the sum of all withdrawals only contains the successful ones', async () => {
  const { alreadyUseReward: withdrawnBefore, usefulReward: balance } = await getIncome()
  await callApi('applyWithdrawal', TO_WECHAT)
  review('账号有误')
  await callApi('applyWithdrawal', TO_ALIPAY)
  review()
  const { usedMoney, rewardHistory } = await callApi('rewardHistory')
  expect(Number(usedMoney)).toBeCloseTo(Number(withdrawnBefore) + Number(balance))
  const { PAID, FAILED } = WITHDRAWAL_STATUS
  const [latest, previous, ...seedWithdrawals] = rewardHistory!.map(({ status }) => status)
  expect(latest).toBe(PAID)
  expect(previous).toBe(FAILED)
  expect(seedWithdrawals).toEqual([FAILED, PAID])
})

test('less than 100 yuan cannot be withdrawn', async () => {
  const callApiAsSalesperson = createApiClient('salesperson', db)
  await expect(callApiAsSalesperson('applyWithdrawal', TO_WECHAT)).rejects.toMatchObject({
    msg: '提现金额不能小于100元',
  })
})
